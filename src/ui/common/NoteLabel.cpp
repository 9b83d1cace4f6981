/*
 * Keeps 40 pixels free at the left of a phrase label and paints a sign there, centred in height.
 * The words are drawn by the base class.
 */
#include "ui/common/NoteLabel.h"

#include "ui/common/Resources.h"
#include "ui/common/Theme.h"

#include <QPainter>

CNoteLabel::CNoteLabel(QWidget* parent, const QString& objectName, QSize size) : CPhraseLabel(parent)
{
    setObjectName(objectName);
    setFixedSize(size);
    setContentsMargins(40, 0, 0, 0);
}

void CNoteLabel::say(const QString& sign, const QString& words)
{
    m_sign = resources::pixmap("Other/sign_" + sign + ".png");
    setFont(theme::font(13));
    setText(words);
    // Measured with the words already set: if they wrap to more than the fixed height, the smaller
    // font is taken.
    if (heightForWidth(width()) > height())
        setFont(theme::font(12));
}

void CNoteLabel::say(ENote note)
{
    // `note` must be below `kNoteCount`, since null is not checked. The size comes first because
    // the other `say` fits the font to it.
    const SNote& shown = *findNote(note);
    setFixedSize(noteRoom(shown.answers));
    say(shown.sign, shown.words());
}

void CNoteLabel::paintEvent(QPaintEvent* event)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    const QSize size = m_sign.deviceIndependentSize().toSize();
    painter.drawPixmap(QRect({0, (height() - size.height()) / 2}, size), m_sign);
    CPhraseLabel::paintEvent(event);
}
