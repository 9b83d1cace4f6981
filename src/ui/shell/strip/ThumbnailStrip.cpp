/*
 * Keeps the opened pictures as a row of equally wide items and calculates scrolling in item
 * widths. Adding and filtering follow the same order: hide the contents, set which items show,
 * refit the width, show the contents and announce the new view. Positions count from one over all
 * items, while scroll offsets count only the shown ones, so the two are not interchangeable. The
 * current item is the starting point both for finding a neighbour and for selecting a range.
 */
#include "ui/shell/strip/ThumbnailStrip.h"

#include "ui/shell/strip/ActionLabel.h"

#include <QDrag>
#include <QEvent>
#include <QHBoxLayout>
#include <QScrollBar>

#include <algorithm>

namespace {

constexpr int kStripHeight = 99;
/// Room after the last item, so that it can be scrolled clear of the navigator button.
constexpr int kSpareItems = 5;

} // namespace

CThumbnailStrip::CThumbnailStrip(QWidget* parent) : CScrollArea(parent), m_pDirLayout(new QHBoxLayout)
{
    setObjectName("m_pDirScrollArea");
    setFixedHeight(kStripHeight);
    setWidgetResizable(true);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    horizontalScrollBar()->setSingleStep(ActionLabel::kWidth / 2);

    auto* contents = new QWidget;
    contents->setObjectName("m_pDirScrollAreaWidget");
    contents->setLayout(m_pDirLayout);
    m_pDirLayout->setSpacing(0);
    m_pDirLayout->setContentsMargins(0, 0, 0, 0);
    // The stretch stays last and takes up the spare width, which keeps the items together at the
    // left. New items are inserted before it.
    m_pDirLayout->addStretch();
    setWidget(contents);

    connect(this, &CScrollArea::moveEnd, this, &CThumbnailStrip::viewChanged);
}

QStringList CThumbnailStrip::paths() const
{
    QStringList paths;
    for (const ActionLabel* item : m_items)
        paths << item->path();
    return paths;
}

void CThumbnailStrip::append(const QStringList& paths)
{
    // Items shown one by one would each lay out all those before them.
    widget()->hide();
    for (const QString& path : paths) {
        // The index is both the place in the layout and in m_items, and the item's position is one
        // more. Other methods rely on m_items[position - 1] being the item.
        const int index = static_cast<int>(m_items.size());
        auto* item = new ActionLabel(widget(), path, index + 1);
        // A filter already in force applies to new items too.
        item->setVisible(isShown(*item));
        connect(item, &ActionLabel::pressClicked, this, [this, item] { emit pressed(item); });
        connect(item, &ActionLabel::dragImage, this, &CThumbnailStrip::dragStarted);
        m_pDirLayout->insertWidget(index, item);
        m_items << item;
    }
    fitContents();
    widget()->show();
    emit viewChanged();
}

void CThumbnailStrip::clearMinimapList()
{
    // The current item is about to be deleted, so the pointer is cleared first. Likewise the list
    // is emptied before its items are deleted.
    m_pRecordIcon = nullptr;
    qDeleteAll(std::exchange(m_items, {}));
    fitContents();
    horizontalScrollBar()->setValue(0);
}

ActionLabel* CThumbnailStrip::neighbour(EDirection direction) const
{
    // An item at position 3 has index 2, so forward begins at index 3 and backward at 1. Without a
    // current item the start is -1: forward begins at 0, and backward at -2 ends at once with
    // null.
    const qsizetype start = m_pRecordIcon ? m_pRecordIcon->position() - 1 : -1;
    for (qsizetype index = start + direction; index >= 0 && index < m_items.size(); index += direction) {
        if (isShown(*m_items[index]))
            return m_items[index];
    }
    return nullptr;
}

void CThumbnailStrip::scrollTo(const ActionLabel& item)
{
    QScrollBar* bar = horizontalScrollBar();
    // Only shown items take up room, so the offset comes from the index among them. A hidden item
    // has index -1, which gives a negative offset, and the bar then goes to its minimum.
    const int left = static_cast<int>(shownItems().indexOf(&item)) * ActionLabel::kWidth;
    // An item wholly in view causes no movement; otherwise its left edge is brought to the left of
    // the view.
    if (left < bar->value() || left + ActionLabel::kWidth > bar->value() + width())
        bar->setValue(left);
}

void CThumbnailStrip::scrollToEnd()
{
    horizontalScrollBar()->setValue(horizontalScrollBar()->maximum());
}

QList<ActionLabel*> CThumbnailStrip::selection() const
{
    QList<ActionLabel*> selected = m_items;
    selected.removeIf([](const ActionLabel* item) { return !item->isSelected(); });
    return selected;
}

void CThumbnailStrip::select(ActionLabel* item)
{
    // False selects and true deselects, so passing an item's present state toggles it, as
    // onCtrlSelectImages does.
    item->updateBackground(false);
}

void CThumbnailStrip::clear_m_set()
{
    for (ActionLabel* item : selection())
        item->updateBackground(true);
}

void CThumbnailStrip::onCtrlSelectImages(ActionLabel* item)
{
    item->updateBackground(item->isSelected());
    m_pRecordIcon = item;
}

void CThumbnailStrip::onShiftSelectImages(const ActionLabel* item)
{
    const int end = item->position();
    // Without a current item the range is this item alone. With the anchor at 5 and the end at 2,
    // positions 2 to 5 are selected. The current item does not change, so the next range starts
    // from the same anchor.
    const int anchor = m_pRecordIcon ? m_pRecordIcon->position() : end;
    clear_m_set();
    for (int position = std::min(anchor, end); position <= std::max(anchor, end); ++position)
        select(m_items[position - 1]);
}

void CThumbnailStrip::hideLDRImage(bool hide)
{
    m_bHideOrdinary = hide;
    widget()->hide();
    int shownBeforeCurrent = 0;
    for (ActionLabel* item : std::as_const(m_items)) {
        item->setVisible(isShown(*item));
        if (isShown(*item) && m_pRecordIcon && item->position() < m_pRecordIcon->position())
            ++shownBeforeCurrent;
    }
    fitContents();
    widget()->show();

    // The spare room of fitContents leaves something to scroll even when all items fit, so that
    // case is set to 0 explicitly. Otherwise, with three shown items before the current one, the
    // bar moves three widths and the current item comes to the left edge. If it is hidden, the
    // next shown item does.
    const bool allInView = shownItems().size() * ActionLabel::kWidth <= width();
    horizontalScrollBar()->setValue(allInView ? 0 : shownBeforeCurrent * ActionLabel::kWidth);
    emit viewChanged();
}

QList<ActionLabel*> CThumbnailStrip::shownItemsFromView() const
{
    QList<ActionLabel*> shown = shownItems();
    if (!shown.isEmpty()) {
        const qsizetype first = horizontalScrollBar()->value() / ActionLabel::kWidth;
        // The bar can go past the last item into the spare room. With 4 shown items and a first of
        // 6, the rotation starts at index 3 instead of running off the end.
        std::rotate(shown.begin(), shown.begin() + std::min(first, shown.size() - 1), shown.end());
    }
    return shown;
}

void CThumbnailStrip::resizeEvent(QResizeEvent* event)
{
    // The base class handles the resize before the signal, so listeners find its work done.
    CScrollArea::resizeEvent(event);
    emit viewChanged();
}

bool CThumbnailStrip::isShown(const ActionLabel& item) const
{
    return !m_bHideOrdinary || !item.isOrdinaryPicture();
}

QList<ActionLabel*> CThumbnailStrip::shownItems() const
{
    QList<ActionLabel*> shown = m_items;
    shown.removeIf([this](const ActionLabel* item) { return !isShown(*item); });
    return shown;
}

void CThumbnailStrip::fitContents()
{
    // Ten shown items give a width of fifteen. As the contents are resizable, the minimum width is
    // what makes them wider than the view.
    widget()->setMinimumWidth(static_cast<int>(shownItems().size() + kSpareItems) * ActionLabel::kWidth);
    // Brings the scroll range up to date at once.
    QEvent request(QEvent::LayoutRequest);
    event(&request);
}
