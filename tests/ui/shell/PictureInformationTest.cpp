/*
 * Checks how the two displays of picture information, the pop-up and the page, word what they are
 * given. Both take the EXIF values as a list of strings in a fixed order, along with the path, the
 * dimensions and a command. The tests then read the labels by object name, joined with bars into
 * one string.
 */
#include "client/ClientTypes.h"
#include "support/Files.h"
#include "support/ui/Input.h"
#include "ui/shell/dialogs/FileInfoPage.h"
#include "ui/shell/dialogs/ImageInfo.h"

#include <QLabel>
#include <QTextDocumentFragment>
#include <gtest/gtest.h>

namespace {

// The position decides the meaning. Maker and model share one entry, split at the comma.
const QStringList kExif{"100", "1/60 sec", "F2.8", "35.0 mm", "Maker,Model 5 Mark II", "2012:05:01 10:20:30", "Me"};

QString textsOf(const QWidget& display, const QString& labels)
{
    QStringList texts;
    for (const QString& name : labels.split(' '))
        texts << test::child<QLabel>(display, name).text();
    return texts.join('|');
}

} // namespace

TEST(PictureInformation, WordsTheValuesForEachDisplay)
{
    const QString labels =
        "sFileNameInfo sWhere sIsospeed sShutter sAperture sLensLength sCameraFactory sCamera sDimensions";
    CImageInfo popUp(nullptr);
    popUp.setExifValue(kExif, "/my/pictures/fourteen-chars.old.jpg", "3000*2000", -1);
    EXPECT_EQ(textsOf(popUp, labels),
              "fourteen-chars.old.jpg|/my/pictures|ISO100|1/60 sec|f/2.8|35.0 mm|Maker|Model 5 Mark II|3000*2000");
    // The label rewords the aperture as f/2.8, while its tool tip keeps the value as it came.
    EXPECT_EQ(test::child(popUp, "sAperture").toolTip(), "F2.8");

    CFileInfoPage page(nullptr);
    page.setExifValue(kExif, "/my/pictures/fourteen-chars.old.jpg", "3000*2000", -1);
    EXPECT_EQ(textsOf(page, "sFileNameInfo sWhere sCamera sCreated"),
              "fourteen-chars.old.jpg|/my/pictures|Model 5 Mark II|2012/05/01 10:20:30");

    popUp.setExifValue({}, {}, {}, -1);
    // Eleven labels give ten bars, so once "N/A" is removed no other text may remain.
    EXPECT_EQ(textsOf(popUp, labels + " sSize sFileType").remove("N/A"), "||||||||||");
}

TEST(PictureInformation, TellsTypeAndSizeFromTheFile)
{
    const test::CTemporaryFolder folder;
    CImageInfo popUp(nullptr);
    // A size is shown in units of 1048576 bytes with two decimals at most: 10485 bytes fall just
    // short of 0.01 and give N/A, 10486 reach it, and 2621440 are exactly 2.5. The files hold only
    // zeros, so the type comes from the ending, in which case does not matter and an unknown one
    // means RAW.
    const std::tuple<const char*, int, const char*> cases[]{{"a.Jpeg", 10485, "LDR|N/A"},
                                                            {"a.exr", 10486, "HDR|0.01M"},
                                                            {"a.xyz", 2621440, "RAW|2.5M"},
                                                            {"a", 0, "N/A|N/A"}};
    for (const auto& [name, bytes, expected] : cases) {
        popUp.setExifValue({}, folder.write(name, QByteArray(bytes, 0)), {}, -1);
        EXPECT_EQ(textsOf(popUp, "sFileType sSize"), expected);
    }
}

TEST(PictureInformation, AMergeKeepsNothingOfThePictureBefore)
{
    CImageInfo popUp(nullptr);
    popUp.setExifValue(kExif, "/a.jpg", "30*20", -1);
    // The same values are passed again, but with the merge command they are ignored, even the
    // dimensions. The first call makes sure that there is something to clear.
    popUp.setExifValue(kExif, "/a.jpg", "30*20", ZOR::kCmdMerge);
    EXPECT_EQ(textsOf(popUp, "sFileNameInfo sFileType sCameraFactory sDimensions"), "New HDR Image|HDR|N/A|N/A");
    EXPECT_EQ(test::child(popUp, "sCamera").toolTip(), "");
}

TEST(PictureInformation, ShowsMarkupAsItIsWritten)
{
    CImageInfo popUp(nullptr);
    popUp.setExifValue({}, "/<b>bold.jpg", {}, -1);
    const auto& name = test::child<QLabel>(popUp, "sFileNameInfo");
    EXPECT_EQ(name.textFormat(), Qt::PlainText);
    // Qt shows a tool tip as rich text if it looks like markup, so the name is escaped there.
    // Reading it back as HTML has to give the name itself.
    EXPECT_EQ(QTextDocumentFragment::fromHtml(name.toolTip()).toPlainText(), "<b>bold.jpg");
}
