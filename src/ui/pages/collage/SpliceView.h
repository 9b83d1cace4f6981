#pragma once

#include "ui/pages/collage/CollageLayout.h"

#include <QImage>
#include <QWidget>

class CSpliceToolDialog;
class IShellHost;

/// The canvas of the collage page. It takes photos dropped or dragged onto cells and opens the tool box on a clicked
/// one. After every change the processing client composes the collage, and the canvas shows the latest answer.
class CSpliceView : public QWidget
{
    Q_OBJECT

public:
    CSpliceView(QWidget* parent, IShellHost* host, QSize available);

    /// @name The collage
    /// @{
    /// Carries the photos over into another template. False, and the collage stays, when that is not usable.
    bool setTemplateMap(const QList<ZOR::spliceParam>& elements);
    void setBackgroundTexture(int index);
    /// Puts an edited cell in place of the selected one.
    void doSplice(const ZOR::spliceParam& cell);
    /// Forgets the template and the photos.
    void init();
    /// Forgets the composed picture.
    void clearView();
    [[nodiscard]] const CCollageLayout& collage() const { return m_collage; }
    /// The latest composed collage; null before the first.
    [[nodiscard]] QImage composedImage() const { return m_composed; }
    /// The collage with every change in it. Waits for a composition that is under way.
    [[nodiscard]] QImage finishedImage();
    /// @}

    /// @name Saving
    /// @{
    void setIsSave(bool unsaved);
    [[nodiscard]] bool isUnsaved() const { return m_bUnsaved; }
    /// Shows the note of success or failure itself. False when the file was not written.
    bool save(const QString& path);
    /// @}

    /// @name The view
    /// @{
    /// The room that the canvas has to fit in.
    void setFitScale(int width, int height);
    /// At most 1.
    [[nodiscard]] double getFitScale() const;
    /// The cell under a point of the canvas, or `CCollageLayout::kNoCell`.
    [[nodiscard]] int getImageID(QPoint position) const;
    /// False ends the selection.
    void showSelectedBorder(bool show);
    void closeTemplateTool();
    /// @}

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    /// Follows every change.
    void compose(int cmdId);
    void onUpdateSpliceImage(int cmdId, const QImage& picture);
    void resizeWidget(QSize collageSize);
    void scaleDisplay();
    void dragPhoto();

    IShellHost* m_pHost;
    CSpliceToolDialog* m_pToolBox;
    /// Where it was placed.
    const QScreen* m_pToolBoxScreen = nullptr;
    CCollageLayout m_collage;
    bool m_bUnsaved = false;
    int m_iCommand;

    QSize m_collageSize{0, 0};
    QSize m_available;
    QImage m_composed;
    QImage m_display;

    int m_iSelected = CCollageLayout::kNoCell;
    /// The cell that the mouse button went down on, until it comes up or the drag ends.
    int m_iPressed = CCollageLayout::kNoCell;
    QPoint m_pressPosition;
};
