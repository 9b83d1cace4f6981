/*
 * Joins a slider and an edit box into one value, which the slider holds. Each change of it passes
 * through onSliderValueChanged(), where m_cause tells whether the mouse, a key, a typed number or
 * the program was behind it, and so whether to rewrite the box, move the focus and emit moved().
 * Event filters see the events of both controls first and decide which of them the controls get.
 * m_bTextChanged marks text in the box that has not been taken over yet.
 */
#include "ui/adjust/SliderRow.h"

#include "ui/adjust/PanelWidgets.h"
#include "ui/common/Resources.h"
#include "ui/common/Slider.h"

#include <QBoxLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QMouseEvent>
#include <QRegularExpressionValidator>
#include <QScopedValueRollback>

namespace {

constexpr QSize kEditSize(36, 17);
constexpr int kSliderHeight = 16;
constexpr int kLongestEntry = 4;
/// Hundredths are shown but never typed: "-1.32".
constexpr int kLongestExposure = 5;

QVariant scaleEnd(const SValueScale& scale, int end)
{
    // The type follows the scale: an end of 5 becomes 5.0 on a decimal scale and stays the integer
    // 5 on any other.
    return scale.decimal ? QVariant(static_cast<double>(end)) : QVariant(end);
}

bool isExposure(const SValueScale& scale)
{
    return scale.decimal && scale.showMin < 0;
}

/// Takes a decimal comma for a point, so that "1,5" is not 15.
class CNumberValidator : public QRegularExpressionValidator
{
public:
    using QRegularExpressionValidator::QRegularExpressionValidator;

    State validate(QString& input, int& position) const override
    {
        // The edit box takes over the changed text through the reference. One character replaces
        // one, so the cursor position stays right.
        input.replace(u',', u'.');
        return QRegularExpressionValidator::validate(input, position);
    }
};

bool isFocusByTab(const QEvent& event)
{
    if (event.type() != QEvent::FocusIn)
        return false;
    const Qt::FocusReason reason = static_cast<const QFocusEvent&>(event).reason();
    return reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason;
}

// The caller must have checked that this is a mouse event, because the cast does not.
bool isLeftButton(const QEvent* event)
{
    return static_cast<const QMouseEvent*>(event)->button() == Qt::LeftButton;
}

} // namespace

CSliderRow::CSliderRow(const SControlSpec& spec, const SPanelRow& placement, const SPanelTable& table, QWidget* parent)
    : QWidget(parent), m_table(table), m_scale(spec.scale), m_algorithm(placement.algorithm)
{
    createControls(spec, placement);
    layOut(spec, placement);
    describeControls();

    // Connected only after the first value and text are set, so that building the row neither
    // marks the text as changed nor emits moved().
    connect(m_pSlider, &QSlider::valueChanged, this, &CSliderRow::onSliderValueChanged);
    connect(m_pEdit, &QLineEdit::textChanged, this, &CSliderRow::onTextChanged);
    // editingFinished also comes when the box loses the focus, while returnPressed needs the key
    // itself.
    connect(m_pEdit, table.rules.onlyReturnCommits ? &QLineEdit::returnPressed : &QLineEdit::editingFinished, this,
            &CSliderRow::onEditingFinished);
    m_pSlider->installEventFilter(this);
    m_pEdit->installEventFilter(this);
}

void CSliderRow::createControls(const SControlSpec& spec, const SPanelRow& placement)
{
    const QString name = spec.name;
    m_pSlider = panel::named<CSlider>(placement.slider ? placement.slider : name + "Slider", this);
    m_pSlider->setOrientation(Qt::Horizontal);
    // The range has to come before the value. A new QSlider runs from 0 to 99 and would clamp a
    // default of -20 to 0.
    m_pSlider->setRange(m_scale.minimum, m_scale.maximum);
    m_pSlider->setPageStep(m_scale.pageStep);
    m_pSlider->setValue(m_scale.defaultValue);
    m_pSlider->setFixedHeight(kSliderHeight);

    m_pEdit = panel::named<QLineEdit>(name + "LineEdit", this);
    m_pEdit->setProperty("role", "number");
    m_pEdit->setFixedSize(kEditSize);
    m_pEdit->setMaxLength(isExposure(m_scale) ? kLongestExposure : kLongestEntry);
    m_pEdit->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    m_pEdit->setContextMenuPolicy(Qt::NoContextMenu);
    m_pEdit->setValidator(new CNumberValidator(QRegularExpression(m_scale.inputPattern()), m_pEdit));
    m_pEdit->setText(m_scale.decimal ? m_scale.labelText(value()) : m_scale.editText(value()));
}

void CSliderRow::layOut(const SControlSpec& spec, const SPanelRow& placement)
{
    const QString caption = panel::translated(spec.caption);
    m_pSlider->setAccessibleName(caption);
    m_pEdit->setAccessibleName(caption);

    auto* captionLine = new QHBoxLayout;
    captionLine->setContentsMargins(panel::kSideMargin, 0, panel::kSideMargin, 0);
    captionLine->addWidget(panel::captionLabel(placement.captionLabel, caption, this), 1);
    captionLine->addWidget(m_pEdit);

    auto* sliderLine = new QHBoxLayout;
    sliderLine->setSpacing(0);
    sliderLine->addWidget(m_pSlider);
    // Only the low picture is tested, so a control has to name both pictures or neither.
    if (spec.lowPicture) {
        const QString folder = m_table.pictureFolder;
        sliderLine->insertWidget(0, resources::pictureLabel(this, placement.lowLabel, folder + spec.lowPicture));
        sliderLine->addWidget(resources::pictureLabel(this, placement.highLabel, folder + spec.highPicture));
    } else {
        sliderLine->setContentsMargins(panel::kSideMargin, 2, panel::kSideMargin, 3);
    }

    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins({});
    lines->setSpacing(2);
    lines->addLayout(captionLine);
    lines->addLayout(sliderLine);
}

void CSliderRow::describeControls()
{
    if (m_algorithm != kNoAlgorithm)
        m_pSlider->setProperty("algorithm", static_cast<uint>(m_algorithm));
    m_pSlider->setProperty("defaultValue", m_scale.defaultValue);
    m_pSlider->setProperty("showMin", scaleEnd(m_scale, m_scale.showMin));
    m_pSlider->setProperty("showMax", scaleEnd(m_scale, m_scale.showMax));
    panel::setWidgetProperty(m_pSlider, "lineEdit", m_pEdit);
    m_pEdit->setProperty("minimum", scaleEnd(m_scale, m_scale.showMin));
    m_pEdit->setProperty("maximum", scaleEnd(m_scale, m_scale.showMax));
    panel::setWidgetProperty(m_pEdit, "slider", m_pSlider);
}

void CSliderRow::addNumberLabel(const QString& name)
{
    m_pNumberLabel = panel::named<QLabel>(name, this);
    // Takes the present text at once, because setNumLabel() runs only when the slider's value
    // changes.
    m_pNumberLabel->setText(m_pEdit->text());
    m_pNumberLabel->hide();
    panel::setWidgetProperty(m_pSlider, "numLabel", m_pNumberLabel);
}

int CSliderRow::value() const
{
    return m_pSlider->value();
}

void CSliderRow::showValue(int value)
{
    const QScopedValueRollback cause(m_cause, ECause::Program);
    m_pSlider->setValue(value);
    // The slider emits nothing when its value stays the same. With the slider at 20 and a 3 half
    // typed, showValue(20) would leave the 3 standing, so the flag is checked as well. After a
    // real change setEditingText() has already cleared it.
    if (m_bTextChanged)
        setEditingText();
}

void CSliderRow::setControlsEnabled(bool enabled)
{
    m_pSlider->setEnabled(enabled);
    m_pEdit->setEnabled(enabled);
}

void CSliderRow::onSliderValueChanged()
{
    const ECause cause = m_cause;
    setNumLabel();
    if (cause != ECause::Typing || !m_keepsTypedText)
        setEditingText();
    // A key press leaves the focus on the slider, so that the next arrow key still reaches it.
    // Values set by the program never take the focus.
    if (cause == ECause::User && m_pEdit->isVisible()) {
        m_pEdit->setFocus(Qt::OtherFocusReason);
        m_bFocusedByDrag = true;
    }
    if (cause != ECause::Program)
        emit moved();
}

void CSliderRow::setNumLabel()
{
    if (m_pNumberLabel)
        m_pNumberLabel->setText(m_scale.labelText(value()));
}

void CSliderRow::setEditingText()
{
    m_pEdit->setText(m_scale.editText(value(), isExposure(m_scale) && m_table.rules.exposureInTenths));
    // setText() emits textChanged when the text differs, which sets the flag, so it is cleared
    // afterwards.
    m_bTextChanged = false;
}

void CSliderRow::onEditingFinished()
{
    // Taking the flag makes each typed text count once. The clearFocus() below can bring a second
    // editingFinished, which then ends here.
    if (!std::exchange(m_bTextChanged, false))
        return;
    // Read before clearFocus(), because losing the focus runs mendUnfinishedText(), which may
    // replace the text.
    const std::optional<int> typedValue = m_scale.typedValue(m_pEdit->text());
    m_pEdit->clearFocus();
    if (!typedValue) {
        setEditingText();
        return;
    }
    {
        // The block ends the Typing cause before typed() goes out, so a handler that changes the
        // slider is not mistaken for typing.
        const QScopedValueRollback cause(m_cause, ECause::Typing);
        m_pSlider->setValue(*typedValue);
    }
    emit typed();
}

void CSliderRow::mendUnfinishedText()
{
    // Depending on the table, either any unacceptable text gives way to the slider's value, or
    // only an empty box is filled again, with what undo() brings back.
    if (!m_table.rules.mendsOnlyEmptyEdit) {
        if (!m_pEdit->hasAcceptableInput())
            setEditingText();
    } else if (m_pEdit->text().isEmpty()) {
        m_pEdit->undo();
        // undo() changes the text and so sets the flag. Clearing it keeps the returned text from
        // being taken for a new entry.
        m_bTextChanged = false;
    }
}

void CSliderRow::hideEvent(QHideEvent* event)
{
    dropFocusOf(*this, *event);
}

bool CSliderRow::eventFilter(QObject* watched, QEvent* event)
{
    // Returning true keeps the event from the control. Events of a disabled control pass on
    // untouched.
    if (watched == m_pSlider)
        return m_pSlider->isEnabled() && filterSliderEvent(event);
    return m_pEdit->isEnabled() && filterEditEvent(event);
}

bool CSliderRow::filterSliderEvent(QEvent* event)
{
    if (event->type() == QEvent::MouseButtonPress && isLeftButton(event)) {
        // Stored before jumpTo() can change the value, so that the property holds the value from
        // before the press.
        if (m_pSlider->property("wait").isValid())
            m_pSlider->setProperty("prevalue", value());
        // After a jump the press is swallowed, so the slider is not held down.
        // CSliderGroup::onReleased() tells a jump from a drag by this.
        return jumpTo(*static_cast<QMouseEvent*>(event));
    }
    if (event->type() == QEvent::MouseButtonRelease && isLeftButton(event)) {
        // The jump comes before released(), so that the group records the value at the point of
        // release.
        if (m_table.rules.releaseJumps)
            jumpTo(*static_cast<QMouseEvent*>(event));
        emit released();
        // The slider has to see the release even after a jump, or it would stay held down.
        return false;
    }
    // The middle button takes hold of the handle too.
    if (event->type() == QEvent::MouseButtonRelease && m_pSlider->isSliderDown()) {
        // buttons() holds what is still pressed after this release, so the gesture ends only with
        // the last button.
        if (static_cast<QMouseEvent*>(event)->buttons() == Qt::NoButton)
            emit released();
        return false;
    }
    // A key has no release to wait for, so its value counts as typed.
    if (event->type() == QEvent::KeyPress && !m_pSlider->isSliderDown()) {
        const int before = value();
        {
            // Calling event() directly does not pass through the event filter again, and the
            // change happens while the cause is Key. Returning true below keeps the slider from
            // handling the same key twice.
            const QScopedValueRollback cause(m_cause, ECause::Key);
            m_pSlider->event(event);
        }
        if (value() != before)
            emit typed();
        return true;
    }
    if (event->type() == QEvent::Wheel) {
        // Returning true keeps the wheel from the slider, and ignoring the event lets Qt offer it
        // to the parent widget, so the panel can scroll.
        event->ignore();
        return true;
    }
    return false;
}

bool CSliderRow::filterEditEvent(QEvent* event)
{
    if (event->type() == QEvent::FocusOut)
        mendUnfinishedText();
    if (event->type() == QEvent::MouseButtonPress || isFocusByTab(*event))
        m_bFocusedByDrag = false;
    // Qt uses ShortcutOverride to ask whether the focused widget wants a key for itself.
    // Swallowing the question before the box can accept it leaves the key to the window's
    // shortcuts.
    return event->type() == QEvent::ShortcutOverride && leavesToWindow(*static_cast<QKeyEvent*>(event));
}

// A drag leaves the focus in the box, which would keep the window's keys for itself.
bool CSliderRow::leavesToWindow(const QKeyEvent& key) const
{
    // While a number is half typed the box keeps its keys, so undo works on the text and not on
    // the page's history.
    if (m_bTextChanged)
        return false;
    // The left and right arrows go to the window only after a drag, until a click or Tab turns to
    // the box. Undo, redo and Shift+C go there in either case.
    const bool steps = key.matches(QKeySequence::MoveToPreviousChar) || key.matches(QKeySequence::MoveToNextChar);
    return (m_bFocusedByDrag && steps) || key.matches(QKeySequence::Undo) || key.matches(QKeySequence::Redo) ||
           key.keyCombination() == (Qt::ShiftModifier | Qt::Key_C);
}

bool CSliderRow::jumpTo(const QMouseEvent& event)
{
    // With a page step of 10 and a value of 50, a press over 58 is left to the slider, while one
    // over 75 jumps unless it hits the handle.
    const int target = m_scale.valueAt(event.pos().x(), m_pSlider->width());
    // Near either end the handle itself lies more than a page step from the value under it.
    if (std::abs(target - value()) <= m_scale.pageStep || panel::handleRect(*m_pSlider).contains(event.pos()))
        return false;
    // The cause is still User here, so a jump emits moved() and hands the focus to the box just as
    // a drag does.
    m_pSlider->setValue(target);
    return true;
}
