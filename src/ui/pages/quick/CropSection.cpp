/*
 * Offers the ratios for the crop frame, and applies, resets, undoes and redoes the crop. A click
 * on Apply or Reset goes out through the host; when the view has added an entry to its list, its
 * signal brings control to onInsertCutValue(), which records the step. m_bApplying tells that
 * method whether the entry is a crop that was just asked for. finishChange() then brings the
 * buttons in line with the state and announces the change.
 */
#include "ui/pages/quick/CropSection.h"

#include "ui/adjust/PanelWidgets.h"
#include "ui/common/PictureButton.h"
#include "ui/common/ShellHost.h"
#include "ui/pages/quick/StepKind.h"
#include "ui/view/RenderViewWidget.h"

#include <QButtonGroup>
#include <QComboBox>
#include <QGridLayout>

namespace {

// The first button leaves the frame free, although its text in the combo box holds a size.
// onCutSizeChanged() therefore tests the id and does not read that text.
constexpr int kFreeRatio = 0;
constexpr int kButtonsInRow = 3;

// The place in this list is the button's id and its item in the combo box, and one more than it is
// the number of its picture, so the order ties all three together.
constexpr std::array kRatioTexts{
    "1024x768 (Original)", "1x1", "3x2 (iPhone)", "4x3 (Book)", "4x6 (Postcard)", "5x3",
    "5x7 (L, 2L)",         "7x5", "8x10",         "12x10",      "15x11",          "16x9 (HD)",
};

/// Width over height from a text such as "4x6 (Postcard)"; 0, a free frame, when it holds none.
double ratioIn(const QString& text)
{
    // "4x6 (Postcard)" is cut at the bracket and split at the x into 4 and 6, which gives about
    // 0.67. Text that is no number becomes 0, and the test of the height keeps that out of the
    // division.
    const QString sides = text.section('(', 0, 0);
    const int width = sides.section('x', 0, 0).toInt();
    const int height = sides.section('x', 1, 1).toInt();
    return height > 0 ? static_cast<double>(width) / height : 0;
}

} // namespace

CCropSection::CCropSection(const SAdjustContext& context, const SSection& section)
    : QObject(section.body), m_context(context), m_pResetButton(section.reset)
{
    creatCutGroup(section);
    m_pDoCutButton = new CPictureButton(section.body, "doCutButton", tr("Apply crop"),
                                        {.normal = "FastAdjustTab/cutbutton.png",
                                         .hover = "FastAdjustTab/cubutton_hover.png",
                                         .pressed = "FastAdjustTab/cubutton_pressed.png"});
    section.layout->addSpacing(6);
    section.layout->addWidget(m_pDoCutButton, 0, Qt::AlignHCenter);

    connect(m_pCutGroup, &QButtonGroup::idClicked, this, &CCropSection::onCutSizeChanged);
    connect(m_pDoCutButton, &QPushButton::clicked, this, &CCropSection::onDoCut);
    connect(m_pResetButton, &QPushButton::clicked, this, &CCropSection::onResetCut);
    connect(&context.view, &CRenderViewWidget::insetCutValue, this, &CCropSection::onInsertCutValue);
    resetInterface();
}

void CCropSection::creatCutGroup(const SSection& section)
{
    // The combo box is never shown. It only keeps the texts from which onCutSizeChanged() reads
    // the ratios.
    m_pCutSizeComboBox = panel::named<QComboBox>("cutSizeComboBox", section.body);
    m_pCutSizeComboBox->setEnabled(false);
    m_pCutSizeComboBox->hide();
    m_pCutGroup = new QButtonGroup(this);

    auto* grid = new QGridLayout;
    grid->setContentsMargins(panel::kSideMargin, 0, panel::kSideMargin, 0);
    grid->setSpacing(9);
    for (int id = 0; id < std::ssize(kRatioTexts); ++id) {
        // The ratio is read back from this text, so a translation must keep the two numbers and
        // the x before the bracket.
        const QString text = panel::translated(kRatioTexts[id]);
        m_pCutSizeComboBox->addItem(text);
        auto* button = new CPictureButton(section.body, QStringLiteral("constrainBtn%1").arg(id),
                                          id == kFreeRatio ? tr("Free") : text,
                                          SButtonPictures::of(QStringLiteral("FastAdjustTab/Crop/%1").arg(id + 1),
                                                              {"_default", "_hover", "_pressed"}));
        button->setCheckable(true);
        m_pCutGroup->addButton(button, id);
        // Id 4, for example, lands in row 1 and column 1.
        grid->addWidget(button, id / kButtonsInRow, id % kButtonsInRow);
    }
    section.layout->addLayout(grid);
}

void CCropSection::resetInterface()
{
    show({});
}

void CCropSection::setDoCutButtonEnabled(bool enabled)
{
    m_pDoCutButton->setEnabled(enabled);
}

void CCropSection::setOriginalText(const QString& text)
{
    m_pCutSizeComboBox->setItemText(kFreeRatio, text);
}

void CCropSection::makePermanent()
{
    // A crop step calls undoCut() or redoCut() on the view's list, so the history and that list
    // have to be dealt with together.
    m_context.history.compact(kStepCrop);
    m_context.view.clearCutUndo();
    // show() checks the Free button without a click, which does not run onCutSizeChanged(), so the
    // frame has to be freed here.
    m_context.view.setConstrainScale(0);
    show({});
}

void CCropSection::onCutSizeChanged(int id)
{
    m_context.view.setConstrainScale(id == kFreeRatio ? 0 : ratioIn(m_pCutSizeComboBox->itemText(id)));
}

void CCropSection::onDoCut()
{
    // Raised before the call, because the view reports its step while doCut() runs, and
    // onInsertCutValue() lowers it again.
    m_bApplying = true;
    m_context.host.doCut();
    // A frame over the whole picture cuts nothing, and the view reports no step.
    if (!std::exchange(m_bApplying, false))
        finishChange(m_state);
}

void CCropSection::onResetCut()
{
    // The flag is down here, so an entry that the view adds for the reset is recorded as a state
    // without a crop.
    m_context.host.resetCut();
    finishChange(m_state);
}

void CCropSection::onInsertCutValue()
{
    // With the 3x2 button checked, an applied crop becomes {true, 2}. The old state is read before
    // show() replaces it, and both are copied into the step.
    const SState after = std::exchange(m_bApplying, false) ? SState{true, m_pCutGroup->checkedId()} : SState{};
    const SState before = m_state;
    show(after);
    const auto undo = [this, before] {
        m_context.view.undoCut();
        finishChange(before);
    };
    const auto redo = [this, after] {
        m_context.view.redoCut();
        finishChange(after);
    };
    m_context.history.compact(kStepResize);
    m_context.history.add({undo, redo, kStepCrop});
}

void CCropSection::show(SState state)
{
    m_state = state;
    m_pResetButton->setEnabled(state.applied);
    m_pCutGroup->button(state.ratio)->setChecked(true);
}

void CCropSection::finishChange(SState state)
{
    show(state);
    m_context.markChanged();
    emit cropChanged();
}
