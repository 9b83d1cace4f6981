/*
 * Checks that inAnyCase rewrites the patterns of a name filter and keeps its description, using
 * fnmatch, which minds letter case when given no flags.
 */
#include "ui/common/FileDialog.h"

#include <gtest/gtest.h>

#include <fnmatch.h>

TEST(NameFilters, HoldInAnyLetterCaseForADialogThatMindsIt)
{
    const QString filter = inAnyCase("Olympus RAWs (*.orf *.rw2)");
    EXPECT_TRUE(filter.startsWith("Olympus RAWs (*."));
    // Takes what stands between the brackets and splits it at the space into its two patterns.
    const QStringList patterns = filter.sliced(filter.indexOf('(') + 1).chopped(1).split(' ');
    ASSERT_EQ(patterns.size(), 2);
    const auto finds = [](const QString& pattern, const char* name) {
        return ::fnmatch(qPrintable(pattern), name, 0) == 0;
    };
    for (const char* name : {"P1010001.ORF", "p1.orf", "p1.Orf"})
        EXPECT_TRUE(finds(patterns[0], name)) << name;
    EXPECT_TRUE(finds(patterns[1], "P1.RW2"));
    EXPECT_FALSE(finds(patterns[0], "p1.jpg"));
}
