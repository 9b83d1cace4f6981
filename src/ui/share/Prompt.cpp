/*
 * Sets a widget's placeholder text and swaps it for an empty one while the widget has the focus.
 */
#include "ui/share/Prompt.h"

#include <QEvent>
#include <QVariant>
#include <QWidget>

namespace {

// Line edits and text edits both have this property, so one setter by name serves either without a
// cast.
constexpr const char* kPlaceholder = "placeholderText";

class CPromptKeeper : public QObject
{
public:
    CPromptKeeper(QWidget* edit, QString prompt) : QObject(edit), m_prompt(std::move(prompt)) {}

    bool eventFilter(QObject* edit, QEvent* event) override
    {
        if (event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut)
            edit->setProperty(kPlaceholder, event->type() == QEvent::FocusIn ? QString() : m_prompt);
        // The event is only observed; returning true would keep the edit from handling its own
        // focus change.
        return false;
    }

private:
    const QString m_prompt;
};

} // namespace

void setPrompt(QWidget* edit, const QString& prompt)
{
    edit->setProperty(kPlaceholder, prompt);
    // The edit owns the keeper. Call this once per edit: filters run newest first, so an older
    // keeper would have the last word and restore its own prompt.
    edit->installEventFilter(new CPromptKeeper(edit, prompt));
}
