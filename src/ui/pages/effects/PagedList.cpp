/*
 * Puts a catalogue list on show as thumbnails and sets a narrow pager beside it. The slider is
 * tied to the thumbnail list through mirrorOn, and the two buttons scroll by changing the slider's
 * value, so the slider is the one control that the scrolling goes through.
 */
#include "ui/pages/effects/PagedList.h"

#include "ui/adjust/EffectThumnail.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/adjust/ThumbnailList.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"

#include <QBoxLayout>
#include <QScrollArea>
#include <QSlider>

namespace {

constexpr int kButtonStep = 30;
constexpr int kSliderPageStep = 3 * CEffectThumnail::kSize.height();

} // namespace

CPagedList::CPagedList(const QString& prefix, const catalogue::SList& entries, int listWidth, QWidget* parent)
    : QWidget(parent), m_pList(new CThumbnailList(prefix, this)), m_pPager(new QWidget(this))
{
    setObjectName(prefix + "Widget");
    // The width is fixed, so showing or hiding the pager does not change the list's own width.
    m_pList->setFixedWidth(listWidth);
    initEffectIcons(entries);
    createPager(prefix);

    auto* line = new QHBoxLayout(this);
    line->setContentsMargins({});
    line->setSpacing(0);
    line->addWidget(m_pList);
    line->addStretch();
    line->addWidget(m_pPager);
}

void CPagedList::initEffectIcons(const catalogue::SList& entries)
{
    // Pictures go by place, not by id: the second effect has id 83 but uses E2.png.
    for (int place = 1; const int id : entries.ids) {
        m_pList->addEntry(id, QCoreApplication::translate("CEffectTab", entries.nameOf(id)),
                          resources::pixmap(QString(entries.picture).arg(place++)).toImage());
    }
}

void CPagedList::createPager(const QString& prefix)
{
    auto* slider = panel::named<QSlider>(prefix + "Slider", m_pPager);
    slider->setFocusPolicy(Qt::NoFocus);
    slider->setSingleStep(kButtonStep);
    slider->setPageStep(kSliderPageStep);
    m_pList->mirrorOn(slider);

    const auto stepButton = [&](const char* name, const QString& words, const char* picture, int step) {
        auto* button = new CPictureButton(m_pPager, prefix + name, words,
                                          SButtonPictures::of(picture, {"_default", "_hover", "_pressed"}));
        // QSlider keeps the value within its range, so a step near an end stops at that end.
        connect(button, &QPushButton::clicked, slider, [slider, step] { slider->setValue(slider->value() + step); });
        return button;
    };
    auto* column = new QVBoxLayout(m_pPager);
    column->setContentsMargins({});
    column->setSpacing(0);
    // Up adds and down subtracts, because a vertical QSlider has its maximum at the top.
    column->addWidget(stepButton("SubPage", tr("Scroll up"), "EffectTab/subpage", kButtonStep));
    column->addWidget(slider);
    column->addWidget(stepButton("AddPage", tr("Scroll down"), "EffectTab/addpage", -kButtonStep));
    m_pPager->setFixedWidth(kPagerWidth);
}

void CPagedList::hidePagerWhenAllFit()
{
    // The filter is installed here and not in the constructor, so a list without this call keeps
    // its pager on show.
    m_pList->scrollArea()->installEventFilter(this);
}

bool CPagedList::eventFilter(QObject*, QEvent* event)
{
    // Whether everything fits depends on the height of the scroll area, so it is decided anew at
    // each resize. The event still goes on to the scroll area.
    if (event->type() == QEvent::Resize)
        m_pPager->setVisible(m_pList->overflows());
    return false;
}
