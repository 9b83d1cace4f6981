/*
 * Runs each registered target on its own seeds, whole, without the last byte and cut in half, so
 * that parsers also meet input that stops early.
 */
#include "Target.h"

#include <gtest/gtest.h>

TEST(FuzzTargets, SurviveTheirSeedsWholeAndCutShort)
{
    fuzz::enterSandbox();
    for (const auto& [name, target] : fuzz::targets()) {
        SCOPED_TRACE(name);
        const QByteArrayList seeds = target.seeds();
        EXPECT_FALSE(seeds.isEmpty());
        for (const QByteArray& seed : seeds) {
            for (const qsizetype size : {seed.size(), seed.size() - 1, seed.size() / 2})
                target.run(seed.left(size));
        }
    }
}
