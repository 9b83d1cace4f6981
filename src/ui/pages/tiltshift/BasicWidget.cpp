/*
 * Builds the tilt-shift panel and turns clicks on it into calls on the overlay over the picture.
 * The ids in the two button groups are indexes into the preset table and strength steps from 1, so
 * an id alone carries a click to its handler. A preset click notes the preset in force, brings the
 * buttons and the strength in line with it, then has the overlay show or drop a circle or a band.
 * A strength click becomes a number and goes to the overlay in the same way. Calls from outside
 * such as setButtonUndo stop at the buttons and the stored strength.
 */
#include "ui/pages/tiltshift/BasicWidget.h"

#include "online/ActionCodes.h"
#include "online/ReportInfo.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/pages/tiltshift/TiltShiftOverlay.h"
#include "ui/view/RenderViewWidget.h"

#include <QButtonGroup>
#include <QGridLayout>
#include <QLabel>

namespace {

constexpr const char* kContext = "Vignette";
constexpr int kPanelWidth = 190;
constexpr int kStrengthSteps = 8;
constexpr int kUsualStep = 2;

// Turns the id of a strength button into a strength: step 1 is 26, the usual step 2 is 36 and step
// 8 is 96. The last two must stay equal to kPortraitStrength and kMacroStrength of CFocusCircle,
// which compares against them to size its rings.
constexpr int strengthOf(int step)
{
    return 10 * step + 16;
}

struct SPreset
{
    const char* button;
    const char* caption;
    // Has no ending: the button adds one for each of its states, and the caption adds .png.
    const char* picture;
    const char* words;
    /// None for a circle.
    std::optional<int> bandAngle;
    int strengthStep;
    int usageCode;
};

// The place in this table is the button's id, its cell in the grid and, plus one, the mode of
// setButtonUndo, so a new order changes all three.
constexpr std::array<SPreset, 4> kPresets{{
    {"circleTiltShiftPushButton2", "label", "Basic/portrait", QT_TRANSLATE_NOOP("Vignette", "Portrait"), std::nullopt,
     kUsualStep, online::kActionShiftSecondCircle},
    {"lineTiltShiftPushButton2", "label_2", "Basic/architecture", QT_TRANSLATE_NOOP("Vignette", "Architecture"), 90,
     kUsualStep, online::kActionShiftVerticalLine},
    {"lineTiltShiftPushButton", "label_3", "Basic/landscape", QT_TRANSLATE_NOOP("Vignette", "Landscape"), 0, kUsualStep,
     online::kActionShiftHorizontalLine},
    {"circleTiltShiftPushButton", "label_4", "Basic/macro", QT_TRANSLATE_NOOP("Vignette", "Macro"), std::nullopt,
     kStrengthSteps, online::kActionShiftCircle},
}};

// tr() would look under the class name, but the words of the table are marked for translation
// under the name in kContext, and the two have to match.
QString translated(const char* text)
{
    return QCoreApplication::translate(kContext, text);
}

QPushButton* title(QWidget* parent, const char* name, const char* words, const QString& picture)
{
    return new CPictureButton(parent, name, translated(words), {.normal = picture});
}

} // namespace

CBasicWidget::CBasicWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view)
    : QWidget(parent), m_pRenderViewWidget(view), m_pModeReset(panel::resetButton("modeReset", this)),
      m_pApertureTitle(title(this, "apertureBtn", "Aperture", "Basic/Aperture/aperture.png")),
      m_pPresetGroup(new QButtonGroup(this)), m_pStrengthGroup(new QButtonGroup(this))
{
    // The plain pointer is taken before the move, which leaves the unique_ptr empty.
    auto overlay = std::make_unique<CTiltShiftOverlay>(*view, *host);
    m_pOverlay = overlay.get();
    view->setOverlay(std::move(overlay));

    setObjectName(kContext);
    setFixedWidth(kPanelWidth);
    auto* resetLine = new QHBoxLayout;
    resetLine->setContentsMargins(0, 0, 5, 0);
    resetLine->addWidget(m_pModeReset, 0, Qt::AlignRight);
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(6, 8, 6, 0);
    column->setSpacing(0);
    column->addWidget(title(this, "pushButton_2", "Mode", "Basic/mode.png"), 0, Qt::AlignHCenter);
    column->addLayout(resetLine);
    column->addLayout(createPresets());
    column->addWidget(m_pApertureTitle, 0, Qt::AlignHCenter);
    column->addLayout(createStrengths());
    column->addStretch();

    createTiltleButtonConncet();
    // Comes after the create calls, because it walks through both button groups and needs them
    // filled.
    initBasicWidget();
}

// Clicks only: what the panel itself does to its buttons sends nothing.
void CBasicWidget::createTiltleButtonConncet()
{
    // A checkable button has changed its state by the time its click is reported, so isChecked()
    // already tells whether the preset is to be on or off.
    connect(m_pPresetGroup, &QButtonGroup::idClicked, this,
            [this](int preset) { onShowTiltShift(preset, m_pPresetGroup->button(preset)->isChecked()); });
    connect(m_pStrengthGroup, &QButtonGroup::idClicked, this, &CBasicWidget::onChangeShiftStrenth);
    connect(m_pModeReset, &QPushButton::clicked, this, &CBasicWidget::onModeReset);
}

QLayout* CBasicWidget::createPresets()
{
    auto* grid = new QGridLayout;
    grid->setContentsMargins(5, 0, 5, 6);
    // An exclusive group does not let its checked button be unchecked, and here a second click has
    // to turn a preset off. checkPreset holds the group to one checked button instead.
    m_pPresetGroup->setExclusive(false);
    for (int index = 0; const SPreset& preset : kPresets) {
        const QString words = translated(preset.words);
        auto* button = new CPictureButton(this, preset.button, words,
                                          SButtonPictures::of(preset.picture, {"_default", "_hover", "_checked"}));
        button->setCheckable(true);
        m_pPresetGroup->addButton(button, index);

        auto* cell = new QVBoxLayout;
        cell->setContentsMargins(0, 0, 0, 10);
        cell->setSpacing(3);
        cell->addWidget(button, 0, Qt::AlignHCenter);
        cell->addWidget(resources::pictureLabel(this, preset.caption, QString(preset.picture) + ".png", words));
        grid->addLayout(cell, index / 2, index % 2);
        ++index;
    }
    return grid;
}

QLayout* CBasicWidget::createStrengths()
{
    constexpr int kColumns = 4;
    auto* grid = new QGridLayout;
    grid->setContentsMargins(0, 8, 0, 0);
    grid->setSpacing(0);
    for (int step = 1; step <= kStrengthSteps; ++step) {
        auto* button = new CPictureButton(
            this, QStringLiteral("tiltShiftStrength%1").arg(step), translated("Aperture %1").arg(step),
            SButtonPictures::of(QStringLiteral("Basic/Aperture/%1").arg(step),
                                {"_default", "_hover", "_pressed", "_pressed", "_disabled"}));
        button->setCheckable(true);
        // This group stays exclusive, which is Qt's default, so checking one strength releases the
        // one before.
        m_pStrengthGroup->addButton(button, step);
        // Steps count from 1 and cells from 0: step 5 opens the second row.
        grid->addWidget(button, (step - 1) / kColumns, (step - 1) % kColumns);
    }
    return grid;
}

void CBasicWidget::initBasicWidget()
{
    setTiltShiftButtonUnchecked();
    showStrength(strengthOf(kUsualStep));
    // Set here because the call above leaves the preset in force alone. Reset is disabled along
    // with it, which keeps onModeReset from indexing the table with kNoPreset.
    m_iPresetInForce = kNoPreset;
    m_pModeReset->setEnabled(false);
}

void CBasicWidget::setTiltShiftButtonUnchecked()
{
    initTiltShiftButton();
    m_pRenderViewWidget->hideTiltShift(true);
}

void CBasicWidget::initTiltShiftButton()
{
    checkPreset(kNoPreset);
}

void CBasicWidget::setButtonUndo(int mode, int strength)
{
    checkPreset(mode == 0 ? kNoPreset : mode - 1);
    showStrength(strength);
}

void CBasicWidget::onShowTiltShift(int preset, bool on)
{
    const SPreset& chosen = kPresets[preset];
    online::CReportInfo().reportShiftType(chosen.usageCode);
    m_iPresetInForce = on ? preset : kNoPreset;
    m_pModeReset->setEnabled(on);
    checkPreset(m_iPresetInForce);
    // Turning a preset off also goes back to its own strength: Macro leaves 96 behind, whatever
    // was chosen in between.
    showStrength(strengthOf(chosen.strengthStep));
    // Asks whether there is an angle, not whether it differs from zero: the level band of
    // Landscape has angle 0.
    if (chosen.bandAngle) {
        m_pOverlay->setAxesAgle(*chosen.bandAngle);
        m_pOverlay->showLineTiltShift(on);
    } else {
        m_pOverlay->showCircleTiltShift(on);
    }
}

void CBasicWidget::onChangeShiftStrenth(int step)
{
    onTiltShiftStrengthSliderValueChanged(strengthOf(step));
}

void CBasicWidget::onTiltShiftStrengthSliderValueChanged(int strength)
{
    showStrength(strength);
    m_pOverlay->showCircleTiltShiftStrength(strength);
}

void CBasicWidget::onModeReset()
{
    // Ends as a click that unchecks the preset would, usage report included.
    onShowTiltShift(m_iPresetInForce, false);
}

void CBasicWidget::checkPreset(int preset)
{
    // kNoPreset is the id of no button, so it unchecks them all.
    for (QAbstractButton* button : m_pPresetGroup->buttons())
        button->setChecked(m_pPresetGroup->id(button) == preset);
    setBtnEnalbed(preset != kNoPreset);
}

void CBasicWidget::setBtnEnalbed(bool enabled)
{
    m_pApertureTitle->setEnabled(enabled);
    for (QAbstractButton* button : m_pStrengthGroup->buttons())
        button->setEnabled(enabled);
}

void CBasicWidget::showStrength(int strength)
{
    // Kept even when no button matches, as with 40, which lies between steps 2 and 3.
    m_iShiftStrength = strength;
    for (QAbstractButton* button : m_pStrengthGroup->buttons()) {
        if (strengthOf(m_pStrengthGroup->id(button)) == strength)
            button->setChecked(true);
    }
}
