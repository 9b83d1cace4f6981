#pragma once

#include <QTextEdit>

/// A field for plain text of at most `limit` UTF-16 units. What does not fit is taken from the newest input.
class CLimitedTextEdit : public QTextEdit
{
    Q_OBJECT

public:
    enum class ELines { One, Several };

    CLimitedTextEdit(QWidget* parent, const QString& objectName, int limit, ELines lines);

private:
    void textChangedDealing();

    const int m_iLimit;
};
