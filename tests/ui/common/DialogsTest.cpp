/*
 * Runs the common dialogs, labels and title bar for real: `answer` starts a modal dialog and
 * presses a button or key from inside its event loop, and the mouse helpers drag windows and hover
 * over controls. The tests about notes switch the translation for the whole program, so they put
 * English back at the end for those that follow. The last test checks the style sheet's pictures
 * in the resource bundle.
 */
#include "support/Files.h"
#include "support/ui/Input.h"
#include "ui/common/ApplyDlg.h"
#include "ui/common/ApplyForHDRDlg.h"
#include "ui/common/CustomButton.h"
#include "ui/common/CustomLabel.h"
#include "ui/common/ElidedLabel.h"
#include "ui/common/InformationDlg.h"
#include "ui/common/IsSave.h"
#include "ui/common/Resources.h"
#include "ui/common/TitleBar.h"

#include <QRegularExpression>
#include <QTimer>
#include <gtest/gtest.h>

namespace {

QString visibleButtons(const QWidget& dialog)
{
    QStringList names;
    for (const auto* button : dialog.findChildren<QPushButton*>()) {
        // Asks whether the button would show once the dialog does, so it also works on a dialog
        // that is still hidden.
        if (button->isVisibleTo(&dialog))
            names << button->objectName();
    }
    return names.join(' ');
}

/// Runs a dialog and answers it with a button or, for a null name, with `key`.
int answer(QDialog& dialog, const char* button, Qt::Key key = Qt::Key_Escape)
{
    // exec() blocks, so the answer has to be queued first; it runs when the dialog's own loop
    // starts. The captured references stay valid because this function waits for that loop to end.
    QTimer::singleShot(0, &dialog, [&] { button ? test::click(dialog, button) : QTest::keyClick(&dialog, key); });
    return dialog.exec();
}

} // namespace

TEST(MessageBox, OffersTheAnswersOfItsNote)
{
    CInformationDlg box(nullptr);
    // One box serves all the notes in turn, so buttons left over from the note before would show
    // up here.
    for (int note = 0; note <= kNoteShuttingDown; ++note) {
        SCOPED_TRACE(note);
        box.setNoteImage(note);
        const bool asks = QList{3, 7, 9, 10, 14}.contains(note);
        EXPECT_EQ(visibleButtons(box), asks ? "yes_btn no_btn" : "ok_btn");
        EXPECT_EQ(answer(box, nullptr, Qt::Key_Return), 1);
    }
    box.setNoteImage(kNoteUpdate);
    EXPECT_EQ(answer(box, "yes_btn"), 1);
    EXPECT_EQ(answer(box, "no_btn"), 0);
    // No note at all: no buttons, but Escape still closes the box.
    box.setNoteImage(-1);
    EXPECT_EQ(visibleButtons(box), "");
    EXPECT_EQ(answer(box, nullptr), 0);
}

TEST(Notes, FitBesideTheirSignsInBothLanguages)
{
    for (const QLocale::Language language : {QLocale::English, QLocale::Chinese}) {
        resources::installTranslation(language);
        CNoteLabel label(nullptr, "note");
        // Ends at the first number without a note, so new notes are covered as long as the numbers
        // have no gap.
        for (int note = 0; findNote(note); ++note) {
            label.say(ENote(note));
            EXPECT_LE(label.heightForWidth(label.width()), label.height()) << qPrintable(label.text());
        }
    }
    resources::installTranslation(QLocale::English);
}

TEST(Notes, EndTheirChineseLinesAtPhrases)
{
    const auto painted = [](const QString& words) {
        CNoteLabel label(nullptr, "note", {325, 68});
        label.say("question", words);
        return label.grab().toImage();
    };
    // Equal images show that the label breaks the line after the comma by itself, just where the
    // second text forces it.
    EXPECT_EQ(painted("离开前应用结果吗？应用后将变为普通图片，设置无法再修改。"),
              painted("离开前应用结果吗？应用后将变为普通图片，\n设置无法再修改。"));

    resources::installTranslation(QLocale::Chinese);
    CNoteLabel label(nullptr, "note");
    for (int note = 0; findNote(note); ++note) {
        label.say(ENote(note));
        const QRect room = label.contentsRect();
        const QString phrases = keptInPhrases(label.text());
        // Wrapping can't split a phrase, so one that is too long makes the bounding box wider than
        // the room.
        EXPECT_LE(label.fontMetrics().boundingRect(room, Qt::TextWordWrap, phrases).width(), room.width())
            << qPrintable(label.text()) << " has a phrase that is too long for a line";
    }
    resources::installTranslation(QLocale::English);
}

TEST(ElidedLabel, KeepsTheStartAndTheSuffixWhateverTheRoom)
{
    const QString name = QString(251, u'长') + ".jpg";
    CElidedLabel label(nullptr, "name", name);
    for (const int pixelSize : {11, 20}) {
        QFont font;
        font.setPixelSize(pixelSize);
        label.setFont(font);
        for (const int width : {120, 400}) {
            label.resize(width, 20);
            const QString shown = label.shownText();
            EXPECT_TRUE(shown.startsWith(u'长') && shown.endsWith(".jpg")) << qPrintable(shown);
            EXPECT_LE(label.fontMetrics().horizontalAdvance(shown), width);
            // The shortened name must also use its room: less than two characters' width may stay
            // empty, for example under 22 pixels at size 11.
            EXPECT_GT(label.fontMetrics().horizontalAdvance(shown), width - 2 * pixelSize);
        }
    }
    EXPECT_EQ(label.text(), name);
    label.setText("short.jpg");
    EXPECT_EQ(label.shownText(), "short.jpg");
}

TEST(ApplyQuestion, StaysOnThePageUnlessToldYesOrNo)
{
    // The dialog type can't be deduced from the arguments, hence the explicit operator() calls
    // below. No and cancel both end with exit code 0; m_iResult tells them apart as 2 and 3.
    // Escape counts as cancel.
    const auto check = []<class Dialog>(const char* cancel) {
        const std::tuple<const char*, int, int> cases[]{
            {"btn_Yes", 1, 1}, {"btn_No", 0, 2}, {cancel, 0, 3}, {nullptr, 0, 3}};
        for (const auto& [button, exitCode, result] : cases) {
            Dialog dialog(nullptr);
            EXPECT_EQ(answer(dialog, button), exitCode);
            EXPECT_EQ(dialog.m_iResult, result);
        }
    };
    check.operator()<CApplyDlg>("btn_Close");
    check.operator()<CApplyForHDRDlg>("btn_Cancel");
}

TEST(FramelessDialog, MovesOnlyByAPlainDragOfItsBackground)
{
    CApplyDlg dialog(nullptr);
    dialog.move(100, 100);
    dialog.show();
    test::drag(dialog, {10, 10}, {40, 30});
    EXPECT_EQ(dialog.pos(), QPoint(130, 120));

    // Neither a drag that starts on a button nor one begun with Shift held may move the dialog
    // from where the first drag left it.
    test::drag(test::child(dialog, "btn_No"), {5, 5}, {5, 60});
    QTest::mousePress(&dialog, Qt::LeftButton, Qt::ShiftModifier, {10, 10});
    test::dragTo(dialog, {50, 50});
    QTest::mouseRelease(&dialog, Qt::LeftButton);
    EXPECT_EQ(dialog.pos(), QPoint(130, 120));
}

TEST(TitleBar, MovesAndClosesItsWindow)
{
    QWidget window(nullptr, Qt::FramelessWindowHint);
    CTitleBar bar(&window, "Title");
    bar.setGeometry(5, 5, 200, 30);
    window.move(100, 100);
    window.show();
    // The window moves by the pointer's way, (20, 30), and the bar's own offset of (5, 5) must not
    // be added.
    test::drag(bar, {50, 10}, {70, 40});
    EXPECT_EQ(window.pos(), QPoint(120, 130));
    // Sent to the bar itself near its right end, and with the middle button, which closes the
    // window too.
    QTest::mouseClick(&bar, Qt::MiddleButton, {}, {172, 2});
    EXPECT_FALSE(window.isVisible());
}

TEST(HoverControls, SwapTheirOwnAndTheirCompanionsSheets)
{
    QWidget companion;
    CCustomButton button(nullptr);
    button.setWidget(&companion);
    button.setEnterImagePath("color: red");
    button.setBtnEnterImagePath("color: blue");
    // With false, the hover sheets outlast the pointer; with true, leaving clears both of them.
    button.setIsLeave(false);
    test::enterWithPointer(button);
    test::leaveWithPointer(button);
    EXPECT_EQ(companion.styleSheet() + ' ' + button.styleSheet(), "color: red color: blue");
    button.setIsLeave(true);
    test::leaveWithPointer(button);
    // Both sheets are empty by now, so text in either would mean that the disabled button had
    // reacted to the pointer.
    button.setEnabled(false);
    test::enterWithPointer(button);
    EXPECT_EQ(companion.styleSheet() + button.styleSheet(), "");

    CCustomLabel label(nullptr);
    label.setCancelWidget(&companion);
    label.setEnterCancelImagePath("color: red");
    label.setLblEnterImagePath("color: blue");
    label.setSuccessLblEnterImagePath("color: green");
    // Success picks the green sheet over the blue one for the label; the companion's sheet is
    // unaffected.
    label.setIsSuccess(true);
    test::enterWithPointer(label);
    EXPECT_EQ(companion.styleSheet() + ' ' + label.styleSheet(), "color: red color: green");
}

TEST(Resources, EveryPictureOfTheStyleSheetsExistsAtBothDensities)
{
    ASSERT_TRUE(resources::registerBundle());
    const QString sheet = test::contentsOf(":/res/kestrine/StyleSheets/blacktheme.qss");
    // The sheet names the plain pictures and the loop adds "@2x" itself, so a name that already
    // had it would be looked up wrongly.
    EXPECT_FALSE(sheet.contains('@'));
    int count = 0;
    for (const auto& match : QRegularExpression(R"(url\("?(.*?)\.png"?\))").globalMatch(sheet)) {
        const QPixmap single(match.captured(1) + ".png");
        const QPixmap twin(match.captured(1) + "@2x.png");
        // Qt gives a picture named "@2x" a pixel ratio of 2, so a twin of 40 pixels measures 20
        // and must equal its single.
        EXPECT_TRUE(!single.isNull() && twin.deviceIndependentSize() == single.size()) << qPrintable(match.captured(1));
        ++count;
    }
    // Without this, a sheet in which the pattern finds nothing would pass.
    EXPECT_GT(count, 0);
}
