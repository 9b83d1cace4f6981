/*
 * Checks how saveTargetOf joins a typed name, the chosen filter and the allowed formats into a
 * path and a bit depth. A writable suffix in the name wins over the filter; anything else gets the
 * filter's suffix appended.
 */
#include "ui/common/SaveFileDialog.h"

#include "support/Files.h"

#include <gtest/gtest.h>

TEST(SaveTarget, AlwaysHasAWritableSuffixAndIs16BitOnlyForTiff)
{
    const char* const jpeg = "JPEG File (*.jpg)";
    const char* const deepTiff = "Tiff File 16-bit (*.tif)";
    // A dot in a folder name is no suffix, and ".2024" is not a writable one. "a.png" stays 8-bit
    // despite the 16-bit filter, and ".hdr" counts as writable until the formats are limited to
    // EightBit.
    const struct
    {
        const char* name;
        const char* filter;
        ESaveFormats formats;
        const char* path;
        bool tiff16Bit;
    } cases[] = {
        {"/a.png/untitled", jpeg, ESaveFormats::All, "/a.png/untitled.jpg", false},
        {"trip.2024", deepTiff, ESaveFormats::All, "trip.2024.tif", true},
        {"a.TIFF", deepTiff, ESaveFormats::All, "a.TIFF", true},
        {"a.png", deepTiff, ESaveFormats::All, "a.png", false},
        {"a", "Tagged Image File Format (*.tif)", ESaveFormats::All, "a.tif", false},
        {"a.gif", jpeg, ESaveFormats::All, "a.gif.jpg", false},
        {"a.hdr", jpeg, ESaveFormats::All, "a.hdr", false},
        {"a.hdr", jpeg, ESaveFormats::EightBit, "a.hdr.jpg", false},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.name);
        const SSaveTarget target = saveTargetOf(row.name, row.filter, row.formats);
        EXPECT_EQ(target.path, row.path);
        EXPECT_EQ(target.tiff16Bit, row.tiff16Bit);
    }
}
