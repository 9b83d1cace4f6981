/*
 * Covers the path from a template's XML description to the collage shown in the view. Descriptions
 * written into a temporary program folder show which values are tolerated and which make a
 * template unusable. The panel then offers them for clicking, and a refused one must leave the
 * current collage alone. The last test reads the templates that come with the program and checks
 * their pictures and layout.
 */
#include "ui/pages/collage/TemplateFiles.h"

#include "platform/Folders.h"
#include "support/Files.h"
#include "support/Wait.h"
#include "support/ui/ClientSpy.h"
#include "support/ui/FakeShellHost.h"
#include "support/ui/Input.h"
#include "ui/pages/collage/SpliceAdjustWidget.h"
#include "ui/pages/collage/SpliceTemplate.h"
#include "ui/pages/collage/SpliceView.h"

#include <gtest/gtest.h>

namespace {

// Mixes valid and odd values on purpose: W appears twice in the background, the second item has no
// Y or H, and a comment and an unknown element stand between the items.
const QByteArray kDescription = R"(<Splice>
    <BackgroundGraphic><ImageName>missing.png</ImageName><W>800</W><H>600</H><W>5</W></BackgroundGraphic>
    <GraphicsList>
        <GraphicsItem><ImageID>99</ImageID><Drop>2</Drop><Rotation>-15</Rotation>
            <X>10.25</X><Y>20</Y><W>300</W><H>200</H></GraphicsItem>
        <!-- a comment --><Other/>
        <GraphicsItem><Drop>no</Drop><Rotation>7.5</Rotation><X>nan</X><W>1e30</W></GraphicsItem>
    </GraphicsList></Splice>)";

class OwnTemplates : public testing::Test
{
protected:
    OwnTemplates()
    {
        // Both files must be copied before the program folder is switched, since resourcePath
        // still has to find the originals.
        for (const QString name : {"splice.cfg", "splice.zor"})
            folder.write("Resources/" + name, test::contentsOf(platform::resourcePath(name)));
        platform::setProgramFolder(QFileInfo(folder.write("bin/Solvane", "")).path());
    }
    // The program folder is shared by the whole process, so later tests depend on getting the old
    // one back. stagedFolder is initialised before the constructor's body runs and therefore holds
    // it.
    ~OwnTemplates() override { platform::setProgramFolder(stagedFolder); }

    test::CClientSpy spy;
    const QString stagedFolder = platform::programPath();
    test::CTemporaryFolder folder;
    CFakeShellHost host{kTabCollage};
    CSpliceView view{nullptr, &host, {800, 600}};
};

TEST_F(OwnTemplates, AreReadWhateverTheirValuesSay)
{
    folder.write("Resources/template1/data.xml", kDescription);
    const QList<ZOR::spliceParam> elements = collage::readXML("template1");
    ASSERT_EQ(elements.size(), 3);
    EXPECT_TRUE(elements[0].m_bBackground);
    // The first W wins: 800, not 5.
    EXPECT_EQ(elements[0].m_rect, QRectF(0, 0, 800, 600));
    EXPECT_EQ(elements[1].m_rect, QRectF(10.25, 20, 300, 200));
    EXPECT_EQ(elements[1].m_iRotation, -15);
    EXPECT_EQ(elements[1].m_iFrame, 0);
    EXPECT_TRUE(elements[1].m_bDrop);
    EXPECT_FALSE(elements[2].m_bDrop);
    // 7.5 is no whole number and falls back to 0. In the same item "nan" and 1e30 leave the
    // rectangle empty, without the description being refused.
    EXPECT_EQ(elements[2].m_iRotation, 0);
    EXPECT_EQ(elements[2].m_rect, QRectF());

    ASSERT_TRUE(view.setTemplateMap(elements));
    EXPECT_EQ(view.getImageID({100, 100}), 1);
}

TEST_F(OwnTemplates, AreRefusedWhenMalformedAndLeaveTheCollageAsItWas)
{
    // Cuts into the closing tag, so the XML ends too early. Of the descriptions written here only
    // the one in template2 is usable.
    folder.write("Resources/template1/data.xml", kDescription.chopped(5));
    folder.write("Resources/template2/data.xml", kDescription);
    folder.write("Resources/template3/data.xml", "<Other/>");
    folder.write("Resources/template4/data.xml", QByteArray(kDescription).replace("800", "800.0"));
    folder.write("Resources/oldtemplates/note", "");
    folder.write("Resources/Template9/note", "");
    // Folders are counted without reading their descriptions, so the panel also has entries that
    // cannot be opened.
    EXPECT_EQ(collage::countTemplates(), 5);

    CSpliceAdjustWidget panel(nullptr, &view);
    panel.showTemplate();
    host.switching = true;
    // The switching flag is cleared from the event loop, so the clicks have to wait for it.
    EXPECT_TRUE(test::waitUntil([&] { return !host.switching; }));
    QTest::mouseClick(&test::child(panel, "swatch2"), Qt::LeftButton);
    QTest::mouseClick(&view, Qt::LeftButton);
    EXPECT_TRUE(spy.take().isEmpty());

    // The good template goes first, so that each refused one after it has a collage and a
    // highlight to spoil. The single request belongs to template2.
    for (const char* name : {"template2", "template1", "template3", "template4", "template5"})
        QTest::mouseClick(&test::child(panel, name), Qt::LeftButton);
    EXPECT_EQ(spy.take().size(), 1);
    EXPECT_TRUE(test::child<CSpliceTemplate>(panel, "template2").isHighlighted());
    EXPECT_EQ(view.collage().size(), QSize(800, 600));
}

TEST(ShippedTemplates, HoldTwoToSixPhotosThatLieApartOnTheCanvas)
{
    ASSERT_EQ(collage::countTemplates(), 16);
    for (int position = 0; position < 16; ++position) {
        const QString name = collage::templateName(position);
        SCOPED_TRACE(qPrintable(name));
        EXPECT_EQ(QImage(platform::resourcePath(name + "/icon.png")).size(), CSpliceTemplate::kThumbnailSize);
        const QList<ZOR::spliceParam> elements = collage::readXML(name);
        ASSERT_FALSE(elements.isEmpty());
        const QRectF canvas = elements[0].m_rect;
        EXPECT_TRUE(QRectF(0, 0, 2048, 1536).contains(canvas));
        EXPECT_EQ(elements[0].m_texture.size(), canvas.size());

        QList<QRectF> photos;
        for (const ZOR::spliceParam& cell : elements.mid(1)) {
            EXPECT_EQ(cell.m_image.size(), cell.m_rect.size());
            if (!cell.m_bDrop)
                continue;
            // An empty place is exported as it is shown.
            QImage plain = cell.m_image;
            plain.fill(plain.pixelColor(0, 0));
            EXPECT_TRUE(cell.m_image == plain);
            EXPECT_TRUE(canvas.contains(cell.m_rect));
            // Each place is compared with the ones collected before it, which covers every pair
            // once. Places may share an edge, because QRectF::intersects needs a common area.
            EXPECT_TRUE(std::ranges::none_of(photos, [&](QRectF other) { return other.intersects(cell.m_rect); }));
            photos << cell.m_rect;
        }
        EXPECT_TRUE(photos.size() >= 2 && photos.size() <= 6);
    }
}

} // namespace
