/*
 * Lets the user pick an effect and a frame from lists and set the vignette's strength, and sends
 * both to the processing client. A click in a list goes through onDoEffect to choose, which
 * records a step, and on to sendChoice, which updates the highlight and sends the command. The
 * strength takes its own path: movements send it at once, while a step is recorded when the slider
 * is let go or a number is typed. Both paths share one history, whose steps send directly and so
 * record nothing new.
 */
#include "ui/pages/effects/EffectTab.h"

#include "client/IPClient.h"
#include "ui/adjust/EffectStep.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/adjust/SliderRow.h"
#include "ui/adjust/ThumbnailList.h"
#include "ui/common/PictureButton.h"
#include "ui/common/ShellHost.h"
#include "ui/pages/effects/PagedList.h"

#include <QBoxLayout>
#include <QLineEdit>
#include <QMouseEvent>
#include <QSlider>

namespace {

constexpr int kPanelWidth = 200;
constexpr int kTitleWidth = 169;
constexpr int kTitleLeft = 15;

constexpr SPanelTable kStrengthTable{
    .page = ZOR::kPageEffects,
    .pictureFolder = "EffectTab/",
    .rules = {.mendsOnlyEmptyEdit = true, .onlyReturnCommits = true},
};
constexpr SControlSpec kStrengthSpec{"vignet", "Strength", kPercent, "暗角-.png", "暗角+.png"};
constexpr SPanelRow kStrengthRow{ZOR::kEffectVignette, "vignetCaption", "label", "label_2", "vignetEffectSlider"};

} // namespace

CEffectTab::CEffectTab(QWidget* parent, IShellHost* host)
    : QWidget(parent), m_pHost(host), m_pColumn(new QVBoxLayout(this)), m_history([host] {
          host->enabledUndo(true);
          host->enabledRedo(false);
      })
{
    setObjectName("EffectTab");
    setFixedWidth(kPanelWidth);
    // Each title line adds the side margin itself, so it is taken off here and the titles start at
    // kTitleLeft.
    m_pColumn->setContentsMargins(kTitleLeft - panel::kSideMargin, 8, 2, 8);
    m_pColumn->setSpacing(4);

    const auto title = [this](const char* name, const QString& words, const char* picture) {
        return new CPictureButton(this, name, words, SButtonPictures::of(picture, {"", "_hover", "_press"}));
    };
    auto* effects = new CPagedList("effect", catalogue::kEffects, kTitleWidth, this);
    auto* frames = new CPagedList("frame", catalogue::kFrames, kTitleWidth, this);
    auto* vignettes = new CPagedList("vignet", catalogue::kVignets, kTitleWidth, this);
    frames->hidePagerWhenAllFit();
    vignettes->hidePagerWhenAllFit();
    addSection({title("FXPushButton", tr("Effects"), "EffectTab/FX"), effects, effects, &SChoice::effect});
    addSection({title("framePushButton", tr("Frames"), "EffectTab/border"), frames, frames, &SChoice::frame});
    // The vignette is set by its strength alone, so its list stays hidden.
    addSection({title("vignetPushButton", tr("Vignette"), "EffectTab/anjiao"), createStrengthRow(), vignettes,
                &SChoice::vignette});
    m_pColumn->addStretch();
    // Goes through the sections and the strength row, so it has to follow their creation.
    initEffctParams();
}

QWidget* CEffectTab::createStrengthRow()
{
    m_pStrength = new CSliderRow(kStrengthSpec, kStrengthRow, kStrengthTable, this);
    m_pStrength->setObjectName("vignetWidget2");
    m_pStrength->setFixedWidth(kTitleWidth + 2 * panel::kSideMargin);
    m_pStrength->setContentsMargins(0, 6, 0, 0);
    m_pStrength->addNumberLabel("vignetValueLabel");
    // The slider is the sole object this panel filters, which is why eventFilter does not look at
    // its first argument.
    m_pStrength->slider()->installEventFilter(this);
    connect(m_pStrength, &CSliderRow::moved, this, &CEffectTab::onValueChange);
    connect(m_pStrength, &CSliderRow::released, this, &CEffectTab::recordStrength);
    connect(m_pStrength, &CSliderRow::typed, this, &CEffectTab::recordStrength);
    return m_pStrength;
}

// For effects and frames the body is the list itself; for the vignette they are two widgets, and
// folding shows and hides the body alone.
void CEffectTab::addSection(const SSection& section)
{
    m_sections.push_back(section);
    section.title->setCheckable(true);
    section.list->setContentsMargins(panel::kSideMargin, 0, 0, 0);
    section.list->hide();
    section.body->hide();

    auto* titleLine = new QHBoxLayout;
    titleLine->setContentsMargins(panel::kSideMargin, 0, 0, 0);
    titleLine->addWidget(section.title, 0, Qt::AlignLeft);
    m_pColumn->addLayout(titleLine);
    if (section.body != section.list)
        m_pColumn->addWidget(section.body);
    m_pColumn->addWidget(section.list, 1);

    // The lambda keeps a copy of the section, because the argument is a temporary that is gone
    // once the constructor moves on.
    connect(section.title, &QPushButton::toggled, this, [this, section](bool on) { onSwitchEffect(section, on); });
    connect(&section.list->thumbnails(), &CThumbnailList::picked, this,
            [this, part = section.id](int id) { onDoEffect(part, id); });
}

// Unchecking a title emits toggled if it was checked, and onSwitchEffect then hides the body.
void CEffectTab::initEffctParams()
{
    for (const SSection& section : m_sections) {
        section.title->setChecked(false);
        section.list->thumbnails().scrollToTop();
    }
    // Sets the choice directly instead of through choose, so neither a step nor a command comes of
    // it.
    highlight({});
    m_pStrength->showValue(0);
    m_recordedStrength.reset();
    m_history.clear();
}

bool CEffectTab::getShowBlendWidget() const
{
    // The effects section is the first one added, so it is at the front.
    return m_sections.front().title->isChecked();
}

void CEffectTab::getEffectParam(int& effect, int& vignette, int& frame) const
{
    effect = m_choice.effect;
    vignette = m_choice.vignette;
    frame = m_choice.frame;
}

// The vignette's id is ignored and the current one kept. If effect and frame are already chosen,
// choose returns early and nothing is sent.
void CEffectTab::setEffectParam(int effect, int, int frame)
{
    choose({effect, m_choice.vignette, frame});
}

void CEffectTab::onSwitchEffect(const SSection& section, bool unfolded)
{
    if (!unfolded) {
        section.body->hide();
        return;
    }
    // Unchecking the section that was open re-enters this method with false and folds it. The
    // clicked title is already checked, so setting it again emits nothing.
    for (const SSection& other : m_sections)
        other.title->setChecked(other.title == section.title);
    section.body->show();
    // How far the list can scroll depends on the height that it now gets.
    m_pColumn->activate();
    section.list->thumbnails().scrollTo(m_choice.*section.id);
}

// The member pointer says which id to replace. With effect 5 and frame 2 chosen, a click on frame
// 7 asks for effect 5 and frame 7.
void CEffectTab::onDoEffect(int SChoice::*part, int id)
{
    SChoice choice = m_choice;
    choice.*part = id;
    choose(choice);
}

// Undo and redo both carry effect and frame, so a call that changes the two at once still makes a
// single step, recorded in the branch for the effect.
void CEffectTab::choose(const SChoice& choice)
{
    const SChoice before = m_choice;
    if (choice == before)
        return;
    const auto undo = [this, before] { showRedoUndoFX(before); };
    const auto redo = [this, choice] { showRedoUndoFX(choice); };
    // No command carries the vignette's id, so choosing one leaves nothing to undo.
    if (choice.effect != before.effect)
        m_history.add(effectStep(*m_pHost, undo, redo));
    else if (choice.frame != before.frame)
        m_history.add({undo, redo});
    sendChoice(choice);
}

// Keeps the present vignette instead of the one stored in the step, since picking a vignette is no
// step of its own. If frame 2 is picked and then vignette 4, undo takes back the frame and leaves
// vignette 4.
void CEffectTab::showRedoUndoFX(const SChoice& choice)
{
    sendChoice({choice.effect, m_choice.vignette, choice.frame});
}

void CEffectTab::highlight(const SChoice& choice)
{
    m_choice = choice;
    for (const SSection& section : m_sections)
        section.list->thumbnails().highlight(choice.*section.id);
}

void CEffectTab::sendChoice(const SChoice& choice)
{
    // Has to be compared before highlight, which overwrites m_choice.
    const bool otherEffect = choice.effect != m_choice.effect;
    highlight(choice);
    markChanged();
    m_pHost->showWaitMsg(ZOR::kCmdEffect);
    g_pClient->setPipeline(ZOR::kPageEffects, ZOR::kEffectChoice, QVector<int>{choice.effect, choice.frame},
                           ZOR::kCmdEffect, ZOR::kQueued);
    // A new frame on the same effect leaves the blend value as it is.
    if (otherEffect)
        m_pHost->resetFXBlendValue();
}

// Also runs when undo or redo restores a strength, so it must not record a step itself.
void CEffectTab::onValueChange()
{
    g_pClient->setPipeline(ZOR::kPageEffects, ZOR::kEffectVignette, m_pStrength->value(), ZOR::kCmdRender,
                           ZOR::kDroppable);
    markChanged();
}

bool CEffectTab::eventFilter(QObject*, QEvent* event)
{
    // The filter runs before the slider handles the press, so this is the value from before any
    // jump. Qt sends a double click in place of the second press, hence both types.
    if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick)
        m_strengthAtPress = m_pStrength->value();
    if (event->type() != QEvent::MouseButtonRelease || !m_pStrength->slider()->isEnabled())
        return false;
    auto& release = static_cast<QMouseEvent&>(*event);
    if (release.button() != Qt::LeftButton)
        return false;
    finishStrengthDrag(release);
    // The slider has already had this release inside finishStrengthDrag; returning false would
    // deliver it a second time.
    return true;
}

void CEffectTab::finishStrengthDrag(QMouseEvent& release)
{
    // Calling event on the slider directly goes round the event filter, so the release does not
    // come back here. It also clears isSliderDown, so the test for a click on the handle has to
    // come first.
    QSlider& slider = *m_pStrength->slider();
    // Towards either end the handle does not lie over its own value, so a mere click on it would move it.
    const bool handleClicked = slider.isSliderDown() && slider.value() == m_strengthAtPress;
    // The slider sees the release first, or it would stay held and go on stepping.
    slider.event(&release);
    release.accept();
    // After a drag, or a press beside the handle, the value is taken from where the button came
    // up.
    if (!handleClicked)
        slider.setValue(kPercent.valueAt(release.pos().x(), slider.width()));
    recordStrength();
}

void CEffectTab::recordStrength()
{
    const int strength = m_pStrength->value();
    // An empty optional equals no number, so the first call records a step even for 0. Later calls
    // with an unchanged value add nothing.
    if (strength == m_recordedStrength)
        return;
    // Makes the function for one side of a step. Going from none to 40 and then to 70 records two
    // steps: the first undo shows 40, the second shows 0 and leaves nothing recorded. Restoring
    // m_recordedStrength as well lets the next change start from the value on show.
    const auto restore = [this](std::optional<int> recorded) {
        return [this, recorded] {
            m_recordedStrength = recorded;
            m_pStrength->showValue(recorded.value_or(0));
            onValueChange();
        };
    };
    // Needs the old m_recordedStrength for undo, so the new value is stored afterwards.
    m_history.add({restore(m_recordedStrength), restore(strength)});
    m_recordedStrength = strength;
}

void CEffectTab::markChanged()
{
    m_pHost->setMainWindowModified(true);
    m_pHost->setToApply(true);
}

// The base class is not called, so the press counts as handled and does not travel on to the
// parent.
void CEffectTab::mousePressEvent(QMouseEvent*)
{
    m_pStrength->edit()->clearFocus();
    m_pHost->hideImageInfo();
}
