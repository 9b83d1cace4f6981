/*
 * Gives marked widgets an accessible interface with the role of a button and an action that
 * clicks. `makeButton` sets the mark and installs `interfaceOf`, which Qt asks when it needs an
 * interface for an object. An action then reaches a real button through `click` and another widget
 * through posted mouse events.
 */
#include "ui/common/Pressable.h"

#include <QAbstractButton>
#include <QAccessibleWidget>
#include <QCoreApplication>
#include <QMouseEvent>

namespace pressable {
namespace {

constexpr const char* kMark = "pressable";

// Posts a left press and then a release at the centre. The order matters, and so do the held
// buttons: the release reports none, as with a real mouse. The event queue owns both events and
// deletes them.
void pressWithMouse(QWidget& widget)
{
    const QPointF centre = widget.rect().center();
    for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        const Qt::MouseButtons held = type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton;
        QCoreApplication::postEvent(
            &widget, new QMouseEvent(type, centre, widget.mapToGlobal(centre), Qt::LeftButton, held, Qt::NoModifier));
    }
}

class CPressableInterface : public QAccessibleWidget
{
public:
    explicit CPressableInterface(QWidget* widget) : QAccessibleWidget(widget, QAccessible::Button) {}

    QString text(QAccessible::Text kind) const override
    {
        // `QAccessibleWidget` does not know a button's text, so that stands in when no accessible
        // name is set.
        const QString described = QAccessibleWidget::text(kind);
        return kind == QAccessible::Name && described.isEmpty() && button() ? button()->text() : described;
    }

    QAccessible::State state() const override
    {
        QAccessible::State state = QAccessibleWidget::state();
        if (button()) {
            state.checkable = button()->isCheckable();
            state.checked = button()->isChecked();
            state.pressed = button()->isDown();
        }
        return state;
    }

    QStringList actionNames() const override
    {
        const bool enabled = widget()->isEnabled();
        return (enabled ? QStringList{pressAction()} : QStringList()) + QAccessibleWidget::actionNames();
    }

    void doAction(const QString& action) override
    {
        // Press and toggle both end in a click, so a checkable button also runs what is connected
        // to `clicked`. A disabled widget ignores them.
        if (action != pressAction() && action != toggleAction())
            QAccessibleWidget::doAction(action);
        else if (!widget()->isEnabled())
            return;
        else if (button())
            // The click may open a dialog, and the screen reader waits for this call.
            QMetaObject::invokeMethod(button(), &QAbstractButton::click, Qt::QueuedConnection);
        else
            pressWithMouse(*widget());
    }

private:
    QAbstractButton* button() const { return qobject_cast<QAbstractButton*>(object()); }
};

QAccessibleInterface* interfaceOf(const QString&, QObject* object)
{
    // Null lets Qt go on to its other factories. The cast holds because `makeButton`, which sets
    // the mark, takes only widgets.
    const bool isMarked = object && object->property(kMark).toBool();
    return isMarked ? new CPressableInterface(static_cast<QWidget*>(object)) : nullptr;
}

} // namespace

void makeButton(QWidget* widget)
{
    QAccessible::installFactory(interfaceOf);
    widget->setProperty(kMark, true);
    // Qt may have made an interface for it when it got its first text.
    QAccessibleInterface* present = QAccessible::queryAccessibleInterface(widget);
    // Qt keeps an interface once it is made. Deleting the old one makes the next query go through
    // the factory, which now sees the mark.
    if (present && !dynamic_cast<CPressableInterface*>(present))
        QAccessible::deleteAccessibleInterface(QAccessible::uniqueId(present));
}

} // namespace pressable
