/*
 * Shortens text to the room available by cutting out its middle, keeping a file's suffix where
 * possible. The label works out the shortened form whenever it paints or is asked for a tool tip,
 * so it follows every resize without stored state.
 */
#include "ui/common/ElidedLabel.h"

#include <QHelpEvent>
#include <QPainter>
#include <QStyle>
#include <QTextDocument>
#include <QToolTip>

QString shortenedName(const QString& name, const QFontMetrics& metrics, int width)
{
    const qsizetype dot = name.lastIndexOf(u'.');
    const QString suffix = dot < 0 ? QString() : name.mid(dot);
    const int suffixWidth = metrics.horizontalAdvance(suffix);
    // A suffix wider than half the room is not protected, as it would crowd out the name. Without
    // a dot the suffix is empty, and left(-1) below returns the whole name.
    if (metrics.horizontalAdvance(name) <= width || suffixWidth > width / 2)
        return metrics.elidedText(name, Qt::ElideMiddle, width);
    return metrics.elidedText(name.left(dot), Qt::ElideMiddle, width - suffixWidth) + suffix;
}

CElidedLabel::CElidedLabel(QWidget* parent, const QString& objectName, const QString& text) : QLabel(parent)
{
    setObjectName(objectName);
    setTextFormat(Qt::PlainText);
    setText(text);
}

QString CElidedLabel::shownText() const
{
    return shortenedName(text(), fontMetrics(), contentsRect().width());
}

QSize CElidedLabel::minimumSizeHint() const
{
    // With no minimum width a layout can squeeze the label, instead of being held open by a long
    // name.
    return {0, QLabel::minimumSizeHint().height()};
}

bool CElidedLabel::event(QEvent* event)
{
    // The full text pops up only when it is cut and no tool tip was set; all else keeps QLabel's
    // handling.
    if (event->type() != QEvent::ToolTip || !toolTip().isEmpty() || shownText() == text())
        return QLabel::event(event);
    QToolTip::showText(static_cast<QHelpEvent*>(event)->globalPos(), plainToolTip(text()), this);
    return true;
}

void CElidedLabel::paintEvent(QPaintEvent* event)
{
    // Skips QLabel's own painting, which would draw the whole text, but keeps the frame.
    QFrame::paintEvent(event);
    QPainter painter(this);
    const int flags = int(QStyle::visualAlignment(layoutDirection(), alignment())) | Qt::TextSingleLine;
    style()->drawItemText(&painter, contentsRect(), flags, palette(), isEnabled(), shownText(), foregroundRole());
}

QString plainToolTip(const QString& text)
{
    return Qt::mightBeRichText(text) ? Qt::convertFromPlainText(text) : text;
}
