/*
 * Checks that settings survive the way through their property list file, and what happens when
 * that file is damaged, the disk is full or a stored path no longer exists. Settings objects live
 * in short scopes or single statements, so that their changes are written before the file is
 * examined.
 */
#include "platform/Settings.h"

#include "platform/PropertyList.h"
#include "support/Files.h"
#include "support/FullDisk.h"

#include <QBuffer>
#include <QDir>
#include <QRect>
#include <gtest/gtest.h>

using namespace platform;

TEST(Settings, KeepsEveryKindOfValueThroughTheFile)
{
    // These are values that a text format easily loses: outer spaces and markup, strings that
    // begin with "@" and could pass for an encoded value, an empty list, and bytes with a zero,
    // which need the explicit length of 3.
    const QVariantMap values{
        {"flag", true},
        {"off", false},
        {"number", -7},
        {"text", QString::fromUtf8(" <a> & 照片 ")},
        {"marked", "@Rect(1 2 3 4)"},
        {"paths", QStringList{"/x/1.jpg", "@2.jpg"}},
        {"none", QStringList()},
        {"bytes", QByteArray("\0\xff<", 3)},
        {"rect", QRect(-10, 20, 800, 600)},
    };
    {
        CSettings settings;
        for (auto entry = values.begin(); entry != values.end(); ++entry)
            settings.setValue(entry.key(), entry.value());
    }
    const QByteArray written = test::contentsOf(settingsFilePath());
    // simplified() turns the line break and indentation between the tags into one space.
    EXPECT_TRUE(written.simplified().contains("<key>solvanesession.number</key> <integer>-7</integer>"));

    // A copy, because settings objects of one path share what they have in memory.
    const test::CTemporaryFolder folder;
    const CSettings copy(folder.write("copy.plist", written));
    for (auto entry = values.begin(); entry != values.end(); ++entry)
        EXPECT_EQ(copy.value(entry.key()), entry.value()) << qPrintable(entry.key());
}

TEST(Settings, TreatsADamagedFileAsEmptyAndReplacesIt)
{
    const test::CTemporaryFolder folder;
    int number = 0;
    for (const char* damaged : {"not xml", "<plist><array/></plist>", "<plist><dict><key>solvanesession.quality</key>",
                                "<plist><dict><key>solvanesession.quality</key><integer>2</integer><key>cut"}) {
        SCOPED_TRACE(damaged);
        // Each round needs its own path, or it would see what the previous one left in memory.
        const QString path = folder.write(QString("%1.plist").arg(++number), damaged);
        // The last sample holds a complete quality of 2 before the cut. Even that must be dropped,
        // so a file counts as a whole or not at all.
        EXPECT_FALSE(CSettings(path).contains(setting::kQuality));
        CSettings(path).setValue(setting::kIntent, 3);
        EXPECT_TRUE(test::contentsOf(path).contains("solvanesession.intent"));
    }
}

TEST(Settings, LeavesTheOldFileWhenTheDiskFills)
{
    CSettings().setValue(setting::kQuality, 2);
    const QByteArray before = test::contentsOf(settingsFilePath());
    {
        const test::CFullDisk disk(100);
        // The temporary object ends with this statement, while the limit still holds, so its write
        // fails.
        CSettings().setValue(setting::kIntent, 3);
    }
    EXPECT_EQ(test::contentsOf(settingsFilePath()), before);
}

TEST(Settings, StartsFileDialogsInAFolderThatExists)
{
    const test::CTemporaryFolder folder;
    const auto startFor = [](const QString& stored) {
        CSettings settings;
        settings.setValue(setting::kLastOpenPath, stored);
        return settings.folder(setting::kLastOpenPath);
    };
    EXPECT_EQ(startFor(folder.path()), folder.path());
    EXPECT_EQ(startFor(folder.path("deleted.jpg")), folder.path());
    EXPECT_EQ(startFor("/unplugged/card/a.jpg"), QDir::homePath());
    // Made only now, because the case above expects the home folder itself.
    QDir::home().mkdir("Documents");
    EXPECT_EQ(startFor({}), QDir::homePath() + "/Documents");
}

TEST(Settings, SurvivesAFileNameThatXmlCannotHold)
{
    QBuffer file;
    file.open(QIODevice::ReadWrite);
    // XML 1.0 has no way to write the bell character, not even as a reference. The map is ordered
    // by key, so the bad path comes before the quality that must survive it.
    ASSERT_TRUE(writePropertyList(file, {{"a/path", "bell\a.jpg"}, {"a/quality", 2}}));
    file.seek(0);
    QVariantMap values;
    ASSERT_TRUE(readPropertyList(file, values));
    EXPECT_EQ(values.value("a/quality"), 2);
}
