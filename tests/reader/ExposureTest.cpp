/*
 * Holds usualExposure to the shutter times by which photographers name stops: 2^-stop seconds
 * become the usual fraction, and other times come back as they were.
 */
#include "reader/Exposure.h"

#include <gtest/gtest.h>

#include <cmath>

namespace reader {
namespace {

TEST(UsualExposure, IsTheNameOfItsStop)
{
    // A name of 0 marks a stop without a usual time.
    const std::pair<double, int> stops[]{{3, 8},          {3.5, 10},        {4.9, 0},         {6, 60},
                                         {189 / 32., 60}, {19 / 3., 80},    {6.5, 90},        {20 / 3., 100},
                                         {7, 125},        {306 / 32., 750}, {309 / 32., 800}, {415 / 32., 8000}};
    for (const auto& [stop, name] : stops) {
        const auto seconds = float(std::exp2(-stop));
        EXPECT_EQ(usualExposure(seconds), name > 0 ? 1.F / float(name) : seconds) << stop;
    }
    EXPECT_EQ(usualExposure(1 / 75.F), 1 / 75.F);
    EXPECT_EQ(usualExposure(0), 0);
}

} // namespace
} // namespace reader
