#pragma once

class QString;
class QWidget;

/// Shows `prompt` in a line edit or text edit while that is empty and does not have the focus.
/// It is never part of the text.
void setPrompt(QWidget* edit, const QString& prompt);
