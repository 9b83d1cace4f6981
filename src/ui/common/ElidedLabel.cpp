#include "ui/common/ElidedLabel.h"

#include <QHelpEvent>
#include <QPainter>
#include <QStyle>
#include <QTextDocument>
#include <QToolTip>

CElidedLabel::CElidedLabel(QWidget* parent, const QString& objectName, const QString& text) : QLabel(parent)
{
    setObjectName(objectName);
    setTextFormat(Qt::PlainText);
    setText(text);
}

QString CElidedLabel::shownText() const
{
    const QFontMetrics metrics = fontMetrics();
    const int room = contentsRect().width();
    const qsizetype dot = text().lastIndexOf(u'.');
    const QString suffix = dot < 0 ? QString() : text().mid(dot);
    const int suffixWidth = metrics.horizontalAdvance(suffix);
    if (metrics.horizontalAdvance(text()) <= room || suffixWidth > room / 2)
        return metrics.elidedText(text(), Qt::ElideMiddle, room);
    return metrics.elidedText(text().left(dot), Qt::ElideMiddle, room - suffixWidth) + suffix;
}

QSize CElidedLabel::minimumSizeHint() const
{
    return {0, QLabel::minimumSizeHint().height()};
}

bool CElidedLabel::event(QEvent* event)
{
    if (event->type() != QEvent::ToolTip || !toolTip().isEmpty() || shownText() == text())
        return QLabel::event(event);
    QToolTip::showText(static_cast<QHelpEvent*>(event)->globalPos(), plainToolTip(text()), this);
    return true;
}

void CElidedLabel::paintEvent(QPaintEvent* event)
{
    QFrame::paintEvent(event);
    QPainter painter(this);
    const int flags = int(QStyle::visualAlignment(layoutDirection(), alignment())) | Qt::TextSingleLine;
    style()->drawItemText(&painter, contentsRect(), flags, palette(), isEnabled(), shownText(), foregroundRole());
}

QString plainToolTip(const QString& text)
{
    return Qt::mightBeRichText(text) ? Qt::convertFromPlainText(text) : text;
}
