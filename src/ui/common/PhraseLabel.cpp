/*
 * Measures and paints a label's text with word joiners put in, while `text()` itself stays as it
 * was set. `heightForWidth` and `paintEvent` have to use the same joined words and the same wrap
 * flag, or the height would not fit the lines.
 */
#include "ui/common/PhraseLabel.h"

#include <QPainter>
#include <QRegularExpression>
#include <QStyle>

QString keptInPhrases(const QString& words)
{
    // Matches the empty place between two Han characters, so nothing is replaced: four in a row
    // get three joiners.
    static const QRegularExpression kBetweenIdeographs(R"((?<=\p{Han})(?=\p{Han}))");
    constexpr QChar kWordJoiner(0x2060);
    return QString(words).replace(kBetweenIdeographs, kWordJoiner);
}

CPhraseLabel::CPhraseLabel(QWidget* parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
    setWordWrap(true);
}

int CPhraseLabel::heightForWidth(int width) const
{
    const QMargins margins = contentsMargins();
    const QRect room(0, 0, width - margins.left() - margins.right(), QWIDGETSIZE_MAX);
    return fontMetrics().boundingRect(room, Qt::TextWordWrap, keptInPhrases(text())).height() + margins.top() +
           margins.bottom();
}

void CPhraseLabel::paintEvent(QPaintEvent* event)
{
    // Only the frame is drawn by the base; `QLabel::paintEvent` would paint the words without
    // joiners as well.
    QFrame::paintEvent(event);
    QPainter painter(this);
    const int flags = int(QStyle::visualAlignment(layoutDirection(), alignment())) | Qt::TextWordWrap;
    style()->drawItemText(&painter, contentsRect(), flags, palette(), isEnabled(), keptInPhrases(text()),
                          foregroundRole());
}
