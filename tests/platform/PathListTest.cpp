/*
 * Checks that a list joined by semicolons is cut by looking at which files exist, so that names
 * with semicolons stay whole.
 */
#include "platform/PathList.h"

#include "support/Files.h"

#include <gtest/gtest.h>

using platform::splitPaths;

TEST(PathList, IsCutBetweenFilesAndNotWithinTheirNames)
{
    const test::CTemporaryFolder folder;
    // The second path is the beginning of the first, so the longer existing name must win.
    const QStringList set{folder.write("trip;1/a;b.jpg", "1"), folder.write("trip;1/a", "2"),
                          folder.write("trip;1/;c;;.jpg", "3")};
    EXPECT_EQ(splitPaths(set.join(';')), set);
    EXPECT_EQ(splitPaths(set[2]), QStringList{set[2]});

    EXPECT_EQ(splitPaths(set[0] + ";gone.jpg;"), QStringList({set[0], "gone.jpg", ""}));
    EXPECT_EQ(splitPaths(""), QStringList{""});
}
