#pragma once

#include <QScrollArea>

class CMergeHdrImageLabelWidget;
class QGridLayout;

/// The photos of the merge page, in rows that grow downwards, followed by the note that asks for more.
/// GUI thread only.
class CMergePhotoGrid : public QScrollArea
{
    Q_OBJECT

public:
    explicit CMergePhotoGrid(QWidget* parent);

    /// Shows these photos in this order. One that is shown already keeps its cell; a new one waits for its thumbnail.
    void setPhotos(const QStringList& paths);
    QStringList paths() const;
    /// Without the note.
    const QList<CMergeHdrImageLabelWidget*>& cells() const { return m_imageLabelList; }
    /// Unlocks or locks every delete button.
    void setAllImageLabel_IsLoadImageFinished(bool finished);

    /// Fills the rows for the present width.
    void placeCells();
    void scrollToEnd();

signals:
    /// The user pressed the delete button of an unlocked cell.
    void photoDeselected(const QString& path);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    CMergeHdrImageLabelWidget* createCell(const QString& path);
    int columnCount() const;

    QWidget* m_pHdrWidget;
    QGridLayout* m_pGridLayout;
    CMergeHdrImageLabelWidget* m_pNote;
    QList<CMergeHdrImageLabelWidget*> m_imageLabelList;
};
