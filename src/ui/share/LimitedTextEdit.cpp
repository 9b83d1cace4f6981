/*
 * Keeps a text edit within its limit by cutting the surplus after each change, just before the
 * cursor, where typed or pasted text ends.
 */
#include "ui/share/LimitedTextEdit.h"

CLimitedTextEdit::CLimitedTextEdit(QWidget* parent, const QString& objectName, int limit, ELines lines)
    : QTextEdit(parent), m_iLimit(limit)
{
    setObjectName(objectName);
    setAcceptRichText(false);
    setTabChangesFocus(true);
    setContextMenuPolicy(Qt::NoContextMenu);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setLineWrapMode(lines == ELines::One ? NoWrap : WidgetWidth);
    connect(this, &QTextEdit::textChanged, this, &CLimitedTextEdit::textChangedDealing);
}

void CLimitedTextEdit::textChangedDealing()
{
    QString text = toPlainText();
    const int surplus = static_cast<int>(text.size()) - m_iLimit;
    if (surplus <= 0)
        return;

    // With a limit of 30, pasting 5 units at position 10 of 28 gives 33: the surplus is 3, the
    // cursor is at 15, and units 12 to 14 go. A cursor nearer the start than the surplus means the
    // tail is cut instead.
    const int end = textCursor().position() >= surplus ? textCursor().position() : static_cast<int>(text.size());
    int start = end - surplus;
    // A cut must not split a surrogate pair, so its first half goes too and the text ends one unit
    // below the limit.
    if (start > 0 && text[start].isLowSurrogate())
        --start;
    // This emits textChanged again; the nested call finds no surplus and returns. It also moves
    // the cursor to the start, hence the lines below.
    setPlainText(text.remove(start, end - start));

    QTextCursor cursor = textCursor();
    cursor.setPosition(start);
    setTextCursor(cursor);
}
