/*
 * Makes labels and combo boxes that carry an object name, by which style sheets and `findChild`
 * can reach them; the parent owns them.
 */
#include "ui/shell/dialogs/FormParts.h"

#include <QComboBox>
#include <QLabel>

namespace form {

QLabel* label(QWidget* parent, const char* objectName, const QString& text)
{
    auto* result = new QLabel(parent);
    result->setObjectName(objectName);
    // By default a label guesses the format, and a text with tags would be rendered.
    result->setTextFormat(Qt::PlainText);
    result->setText(text);
    return result;
}

QComboBox* choice(QWidget* parent, const char* objectName, const QStringList& items)
{
    auto* box = new QComboBox(parent);
    box->setObjectName(objectName);
    box->setFocusPolicy(Qt::NoFocus);
    box->addItems(items);
    return box;
}

} // namespace form
