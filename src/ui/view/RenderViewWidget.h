#pragma once

#include "ui/common/WaitOverlay.h"
#include "ui/common/WheelNotches.h"
#include "ui/view/CropFrame.h"
#include "ui/view/ViewGeometry.h"
#include "ui/view/ViewOverlay.h"

#include <QImage>
#include <QWidget>

#include <memory>

class CFXBlendWidget;
class CMergePage;
class IShellHost;
class QVector4D;

/// The picture area of the main window. It never holds the whole picture: after each zoom, turn, resize or pan it
/// asks the processing client for exactly the visible region, and the main window hands the answer back.
/// docs/image-view.md follows a preview on its way. GUI thread only.
///
/// Previews are asked for in device pixels, so on a dense screen the pictures here carry a device pixel ratio.
class CRenderViewWidget : public QWidget, public SViewGeometry
{
    Q_OBJECT

public:
    CRenderViewWidget(QWidget* parent, IShellHost* host);
    ~CRenderViewWidget() override;

    // Zoom and rotation

    /// Takes the size of a new working picture. Asks for nothing.
    void showSize(int /*unused*/, int width, int height, int iCmdId, double skip);
    /// A factor on the coordinates that are sent to the client.
    void setSkip(double skip) { m_dSkip = skip; }
    /// Takes the view's size from the widget's.
    void resizeCanvase();
    /// The scale that shows the whole picture. Also moves the zoom slider there.
    double getFitScale();
    void setScale(double scale, int iCmdId);
    void setFitScale();
    void getPreviewAfterSave() { setFitScale(); }
    void setRotateAngle(int angle);

    // The pictures

    /// Shows a result; with `compose` it is the answer to a region request. A null picture empties the view.
    void setCurrentShowImg(const QImage& image, bool compose);
    void setCenter();
    /// Forgets the pictures. While `isEmpty` holds, not even the wait animation is drawn.
    void setNullImg(bool isEmpty);
    /// A small copy of the whole picture, which fills what a pan uncovers.
    void updateBackImg(const QImage& image);
    /// The thumbnail to show while a picture of `fullSize` is being opened.
    void setCurrentBackgroundImg(const QSize& fullSize, const QImage& thumbnail);
    void setCurrentLableNull() { m_backgroundFullSize = {}; }
    /// The last picture that was drawn whole, and where.
    QImage getLastImage() const { return m_imgLastDrawn; }
    QPoint getLastImagePoint() const { return m_ptLastDrawn; }
    /// Where `m_imgShow` lies in the view.
    QRect shownRect() const;
    /// The unedited working picture, cropped, turned and placed exactly as `m_imgShow` is, for the comparison.
    QImage framedLikeShown(const QImage& original) const;

    // Waiting

    void showWaitIcon();
    void hideWaitIcon();
    void showSaveInfo();
    void hideSaveInfo();
    /// Darkens the picture during the present or next wait.
    void setApplyHDR(bool veiled) { m_bApplyHDR = veiled; }
    /// One of the two animations runs, and the view ignores the pointer.
    bool isWaiting() const { return m_wait.isActive() || m_save.isActive(); }
    /// What the wait animation says; empty while it shows no bar.
    QString waitText() const;

    // Colour picker and effect strength

    /// Leaves the picker mode.
    void initMouseStyle();
    void resetFXBlendValue();
    int getFXBlendValue() const;
    void setFXBlendValue(int percent);
    /// Resets the strength and hides its slider.
    void initFXBlendValue();
    void hideFXBlendWidget();
    void setFXBlendWidgetPos();

    // Cropping

    void displayCutFrame(bool show);
    bool isCutFrameShown() const { return m_bCutFrameShown; }
    QRect cutFrame() const { return m_cropFrame.rect(); }
    /// Width over height of the frame, or 0 for free.
    void setConstrainScale(double ratio);
    double constrainScale() const { return m_cropFrame.ratio(); }
    /// Crops to the frame, and records that. A frame over the whole picture does nothing.
    void showCut();
    void resetCut(bool record);
    /// Each does nothing at its end of the history.
    void undoCut();
    void redoCut();
    void clearCutUndo();
    /// Forgets crop, history and overlay, for a new picture or page.
    void initCutParam();
    /// The applied crop as x, y, width and height in the uncropped working picture.
    void getImageCutParam(QVector4D& rect, bool& applied) const;
    bool isCutApplied() const { return m_bCutApplied; }
    QPoint cutOrigin() const { return m_rcCut.topLeft(); }

    // A tool page's overlay

    void setOverlay(std::unique_ptr<IViewOverlay> overlay) { m_pOverlay = std::move(overlay); }
    /// Crop frame and overlay are drawn only while this holds; the pointer sets it over the picture.
    void setOverlayVisible(bool visible);
    void hideTiltShift(bool hide);

    // The HDR merge page. Until there is one, these do nothing and find it empty.

    /// Adopts the page, hidden.
    void setMergePage(CMergePage* page);
    void hideMergeHDRPanel(bool hide);
    bool HDRIsVisible() const;
    bool switchHDRInfo();
    void startMergeToHDR();
    void merHdrOK();
    void clearHDR();
    void deleteImageLabelInMergeHdr(const QString& path);
    void setDropMergeFiles(const QStringList& paths);
    void setMergeFiles(const QStringList& paths);
    bool isHDRFileListSizeEmpty() const;
    bool isHDRPanelLoadingImage() const;
    bool getIsRemoveGhostValue() const;
    bool getIsAlginValue() const;
    bool getTheMergeHdrWidget_FlashImageIconTimer_IsActive() const;

    /// The last preview, placed on its canvas.
    QImage m_imgShow;
    /// Set by each region request; the main window clears it when a picture arrives.
    bool m_bPreviewPending = false;
    /// Set by a panel while its colour picker is armed.
    bool m_bMousePickerEnabled = false;

signals:
    void dropData(const QStringList& paths);
    /// The user has put the picker down on the quick-adjust, develop or HDR page.
    void mouseStyleChange();
    void rawMouseStyleChange();
    void hdrMouseStyleChange();
    /// `initMouseStyle` has left the picker mode, whichever panel armed it.
    void pickerCleared();
    /// A colour picked from the working picture, without the page's adjustments.
    void colorOfPoint(QRgb rgb);
    void colorOfRawPoint(QRgb rgb);
    void colorOfHdrPoint(QRgb rgb);
    /// The result of an automatic white balance, in slider units.
    void transPostMsg(int temp, int tint);
    void transRawMsg(int temp, int tint);
    void transHdrMsg(int temp, int tint);
    /// A crop, or its removal, is about to be sent and recorded.
    void insetCutValue();

public slots:
    void onWaitInfo(int iCmdId, int icode, const QString& sMsg);
    void onStartLoadTimer(bool start);
    void onSetFXBlendValue(int percent);

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void enterEvent(QEnterEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    /// An applied crop, with what the view looked like just after it.
    struct SCut
    {
        QRect rect;
        QSizeF canvas;
        double scale;
        double ratio;
    };

    /// The signals that reach the white balance of one tab.
    struct SColourSignals
    {
        void (CRenderViewWidget::*picked)(QRgb);
        void (CRenderViewWidget::*pickerDropped)();
        void (CRenderViewWidget::*balanced)(int, int);
    };

    void requestPreview(const QRectF& region, const QSizeF& size, int iCmdId);
    /// The answer to a panned region, placed on an empty canvas.
    QImage getNewImg(const QImage& preview);
    void getBackImg();
    void getCurrentBackgroundImg();
    QRect centred(const QImage& image) const;
    void paintPicture(QPainter& painter);
    void paintWaitScreen(QPainter& painter);
    void showFXBlendUnderPointer();

    /// Null on a tab without a white balance.
    const SColourSignals* colourSignals() const;
    void reportWhiteBalance(const QString& text);
    void pickColour(const QPoint& position);
    bool isOverlayShown() const { return m_pOverlay && m_pOverlay->isShown(); }
    void showHandCursor(Qt::CursorShape hand);
    void showToolCursor(Qt::CursorShape hand);
    void switchCursor(const QPoint& position);
    void dragTo(const QPoint& position);

    void layCutFrame();
    void removeCut();
    void commitCut(bool record);
    void restoreCut(const SCut& cut);
    void sendCut(const SCut& cut) const;

    IShellHost* m_pHost;
    double m_dSkip = 1.0;
    bool m_bNullImage = true;
    bool m_bFirstResize = true;
    /// Where `m_imgShow` is drawn while only a part of the picture is shown.
    QPoint m_ptShowPos;
    /// The part of `m_imgShow` that is picture and not empty canvas.
    QRectF m_rcImageDraw;
    QImage m_imgSmallSource;
    /// The small copy, turned as the view is.
    QImage m_imgSmall;
    /// Drawn under the animations.
    QImage m_imgBackground;
    QSize m_backgroundFullSize;
    QImage m_imgLastDrawn;
    QPoint m_ptLastDrawn;

    CWaitOverlay m_wait{this};
    CWaitOverlay m_save{this};
    int m_iWaitCode = -1;
    int m_iWaitCmdId = 0;
    QString m_sWaitMsg;
    bool m_bApplyHDR = false;

    CWheelNotches m_wheel;
    bool m_bMousePressed = false;
    bool m_bDragged = false;
    bool m_bPickerCursorShown = false;
    /// Follows a pan, and stays at the press while the crop frame or the overlay is dragged.
    QPoint m_ptLastMouse;

    CCropFrame m_cropFrame;
    bool m_bCutFrameShown = false;
    bool m_bOverlayVisible = false;
    bool m_bCutApplied = false;
    QRect m_rcCut;
    QList<SCut> m_listCutUndo;
    int m_nCutUndoIndex = -1;

    std::unique_ptr<IViewOverlay> m_pOverlay;
    CFXBlendWidget* m_pFXBlendWidget;
    CMergePage* m_pMergeHDRWidget = nullptr;
};
