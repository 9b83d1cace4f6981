#include "ui/common/AnswerButtons.h"

#include "ui/common/PictureButton.h"

#include <QCoreApplication>

QPushButton* answerButton(QWidget* parent, const QString& objectName, EAnswer answer)
{
    const auto button = [&](const char* words, const char* stem, const QStringList& suffixes) {
        return new CPictureButton(parent, objectName, QCoreApplication::translate("AnswerButtons", words),
                                  SButtonPictures::of(stem, suffixes));
    };
    switch (answer) {
    case EAnswer::Ok:
        return button(QT_TRANSLATE_NOOP("AnswerButtons", "OK"), "Other/ok", {"", "_hover", "_press"});
    case EAnswer::Yes:
        return button(QT_TRANSLATE_NOOP("AnswerButtons", "Yes"), "Other/YES", {"_default", "_hover", "_pressed"});
    case EAnswer::No:
        return button(QT_TRANSLATE_NOOP("AnswerButtons", "No"), "Other/no",
                      {"Normal", "Hover", "Press", "Press", "Disabled"});
    case EAnswer::Cancel:
        break;
    }
    return button(QT_TRANSLATE_NOOP("AnswerButtons", "Cancel"), "Other/cancel",
                  {"", "_hover", "_press", "_press", "Disabled"});
}
