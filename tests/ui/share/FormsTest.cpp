/*
 * Tests three small parts of the sharing interface: the text field with a length limit, the share
 * menu, and the feedback dialog. The dialog is driven through its real widgets, found by object
 * name, while a fake web API answers its requests and keeps them for inspection. A test sets the
 * answer first, then sends the form, and reads the outcome from the label and from the buttons
 * that are left to use.
 */
#include "support/Wait.h"
#include "support/net/FakeWebApi.h"
#include "support/ui/Input.h"
#include "ui/share/LimitedTextEdit.h"
#include "ui/share/ShareMenu.h"
#include "ui/share/SuggestionDlg.h"

#include <QLabel>
#include <QLineEdit>
#include <gtest/gtest.h>

using test::child;

TEST(LimitedText, CutsTheNewestInputByWholeCharacters)
{
    struct SCase
    {
        QString before;
        int cursor;
        QString input;
        QString after;
        int cursorAfter;
    };
    // The limit is 8 UTF-16 units. With 6 there and the cursor at 1, only "ab" of "abcde" fits and
    // the old text stays whole. The emoji needs two units, so with one left it is dropped instead
    // of being split. Tags count as plain characters.
    const SCase cases[]{
        {"12345678", 8, "x", "12345678", 8},   {"12345678", 3, "x", "12345678", 3},
        {"123456", 1, "abcde", "1ab23456", 3}, {"1234567", 7, "😀", "1234567", 7},
        {"", 0, "<b>a</b>cut", "<b>a</b>", 8},
    };
    for (const SCase& row : cases) {
        CLimitedTextEdit field(nullptr, "field", 8, CLimitedTextEdit::ELines::One);
        field.setPlainText(row.before);
        QTextCursor cursor = field.textCursor();
        cursor.setPosition(row.cursor);
        field.setTextCursor(cursor);
        field.insertPlainText(row.input);
        EXPECT_EQ(field.toPlainText(), row.after);
        EXPECT_EQ(field.textCursor().position(), row.cursorAfter);
    }
}

TEST(ShareMenu, HidesWhenItLosesTheFocus)
{
    CShareMenu menu(nullptr);
    menu.show();
    // The window system gives the focus some time after show, and without it there would be
    // nothing to lose.
    ASSERT_TRUE(test::waitUntil([&] { return menu.hasFocus(); }));
    menu.clearFocus();
    EXPECT_TRUE(menu.isHidden());
}

class Feedback : public testing::Test
{
protected:
    Feedback() : dialog(nullptr) { dialog.show(); }

    void fillIn()
    {
        child<QTextEdit>(dialog, "suggestionTextEdit").insertPlainText("更快");
        QTest::keyClicks(&child(dialog, "mailTextEdit"), "me@example.org");
    }

    /// Clicks the button and gives the outcome.
    QString send(const char* button)
    {
        test::click(dialog, button);
        // The clicked button is enabled again once the request is over, even if another one has
        // taken its place on the screen.
        EXPECT_TRUE(test::waitUntil([&] { return child(dialog, button).isEnabled(); }));
        return child<QLabel>(dialog, "infoLabel").text();
    }

    QString usableButtons() const
    {
        QStringList names;
        for (const QAbstractButton* button : dialog.findChildren<QAbstractButton*>()) {
            if (button->isVisible() && button->isEnabled())
                names << button->objectName();
        }
        return names.join(' ');
    }

    // Declared before the dialog, so that the server is there first and outlives it.
    test::CFakeWebApi api;
    CSuggestionDlg dialog;
};

TEST_F(Feedback, NeedsBothFields)
{
    QTest::keyClicks(&child(dialog, "suggestionTextEdit"), "Faster");
    EXPECT_EQ(send("sendBtn"), "");
    EXPECT_TRUE(child(dialog, "tipLabel").isVisible());
    EXPECT_TRUE(api.requests("").empty());
}

TEST_F(Feedback, FailsRetriesAndSucceeds)
{
    fillIn();
    EXPECT_TRUE(dialog.isBeingWritten());
    const char* button = "sendBtn";
    // None of these counts as success: a page that is not JSON, the number 1 where this form wants
    // a string, a refusal, and an object without a result.
    for (const char* refusal : {"<h1>Oops</h1>", R"({"result":1})", R"({"result":"0"})", "{}"}) {
        api.answer("suggest", refusal);
        // The first round clicks sendBtn, and from then on retryBtn, because a failure swaps the
        // two.
        EXPECT_EQ(send(std::exchange(button, "retryBtn")), "send fail, retry Please") << refusal;
        EXPECT_EQ(usableButtons(), "retryBtn closeBtn");
    }
    api.answerAsUsual();
    EXPECT_EQ(send("retryBtn"), "send success");
    EXPECT_EQ(usableButtons(), "okBtn");
    EXPECT_FALSE(dialog.isBeingWritten());
    // The last request still holds the whole form after four failures, with the Chinese text
    // intact.
    EXPECT_EQ(test::formOf(api.requests("/index.php/contactus/suggest").back()),
              (test::Form{{"content", "更快"}, {"email", "me@example.org"}, {"platform", "Mac_v.1.0"}}));

    // Starting over after a success empties the fields and brings back the send button.
    dialog.initInterface();
    EXPECT_EQ(usableButtons(), "sendBtn closeBtn");
    EXPECT_EQ(child<QLineEdit>(dialog, "mailTextEdit").text(), "");
    fillIn();
    api.answer("suggest", "");
    send("sendBtn");
    EXPECT_EQ(usableButtons(), "retryBtn closeBtn");
}
