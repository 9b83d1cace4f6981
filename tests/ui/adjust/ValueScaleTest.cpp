/*
 * Checks the conversions between a slider's whole numbers and what the user reads or types, then
 * those between the colour balance pair, the channel offsets and a picked colour. Both scale tests
 * are tables of one control and one value per row, and the trace names the row that fails.
 */
#include "support/Files.h"
#include "ui/adjust/ColorBalance.h"
#include "ui/adjust/Controls.h"

#include <QRegularExpressionValidator>
#include <gtest/gtest.h>

using enum EControl;

// Exposure has 25 slider steps to the unit: 37 is 1.48 in full, rounded to 1.5 in tenths, but cut
// to +1.4 on the label. A value that comes out as zero loses its sign, as -1 does.
TEST(ValueScale, ShowsSliderValuesOnTheUsersScale)
{
    const struct
    {
        EControl control;
        int value;
        const char *edit, *inTenths, *label;
    } cases[]{
        {Brightness, 37, "37", "37", "+37"},   {Brightness, -37, "-37", "-37", "-37"},
        {Exposure, 37, "1.48", "1.5", "+1.4"}, {Exposure, -37, "-1.48", "-1.5", "-1.4"},
        {Exposure, -25, "-1", "-1", "-1.0"},   {Exposure, -1, "-0.04", "0", "0.0"},
        {White, 63, "49", "49", "+49"},        {Tint, 555, "0", "0", "0"},
        {Tint, 544, "-1", "-1", "-1"},         {Radius, 200, "2", "2", "2.0"},
        {LensMidpoint, 0, "50", "50", "+50"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << controlSpec(each.control).name << ' ' << each.value);
        const SValueScale& scale = controlSpec(each.control).scale;
        EXPECT_EQ(scale.editText(each.value), each.edit);
        EXPECT_EQ(scale.editText(each.value, true), each.inTenths);
        EXPECT_EQ(scale.labelText(each.value), each.label);
    }
}

// Cutting means that a typed number need not come back. White 50 is stored as 63 and shown as 49;
// Tint 1 is stored as 555 and shown as 0. Exposure 1.3 makes 32.5 and becomes 32, and -0.7 makes
// -17.5 and becomes -17.
TEST(ValueScale, TakesOnlyNumbersOnTheScaleAndCutsTowardsZero)
{
    constexpr std::optional<int> kRefused;
    const struct
    {
        EControl control;
        const char* typed;
        std::optional<int> value;
    } cases[]{
        {Brightness, "-100", -100},  {Brightness, "-0", 0},       {Brightness, "101", kRefused},
        {Brightness, "-", kRefused}, {Exposure, "1.3", 32},       {Exposure, "-0.7", -17},
        {Exposure, "-4", -100},      {Exposure, "4.0", kRefused}, {White, "50", 63},
        {White, "-1", kRefused},     {Temperature, "10", 4950},   {Tint, "1", 555},
        {Tint, "-1", 544},           {Radius, "0.7", 70},         {Radius, "10", 1000},
        {Radius, "11", kRefused},    {LensMidpoint, "10", -120},  {Exposure, "-.5", -12},
        {Radius, ".5", 50},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << controlSpec(each.control).name << ' ' << each.typed);
        const SValueScale& scale = controlSpec(each.control).scale;
        QString text = each.typed;
        int cursor = 0;
        const QRegularExpressionValidator validator{QRegularExpression(scale.inputPattern())};
        // A lone "-" is merely an unfinished entry to the validator, so it counts as refused.
        // typedValue is asked about text that the pattern has accepted and nothing else.
        const bool acceptable = validator.validate(text, cursor) == QValidator::Acceptable;
        EXPECT_EQ(acceptable ? scale.typedValue(text) : kRefused, each.value);
    }
}

// The pair holds temperature and tint, with {4500, 550} as the neutral middle. One step of
// temperature already moves two channels by 1, and at temperature 0 the third offset reaches 156,
// so offsets may pass 100. A reddish pick gives a temperature below the middle and a tint above
// it, to counter the cast; pure red goes as far as {0, 1100}.
TEST(ColorBalance, ConvertsBetweenThePairTheChannelsAndAPickedColour)
{
    EXPECT_EQ(channelOffsetsOf({4500, 550}), (ChannelOffsets{0, 0, 0}));
    EXPECT_EQ(channelOffsetsOf({4501, 550}), (ChannelOffsets{1, 1, 0}));
    EXPECT_EQ(channelOffsetsOf({0, 550}), (ChannelOffsets{-100, 57, 156}));
    EXPECT_EQ(balanceOf({10, 0, 0}), (SColorBalance{4678, 515}));
    EXPECT_EQ(balanceOf({100, -100, -100}), (SColorBalance{9000, 0}));
    EXPECT_EQ(balanceOfNeutral(qRgb(0, 0, 0)), (SColorBalance{4500, 549}));
    EXPECT_EQ(balanceOfNeutral(qRgb(200, 180, 160)), (SColorBalance{3482, 568}));
    EXPECT_EQ(balanceOfNeutral(qRgb(255, 0, 0)), (SColorBalance{0, 1100}));
}
