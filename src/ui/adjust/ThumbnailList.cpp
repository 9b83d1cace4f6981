/*
 * Arranges thumbnails in two column layouts inside a scroll area whose own bars are hidden.
 * m_count settles the column and row of the next entry, and m_entries finds an entry's thumbnail
 * and row again by its id. The hidden vertical bar holds the scroll position: scrollTo(),
 * scrollToTop() and a mirrored slider all work by moving it.
 */
#include "ui/adjust/ThumbnailList.h"

#include "ui/adjust/EffectThumnail.h"
#include "ui/adjust/PanelWidgets.h"

#include <QBoxLayout>
#include <QScrollArea>
#include <QScrollBar>
#include <QSlider>

namespace {

constexpr int kListWidth = 165;
constexpr int kStripHeight = 9;
constexpr int kRowHeight = CEffectThumnail::kSize.height();

QWidget* strip(const QString& name, const char* role, QWidget* parent)
{
    auto* widget = panel::named<QWidget>(name, parent);
    widget->setProperty("role", role);
    widget->setFixedHeight(kStripHeight);
    return widget;
}

} // namespace

CThumbnailList::CThumbnailList(const QString& prefix, QWidget* parent)
    : QWidget(parent), m_pScrollArea(panel::named<QScrollArea>(prefix + "ScrollArea", this))
{
    setFixedWidth(kListWidth);
    m_pScrollArea->setFrameShape(QFrame::NoFrame);
    m_pScrollArea->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_pScrollArea->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_pScrollArea->setFocusPolicy(Qt::NoFocus);
    m_pScrollArea->setWidgetResizable(true);

    auto* contents = panel::named<QWidget>(prefix + "ScrollAreaWidgetContents", nullptr);
    contents->setProperty("role", "thumbnails");
    auto* columns = new QHBoxLayout(contents);
    columns->setContentsMargins(8, 0, 8, 0);
    columns->setSpacing(5);
    for (QVBoxLayout*& column : m_columns) {
        column = new QVBoxLayout;
        // There are no gaps between entries, because scrollTo() and overflows() count exactly
        // kRowHeight for a row.
        column->setSpacing(0);
        // The stretch stays the last item and pushes the entries up, so a column that is not full
        // starts at the top.
        column->addStretch();
        columns->addLayout(column);
    }
    m_columns[0]->setObjectName(prefix + "LeftLayout");
    m_columns[1]->setObjectName(prefix + "RightLayout");
    // The layout has to be in place before this call, which also makes the scroll area the owner
    // of the contents.
    m_pScrollArea->setWidget(contents);

    auto* frame = new QVBoxLayout(this);
    frame->setContentsMargins({});
    frame->setSpacing(0);
    frame->addWidget(strip(prefix + "BackgroundTop", "thumbnailsTop", this));
    frame->addWidget(m_pScrollArea);
    frame->addWidget(strip(prefix + "BackgroundBottom", "thumbnailsBottom", this));
}

CEffectThumnail* CThumbnailList::addEntry(int id, const QString& name, const QImage& picture)
{
    auto* thumbnail = new CEffectThumnail(m_pScrollArea->widget());
    thumbnail->setFixedSize(CEffectThumnail::kSize);
    thumbnail->setProperty("src_positionNumbers", id);
    thumbnail->setEffectName(name);
    thumbnail->updateImg(picture);
    connect(thumbnail, &CEffectThumnail::pressClicked, this, [this, id] { emit picked(id); });

    // The fifth entry finds m_count at 4 and goes to row 2 on the left; the sixth finds 5 and goes
    // to row 2 on the right. The row is also the number of entries already in that column, so the
    // insertion lands just before the stretch.
    const int row = m_count / 2;
    m_columns[m_count % 2]->insertWidget(row, thumbnail, 0, Qt::AlignHCenter);
    // Ids have to be unique, since a second entry with the same id would take the first one's
    // place in the map.
    m_entries[id] = {thumbnail, row};
    ++m_count;
    return thumbnail;
}

void CThumbnailList::highlight(int id)
{
    if (m_pHighlighted)
        m_pHighlighted->updateBackground(false);
    // An unknown id yields a default entry with a null thumbnail. The old highlight is removed
    // first, so choosing the same id again leaves it highlighted.
    m_pHighlighted = m_entries.value(id).thumbnail;
    if (m_pHighlighted)
        m_pHighlighted->updateBackground(true);
}

void CThumbnailList::scrollTo(int id)
{
    // The bar clamps the offset to its maximum, so the last rows may not reach the top. An unknown
    // id has row 0 and scrolls to the top.
    m_pScrollArea->verticalScrollBar()->setValue(m_entries.value(id).row * kRowHeight);
}

void CThumbnailList::scrollToTop()
{
    m_pScrollArea->verticalScrollBar()->setValue(0);
}

bool CThumbnailList::overflows() const
{
    // An odd last entry still takes a whole row: 5 entries make (5 + 1) / 2 = 3 rows.
    return m_pScrollArea->height() <= (m_count + 1) / 2 * kRowHeight;
}

void CThumbnailList::mirrorOn(QSlider* slider)
{
    QScrollBar* bar = m_pScrollArea->verticalScrollBar();
    const auto followBar = [bar, slider] {
        // Changing the range moves the slider too, which must not scroll the list.
        const QSignalBlocker blocker(slider);
        slider->setRange(0, bar->maximum());
        // The two run in opposite directions: with a maximum of 300, a bar at 50 puts the slider
        // at 250.
        slider->setValue(bar->maximum() - bar->value());
    };
    connect(bar, &QScrollBar::rangeChanged, slider, followBar);
    connect(bar, &QScrollBar::valueChanged, slider, followBar);
    // The bar's answer to this runs followBar() with the slider's signals blocked, so the two do
    // not call each other in a loop.
    connect(slider, &QSlider::valueChanged, bar, [bar](int value) { bar->setValue(bar->maximum() - value); });
    // Takes over the present range and position at once, since the bar may not change for a while.
    followBar();
}
