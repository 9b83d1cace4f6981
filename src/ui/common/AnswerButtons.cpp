/*
 * Builds the buttons that answer a dialog, each a picture with its translated word painted on top.
 * answerButton() picks the word and the look, and the button class chooses the text colour from
 * its state at each repaint.
 */
#include "ui/common/AnswerButtons.h"

#include "ui/common/PictureButton.h"
#include "ui/common/Theme.h"

#include <QCoreApplication>
#include <QPainter>

namespace {

/// The words are written on the pictures, so that they are in the user's language.
class CAnswerButton : public CPictureButton
{
public:
    CAnswerButton(QWidget* parent, const QString& objectName, const char* words, bool primary)
        : CPictureButton(parent, objectName, {},
                         SButtonPictures::of(primary ? "Other/YES" : "Other/no",
                                             primary ? QStringList{"_default", "_hover", "_pressed"}
                                                     : QStringList{"Normal", "Hover", "Press", "Press", "Disabled"})),
          m_primary(primary)
    {
        // `words` arrives untranslated. The context here must equal the one in the
        // QT_TRANSLATE_NOOP marks below, or the lookup finds no translation and the English word
        // stays.
        setText(QCoreApplication::translate("AnswerButtons", words));
        setFont(theme::font(theme::kFontSize, primary ? QFont::DemiBold : QFont::Medium));
    }

protected:
    void paintEvent(QPaintEvent* event) override
    {
        // The picture goes first, since the word drawn afterwards has to lie over it.
        CPictureButton::paintEvent(event);
        QPainter painter(this);
        painter.setPen(ink());
        painter.drawText(rect(), Qt::AlignCenter, text());
    }

private:
    QColor ink() const
    {
        // The order of the tests matters: a primary button keeps one colour in every state,
        // disabled wins over pressed, and pressed wins over hovered.
        if (m_primary)
            return theme::kOnAccent;
        if (!isEnabled())
            return theme::kDisabledText;
        return isDown() ? theme::kAccent : underMouse() ? theme::kBright : theme::kText;
    }

    bool m_primary;
};

} // namespace

QPushButton* answerButton(QWidget* parent, const QString& objectName, EAnswer answer)
{
    const auto button = [&](const char* words, bool primary = false) {
        return new CAnswerButton(parent, objectName, words, primary);
    };
    switch (answer) {
    case EAnswer::Ok:
        return button(QT_TRANSLATE_NOOP("AnswerButtons", "OK"), true);
    case EAnswer::Yes:
        return button(QT_TRANSLATE_NOOP("AnswerButtons", "Yes"), true);
    case EAnswer::No:
        return button(QT_TRANSLATE_NOOP("AnswerButtons", "No"));
    // Leaves the switch for the return below, so a value outside the enumerators also yields a
    // Cancel button and every path returns one.
    case EAnswer::Cancel:
        break;
    }
    return button(QT_TRANSLATE_NOOP("AnswerButtons", "Cancel"));
}
