/*
 * Checks the program as a new user meets it: English texts, only those commands enabled that make
 * sense without a picture, and preferences that take effect and reach the settings file only after
 * confirmation. The second test follows one value from the dialog through the window and the file
 * into a second window.
 */
#include "Journey.h"

#include "platform/Settings.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/dialogs/InfoDlg.h"
#include "ui/shell/dialogs/SettingsDlg.h"

#include <QAction>
#include <QComboBox>
#include <QLabel>
#include <QXmlStreamReader>

using enum ECommand;

namespace {

// Collects texts from all descendants, hidden ones included. An object without one of the
// properties adds just an empty string. Combo box entries are no properties and are read
// separately.
QString everyTextOf(const QWidget& window)
{
    QStringList texts;
    for (const QObject* object : window.findChildren<QObject*>()) {
        for (const char* property : {"text", "toolTip", "windowTitle", "placeholderText"})
            texts << object->property(property).toString();
        if (const auto* box = qobject_cast<const QComboBox*>(object)) {
            for (int index = 0; index < box->count(); ++index)
                texts << box->itemText(index);
        }
    }
    return texts.join('\n');
}

} // namespace

TEST_F(Journey, StartsInEnglishWithNothingToEdit)
{
    // The dot does not match a line break, so a failure prints the one offending line; without a
    // match the captured text is empty.
    EXPECT_EQ(QRegularExpression(R"(.*\p{Han}.*)").match(everyTextOf(*window)).captured(), QString());
    for (const ECommand command : {OpenFile, OpenDir, AddImages, Help, ShowThumbnails})
        EXPECT_TRUE(isEnabled(command)) << int(command);
    for (const ECommand command : {Export, Share, Undo, NextImage, ZoomIn, Compare, FullScreen, RotateClockwise})
        EXPECT_FALSE(isEnabled(command)) << int(command);

    dialogs.expectNote(kNoteNoImage);
    const QPoint overPanel = shell().tabs->mapTo(window.get(), shell().tabs->rect().center());
    // The click goes to whichever child lies topmost at the panel's centre, as a real one would.
    QTest::mouseClick(window->childAt(overPanel), Qt::LeftButton);
}

TEST_F(Journey, StoresPreferencesOnlyWhenTheyAreConfirmed)
{
    click(InfoMenu);
    test::click(*window->findChild<CInfoDlg*>(), "settingBtn");
    const auto& preferences = *window->findChild<CSettingsDlg*>();
    ASSERT_TRUE(preferences.isVisible());

    test::child<QComboBox>(preferences, "precisionComboBox").setCurrentIndex(platform::kPrecisionNormal);
    EXPECT_EQ(window->getCurrentPrecsize(), platform::kPrecisionHigh);
    dialogs.expectNote(kNotePrecisionChanged);
    test::click(preferences, "okButton");
    EXPECT_EQ(window->getCurrentPrecsize(), platform::kPrecisionNormal);

    EXPECT_TRUE(window->close());
    const QByteArray file = test::contentsOf(platform::settingsFilePath());
    // simplified() turns each run of white space into one space, so indentation and line breaks
    // between key and value do not matter.
    EXPECT_TRUE(file.simplified().contains("<key>solvanesession.precision</key> <integer>2</integer>"));
    QXmlStreamReader xml(file);
    // atEnd() also becomes true on an error, so the loop ends for malformed XML too and hasError()
    // tells the cases apart.
    while (!xml.atEnd())
        xml.readNext();
    EXPECT_FALSE(xml.hasError());

    const CMainWindow nextRun(spy.client.m_pBase);
    EXPECT_EQ(nextRun.getCurrentPrecsize(), platform::kPrecisionNormal);
}
