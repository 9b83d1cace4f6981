/*
 * Builds the scrolling column of an adjustment panel from its table, and joins the user's edits to
 * the pipeline, the undo history and the main window. The constructor makes the column, then the
 * histogram section, then the slider sections with their rows and the groups that drive them. This
 * order matters, because rows are created inside their section's body and groups are given
 * finished rows. The groups share m_context, which refers to the history and reports changes back
 * through markChanged(). White balances that arrive from outside go to the color group, and
 * previews go to the view and the histogram.
 */
#include "ui/adjust/AdjustPanel.h"

#include "ui/adjust/AmountGroup.h"
#include "ui/adjust/ColorGroup.h"
#include "ui/adjust/ColorPicker.h"
#include "ui/adjust/CurveWidget.h"
#include "ui/adjust/Histogram.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/adjust/SliderRow.h"
#include "ui/adjust/ToneGroup.h"
#include "ui/common/PictureButton.h"
#include "ui/common/ShellHost.h"
#include "ui/view/RenderViewWidget.h"

#include <QBoxLayout>
#include <QLineEdit>
#include <QScrollArea>
#include <QScrollBar>

namespace {

constexpr int kPanelWidth = 200;
/// Leaves room for the scroll bar, so that nothing moves when it appears.
constexpr int kContentWidth = 190;
// The number in the object name of the first control's label; the others count on from it by their
// EControl value.
constexpr int kFirstNumberLabel = 8;

constexpr SPanelSection kHistogramSection{.titleButton = "histogramBtn",
                                          .body = "hisWidget",
                                          .words = "Histogram",
                                          .folded = "Algorightm/histogram_checkded",
                                          .hover = "Algorightm/histogram_checkded",
                                          .unfolded = "Algorightm/histogram_checkded"};

// The table holds picture names without their extension, which is added here. The checked picture
// is the one for an unfolded section.
SButtonPictures titlePictures(const SPanelSection& spec)
{
    const auto file = [](const char* stem) { return QString(stem) + ".png"; };
    return {.normal = file(spec.folded), .hover = file(spec.hover), .checked = file(spec.unfolded)};
}

// The caption takes all the stretch, so whatever a caller adds after it sits at the right edge.
// The line has no parent until the caller puts it into a layout.
QHBoxLayout* captionLine(QLabel* caption)
{
    auto* line = new QHBoxLayout;
    line->setContentsMargins(panel::kSideMargin, 0, panel::kSideMargin, 0);
    line->setSpacing(4);
    line->addWidget(caption, 1);
    return line;
}

} // namespace

// m_context keeps a reference to m_history and is declared after it, so the history is the later
// of the two to be destroyed. markChanged() is virtual and reached through a lambda, so once a
// derived panel is constructed its override is the one that runs.
CAdjustPanel::CAdjustPanel(QWidget* parent, IShellHost* host, CRenderViewWidget* view, const SPanelTable& table)
    : QWidget(parent), m_history([host] {
          host->enabledUndo(true);
          host->enabledRedo(false);
      }),
      m_context{table, *host, *view, CAdjustPipeline(table.page), m_history, [this] { markChanged(); }}
{
    setObjectName(table.name);
    setWindowTitle(tr("Form"));
    setFixedWidth(kPanelWidth);
    createColumn();
    createHistogramSection();
    // The order of ESection is also the order of the sections in the column, from top to bottom.
    for (int which = 0; which < kSectionCount; ++which)
        createSliderSection(static_cast<ESection>(which));
    // row() follows a pointer that createRows() fills, so this must come after the loop. The row
    // is hidden rather than left out: its group still holds it, and a derived panel can reach it
    // through row().
    row(EControl::Threshold).hide();
    connect(view, &CRenderViewWidget::pickerCleared, this, &CAdjustPanel::setMousePickerEnabled);
}

// A box that loses the focus while the widgets go would commit its text into a history that is gone.
CAdjustPanel::~CAdjustPanel()
{
    // Members are destroyed before QWidget's destructor deletes the child widgets, so the boxes
    // outlive m_history. The search is recursive and finds the boxes inside the rows too.
    for (QLineEdit* edit : findChildren<QLineEdit*>())
        edit->blockSignals(true);
}

void CAdjustPanel::createColumn()
{
    m_pScrollArea = panel::named<QScrollArea>(m_context.table.scrollArea, this);
    m_pScrollArea->setFrameShape(QFrame::NoFrame);
    m_pScrollArea->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_pScrollArea->setFocusPolicy(Qt::NoFocus);
    m_pScrollArea->setWidgetResizable(true);

    // Has no parent yet; setWidget() below hands it to the scroll area, which then owns it.
    m_pContent = panel::named<QWidget>(m_context.table.content, nullptr);
    m_pContent->setFixedWidth(kContentWidth);
    m_pColumn = new QVBoxLayout(m_pContent);
    m_pColumn->setContentsMargins(9, 8, 0, 8);
    m_pColumn->setSpacing(4);
    // This stretch must stay the last item of the column. It pushes the sections to the top, and
    // addSection() counts on it when it places a section just before the end.
    m_pColumn->addStretch();
    // Called once the layout is in place, as QScrollArea requires of a widget that it is to
    // resize.
    m_pScrollArea->setWidget(m_pContent);

    auto* frame = new QVBoxLayout(this);
    frame->setContentsMargins({});
    frame->addWidget(m_pScrollArea);
}

// Positions count the items of the column, whose last one is the stretch. The histogram takes
// position 0 and raises the counter to 1. The first slider section then finds two items and goes
// to 2 - 1 = 1, the next to 2, and so on. A later section for AboveSliders gets position 1, under
// the histogram and above the sliders.
SSection CAdjustPanel::addSection(const SPanelSection& spec, EPlace place)
{
    return insertSection(spec, place == EPlace::AboveSliders ? m_sectionsAboveSliders++ : m_pColumn->count() - 1);
}

SSection CAdjustPanel::insertSection(const SPanelSection& spec, int position)
{
    SSection section;
    section.title =
        new CPictureButton(m_pContent, spec.titleButton, panel::translated(spec.words), titlePictures(spec));
    section.title->setCheckable(true);
    section.body = panel::named<QWidget>(spec.body, m_pContent);
    // Hidden explicitly, so that showing the panel does not show the body with it.
    section.body->hide();
    // Lets code that has just the title find the body it folds.
    panel::setWidgetProperty(section.title, "widget", section.body);

    section.layout = new QVBoxLayout(section.body);
    section.layout->setContentsMargins(0, 0, 0, 8);
    section.layout->setSpacing(4);
    // Without a name for the button in the table there is no reset line, and section.reset stays
    // null.
    if (spec.resetButton) {
        section.reset = panel::resetButton(spec.resetButton, section.body);
        auto* resetLine = new QHBoxLayout;
        resetLine->setContentsMargins(0, 0, panel::kSideMargin, 0);
        resetLine->addWidget(section.reset, 0, Qt::AlignRight);
        section.layout->addLayout(resetLine);
    }

    auto* box = new QVBoxLayout;
    box->setSpacing(2);
    box->addWidget(section.title, 0, Qt::AlignHCenter);
    box->addWidget(section.body);
    m_pColumn->insertLayout(position, box);
    return section;
}

// The histogram is the exception among the sections: its title cannot be checked and its body is
// shown at once, so it stays open.
void CAdjustPanel::createHistogramSection()
{
    m_histogramSection = addSection(kHistogramSection, EPlace::AboveSliders);
    m_histogramSection.title->setCheckable(false);
    m_pHistogram = new CHistogram(m_histogramSection.body);
    m_histogramSection.layout->setObjectName("hisLayout");
    m_histogramSection.layout->setContentsMargins(0, 6, 0, 6);
    m_histogramSection.layout->addWidget(m_pHistogram, 0, Qt::AlignHCenter);
    m_histogramSection.body->show();
}

void CAdjustPanel::createSliderSection(ESection which)
{
    // Stored before the rows are made, because createRows() looks up the body and layout through
    // section().
    m_sections[static_cast<int>(which)] = addSection(m_context.table.sections[which], EPlace::BelowSliders);
    m_groups.push_back(createGroup(which, createRows(which)));
}

// Returns the rows in the order of EControl, on which the groups rely: an amount group takes the
// first row as its amount, and the color group finds its five rows by index.
std::vector<CSliderRow*> CAdjustPanel::createRows(ESection which)
{
    const SPanelTable& table = m_context.table;
    std::vector<CSliderRow*> rows;
    for (int index = 0; index < kControlCount; ++index) {
        const auto control = static_cast<EControl>(index);
        if (sectionOf(control) != which)
            continue;
        auto* row = new CSliderRow(controlSpec(control), table.rows[control], table, section(which).body);
        // The number follows the control, not its place in the section: control 0 gets numLabel8
        // and control 3 gets numLabel11, whichever sections they belong to.
        if (table.rules.hasNumberLabels)
            row->addNumberLabel(QStringLiteral("numLabel%1").arg(kFirstNumberLabel + index));
        section(which).layout->addWidget(row);
        m_rows[index] = row;
        rows.push_back(row);
    }
    return rows;
}

// Chooses the class that gives a section its behavior. Sharpness is always an amount group and the
// table just picks how its other rows follow, whereas Vignette is one only if the table asks for
// it. The remaining sections get a plain group. The panel is the parent of each group and so
// deletes it.
CSliderGroup* CAdjustPanel::createGroup(ESection which, const std::vector<CSliderRow*>& rows)
{
    using enum CAmountGroup::EDependents;
    const SPanelRules& rules = m_context.table.rules;
    const int number = m_context.table.sections[which].group;
    QPushButton* reset = section(which).reset;

    if (which == ESection::Tone)
        return createToneGroup(number, rows);
    if (which == ESection::Color)
        return createColorGroup(number, rows);
    if (which == ESection::Sharpness) {
        return new CAmountGroup(m_context, number, rows, reset,
                                rules.radiusFollowsAmount ? FollowAmount : StayEnabledWhenMoved, this);
    }
    if (which == ESection::Vignette && rules.midpointFollowsAmount)
        return new CAmountGroup(m_context, number, rows, reset, FollowAmount, this);
    return new CSliderGroup(m_context, number, rows, reset, this);
}

// The rows are already in the layout, so the caption line and the curve are appended below them.
CSliderGroup* CAdjustPanel::createToneGroup(int number, const std::vector<CSliderRow*>& rows)
{
    const SPanelTable& table = m_context.table;
    const SSection& tone = section(ESection::Tone);
    QPushButton* curveReset = panel::resetButton(table.curveReset, tone.body);
    QHBoxLayout* line = captionLine(panel::captionLabel(table.curveLabel, tr("Curve"), tone.body));
    line->addWidget(curveReset);
    tone.layout->addLayout(line);
    m_pCurveWidget = new CCurveWidget(tone.body);
    tone.layout->addWidget(m_pCurveWidget, 0, Qt::AlignHCenter);

    m_pToneGroup = new CToneGroup(m_context, number, rows, tone.reset, m_pCurveWidget, curveReset, this);
    return m_pToneGroup;
}

CSliderGroup* CAdjustPanel::createColorGroup(int number, const std::vector<CSliderRow*>& rows)
{
    const SSection& color = section(ESection::Color);
    m_pColorGroup = new CColorGroup(m_context, number, rows, color.reset, this);

    m_pPicker = new CColorPicker(this, color.body);
    // The picker disarms itself in its constructor, before this connection exists, so the view
    // first hears of a change after that.
    connect(m_pPicker, &CColorPicker::armedSet, this,
            [this](bool armed) { m_context.view.m_bMousePickerEnabled = armed; });
    auto* automatic = new CPictureButton(color.body, "auto1", tr("Automatic white balance"),
                                         SButtonPictures::of("Algorightm/auto-", {"default", "hover", "press"}));
    automatic->setProperty("algorithm", static_cast<uint>(m_context.table.autoWhiteBalanceAlgorithm));
    connect(automatic, &QPushButton::clicked, m_pColorGroup, &CColorGroup::onAutoWhiteBalance);

    QHBoxLayout* line = captionLine(panel::captionLabel("middle16", tr("White Balance"), color.body));
    line->addWidget(m_pPicker);
    line->addWidget(automatic);
    // Index 0 is the reset line, so this puts the white balance line between it and the first
    // slider. The color section therefore needs a reset button in its table.
    color.layout->insertLayout(1, line);
    return m_pColorGroup;
}

// The lambdas refer to the elements of m_sections, which stay at the same address for the panel's
// life. Call it after the sections are created, since it needs their titles.
void CAdjustPanel::foldFreely()
{
    for (const SSection& section : m_sections)
        connect(section.title, &QPushButton::toggled, this, [this, &section](bool open) { autoScroll(section, open); });
}

// Shows or hides the body, then scrolls if an opened one may not be in full view. Positions are
// measured before the body is shown. Take a view 400 high, scrolled to 200, with a title at 500:
// titleTop is 300. A body of 250 ends at 550, so the bar moves to 200 + 250 + 10 = 460 and the
// title ends up 40 below the top edge. Had the title been at 300 with a body of 350, titleTop 100
// is less than 350, and moving by 100 puts the title at the very top.
void CAdjustPanel::autoScroll(const SSection& section, bool open)
{
    QScrollBar* bar = m_pScrollArea->verticalScrollBar();
    const int titleTop = section.title->y() - bar->value();
    const int bodyHeight = section.body->sizeHint().height();
    const int room = m_pScrollArea->height();
    // Counts as fitting only if the whole column fits the view as well, so in a column that
    // already scrolls an opened section is moved up in any case.
    const bool fits = titleTop + bodyHeight <= room && m_pContent->height() <= room;
    section.body->setVisible(open);
    if (!open || fits || !isVisible())
        return;
    // The column has not grown yet, so the bar's range is still that of the folded section.
    const int position = bar->value() + (titleTop < bodyHeight ? titleTop : bodyHeight + 10);
    // A scroll bar limits its value to its maximum, so without the larger range setValue() would
    // stop short.
    bar->setMaximum(bar->maximum() + bodyHeight + 20);
    bar->setValue(position);
}

void CAdjustPanel::resetInterface()
{
    for (CSliderGroup* group : m_groups)
        group->resetInterface();
}

// The modified mark and m_bImageParamChanged are left as they are.
void CAdjustPanel::forgetEdits()
{
    m_history.clear();
    setMousePickerEnabled();
}

void CAdjustPanel::markChanged()
{
    setImageParamChanged(true);
    m_context.host.setToApply(true);
}

void CAdjustPanel::setImageParamChanged(bool changed)
{
    m_bImageParamChanged = changed;
    m_context.host.setMainWindowModified(changed);
}

// QImage shares its pixels, so keeping the preview costs no copy. The command id plays no part
// here.
void CAdjustPanel::onUpdateBackgroundImg(int, const QImage& image)
{
    m_smallPreviewImg = image;
    m_context.view.updateBackImg(image);
    m_pHistogram->setHistogramData(image);
}

// setBalance() returns early if the converted balance is the one already shown, so picking the
// same grey twice adds no second step.
void CAdjustPanel::onSetRGB(QRgb color)
{
    m_pColorGroup->setBalance(balanceOfNeutral(color));
}

void CAdjustPanel::onSetTempAndTint(int temperature, int tint)
{
    m_pColorGroup->setBalance({temperature, tint});
}

void CAdjustPanel::setMousePickerEnabled()
{
    m_pPicker->setArmed(false);
}

// A line edit reports that editing is finished when it loses the focus, so taking the focus away
// is enough to commit the text.
void CAdjustPanel::mousePressEvent(QMouseEvent*)
{
    if (auto* edit = qobject_cast<QLineEdit*>(focusWidget()))
        edit->clearFocus();
}
