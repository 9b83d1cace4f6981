#pragma once

class QPushButton;
class QString;
class QWidget;

enum class EAnswer { Ok, Yes, No, Cancel };

/// One of the 85 x 29 buttons with which messages and questions are answered.
QPushButton* answerButton(QWidget* parent, const QString& objectName, EAnswer answer);
