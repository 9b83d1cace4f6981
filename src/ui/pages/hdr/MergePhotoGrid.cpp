/*
 * Keeps a cell for each listed photo and arranges the cells, with the note last, in as many
 * columns as the width allows. setPhotos compares the new paths with the old ones, so that
 * thumbnails already read survive a change of the list. placeCells then rebuilds the layout from
 * the list, and it runs again whenever the area is resized.
 */
#include "ui/pages/hdr/MergePhotoGrid.h"

#include "ui/adjust/PanelWidgets.h"
#include "ui/pages/hdr/MergeHdrImageLabelWidget.h"

#include <QGridLayout>
#include <QScrollBar>

#include <algorithm>

namespace {

// The distance from one cell to the next: 150 for the cell and 9 for the gap.
constexpr int kColumnPitch = 159;
constexpr int kRowSpacing = 20;
constexpr int kSideMargin = 40;

} // namespace

CMergePhotoGrid::CMergePhotoGrid(QWidget* parent)
    : QScrollArea(parent), m_pHdrWidget(panel::named<QWidget>("hdrWidget", nullptr)),
      m_pGridLayout(new QGridLayout(m_pHdrWidget)), m_pNote(new CMergeHdrImageLabelWidget(m_pHdrWidget))
{
    setObjectName("mergeScrollArea");
    setFrameShape(QFrame::NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setWidgetResizable(true);

    m_pGridLayout->setContentsMargins(0, 10, 0, 0);
    m_pGridLayout->setHorizontalSpacing(kColumnPitch - CMergeHdrImageLabelWidget::kSide);
    m_pGridLayout->setVerticalSpacing(kRowSpacing);
    // Holds the inner widget at exactly the size its rows need, so that the column around it can
    // centre it.
    m_pGridLayout->setSizeConstraint(QLayout::SetFixedSize);

    auto* contents = panel::named<QWidget>("scrollAreaWidgetContents", nullptr);
    auto* column = new QVBoxLayout(contents);
    column->setContentsMargins(kSideMargin, 50, kSideMargin, 30);
    column->addWidget(m_pHdrWidget, 0, Qt::AlignHCenter | Qt::AlignTop);
    setWidget(contents);
    placeCells();
}

void CMergePhotoGrid::setPhotos(const QStringList& paths)
{
    // Has to be read before the list is emptied below. The two lists run in parallel: before[i] is
    // the path of old[i].
    const QStringList before = this->paths();
    const QList<CMergeHdrImageLabelWidget*> old = std::exchange(m_imageLabelList, {});
    for (const QString& path : paths) {
        const qsizetype index = before.indexOf(path);
        // A listed path takes its old cell along, with thumbnail and state, even to another
        // position. Positions count from 0, hence the - 1 below.
        m_imageLabelList << (index < 0 ? createCell(path) : old[index]);
        m_imageLabelList.last()->setPositionNumber(static_cast<int>(m_imageLabelList.size()) - 1);
    }
    for (CMergeHdrImageLabelWidget* cell : old) {
        if (m_imageLabelList.contains(cell))
            continue;
        // Deletion waits for the event loop, so the cell is hidden now to vanish at once.
        // placeCells takes it out of the layout.
        cell->hide();
        // Its delete button may be in the middle of the click that led here.
        cell->deleteLater();
    }
    placeCells();
    scrollToEnd();
}

QStringList CMergePhotoGrid::paths() const
{
    QStringList paths;
    for (const CMergeHdrImageLabelWidget* cell : m_imageLabelList)
        paths << cell->photo().path;
    return paths;
}

void CMergePhotoGrid::setAllImageLabel_IsLoadImageFinished(bool finished)
{
    for (CMergeHdrImageLabelWidget* cell : std::as_const(m_imageLabelList))
        cell->setIsLoadingImageFinished(finished);
}

CMergeHdrImageLabelWidget* CMergePhotoGrid::createCell(const QString& path)
{
    auto* cell = new CMergeHdrImageLabelWidget(m_pHdrWidget, path);
    // The path is captured by value, since the signal tells only the selection and not which photo
    // it concerns.
    connect(cell, &CMergeHdrImageLabelWidget::changeState, this, [this, path](bool selected) {
        if (!selected)
            emit photoDeselected(path);
    });
    // A child created after its parent was shown stays hidden until it is shown itself.
    cell->show();
    return cell;
}

int CMergePhotoGrid::columnCount() const
{
    // An area 800 wide leaves 720 between the margins, which gives 4 columns. At least one is
    // returned however narrow the area, because placeCells divides by this.
    return std::max(1, (width() - 2 * kSideMargin) / kColumnPitch);
}

void CMergePhotoGrid::placeCells()
{
    // Takes the items out of the layout without deleting their widgets, which are placed again
    // below.
    while (m_pGridLayout->count() > 0)
        m_pGridLayout->removeWidget(m_pGridLayout->itemAt(0)->widget());

    const int columns = columnCount();
    int place = 0;
    // With 4 columns and 6 photos the note has place 6, which is row 1, column 2.
    for (CMergeHdrImageLabelWidget* cell : m_imageLabelList + QList{m_pNote}) {
        m_pGridLayout->addWidget(cell, place / columns, place % columns);
        ++place;
    }
    m_pGridLayout->activate();
}

void CMergePhotoGrid::scrollToEnd()
{
    // The bar's range follows the rows only once the area has seen their new height.
    widget()->layout()->activate();
    QCoreApplication::sendPostedEvents(viewport(), QEvent::LayoutRequest);
    verticalScrollBar()->triggerAction(QAbstractSlider::SliderToMaximum);
}

void CMergePhotoGrid::resizeEvent(QResizeEvent* event)
{
    // The area already has its new width here, so the rows are refilled before the base class fits
    // the contents.
    placeCells();
    QScrollArea::resizeEvent(event);
}
