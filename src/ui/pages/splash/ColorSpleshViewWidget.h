#pragma once

#include "ui/common/WaitOverlay.h"
#include "ui/common/WheelNotches.h"
#include "ui/pages/splash/SplashBrush.h"
#include "ui/pages/splash/SplashTypes.h"

#include <QImage>
#include <QWidget>

#include <memory>

class CColorSplesh;
class CSplashPainting;
class IShellHost;

/// The canvas of the colour-splash page: shows a `CSplashPainting`, turns drags into strokes and pans, and saves the
/// result. It asks nothing of the processing client.
class CColorSpleshViewWidget : public QWidget
{
    Q_OBJECT

public:
    CColorSpleshViewWidget(QWidget* parent, IShellHost* host, CColorSplesh* panel);
    ~CColorSpleshViewWidget() override;

    /// @name The picture
    /// @{
    /// Starts afresh on `picture`, all grey. A null one empties the canvas.
    void setCurrentShowImg(const QImage& picture);
    void initCurShowImg();
    /// The picture as painted so far, at the working size; null when the canvas is empty.
    [[nodiscard]] QImage shownImage() const;
    /// The same at full size, always in its real colours.
    [[nodiscard]] QImage getSaveImage() const;
    /// Clockwise.
    void onLeftRound();
    /// Counter-clockwise.
    void onRightRound();
    void undo();
    void redo();
    /// @}

    /// @name What the empty canvas shows while a picture is on its way
    /// @{
    void setMapChangeImage(const QImage& picture);
    void setRenderImageAndPoint(const QImage& picture, const QPoint& point);
    void showWaitIcon();
    /// Waits only over a picture given to `setRenderImageAndPoint`.
    void showWaitIconIndexChange();
    /// @}

    /// @name Saving
    /// @{
    /// The wording of the question: 1 before the HDR page, 2 before the collage, else the plain one.
    void setSaveNote(int type);
    /// Asks about unsaved strokes: 1 saved, 0 discarded or nothing to ask, -1 cancelled or not written.
    /// Saving and discarding empty the canvas.
    int isSave();
    /// Shows the note of success or failure itself. False when the file was not written. The suffix of `path`
    /// chooses the format.
    bool saveColorSplesh(const QString& path, const QString& filter, int quality);
    /// @}

    /// @name Zoom, in pixels of the view to one of the working picture
    /// @{
    [[nodiscard]] double getFitScale() const;
    void setScaled(double scale);
    /// From now on the zoom follows the size of the view.
    void setFitScaled(double scale);
    /// Where the picture lies in the view; it may reach beyond it.
    [[nodiscard]] QRect pictureRect() const;
    /// @}

signals:
    void dropData(const QStringList& paths);
    /// The save that `isSave` offers has written this file.
    void savedOnLeaving(const QString& path);

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    enum class EZoomMode { Fit, Fixed, Panned };

    void connectPanel();
    void init();
    void rotate(bool clockwise);
    void changeStrokes(void (CSplashPainting::*change)());
    void markUnsaved();
    void fitToView();
    void showToolCursor();
    void strokeTo(QPoint position);
    void panTo(QPoint position);
    void endDrag();

    void slotColorVer(ColorVer ver);
    void slotEllipseParaChange(int diameter, int softness, int opacity);
    void slotupdatePaintObject(int paintObject);
    void slotClearBtnClicked();
    void slotUpdateBrush(const QPixmap& brush, bool bValueChange);
    /// Ends a preview that no held slider keeps up.
    void slotShowBrush();
    void slotStopShowBrush();

    void paintPicture(QPainter& painter, const QRect& exposed) const;
    void paintWait(QPainter& painter) const;
    void paintBrushPreview(QPainter& painter) const;
    [[nodiscard]] QRect brushPreviewRect() const;

    IShellHost* m_pHost;
    CColorSplesh* m_pPanel;
    /// Null while the canvas is empty.
    std::unique_ptr<CSplashPainting> m_pPainting;
    bool m_promptNeeded = true;
    int m_iSaveNote = 0;

    SSplashBrush m_brush;
    EPaintObject m_paintObject = kPaintColor;
    ColorVer m_colorVer = kAuxiliaryLayer;
    QImage m_stamp;
    CWheelNotches m_wheel;
    bool m_pressed = false;
    QPoint m_lastPoint;

    EZoomMode m_zoomMode = EZoomMode::Fit;
    double m_scale = 1;
    /// The picture's corner in the view, once it has been panned.
    QPoint m_imageOrigin;

    /// Null unless a slider of the panel is in use.
    QPixmap m_brushPreview;
    QTimer m_brushTimer;

    CWaitOverlay m_wait{this};
    CWaitOverlay m_transitionWait{this};
    QImage m_transitionImage;
    QPixmap m_transitionPixmap;
    QPoint m_transitionPos;
};
