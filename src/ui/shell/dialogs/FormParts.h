#pragma once

#include <QStringList>

class QComboBox;
class QLabel;
class QWidget;

/// Named controls, as the shell's small dialogs use them.
namespace form {

/// Never reads its text as markup.
QLabel* label(QWidget* parent, const char* objectName, const QString& text = {});
QComboBox* choice(QWidget* parent, const char* objectName, const QStringList& items);

} // namespace form
