/*
 * Clicks and scrolls a real, shown list of twelve entries with the ids 100 to 111, so entry n of
 * `thumbnails` has the id 100 + n. The list has to be shown and its events processed before a test
 * starts, since the scroll range depends on the layout.
 */
#include "ui/adjust/ThumbnailList.h"

#include "ui/adjust/EffectThumnail.h"

#include <QScrollArea>
#include <QScrollBar>
#include <QSlider>
#include <QTest>
#include <gtest/gtest.h>

namespace {

class ThumbnailList : public testing::Test
{
protected:
    ThumbnailList()
    {
        QImage picture(70, 70, QImage::Format_RGB32);
        picture.fill(Qt::blue);
        for (int id = 100; id < 112; ++id)
            thumbnails.push_back(list.addEntry(id, "Name", picture));
        list.resize(165, 300);
        list.show();
        QCoreApplication::processEvents();
    }

    CThumbnailList list{"FX", nullptr};
    std::vector<CEffectThumnail*> thumbnails;
};

} // namespace

TEST_F(ThumbnailList, ReportsPlainLeftClicksAndDrawsOneHighlight)
{
    std::vector<int> picked;
    QObject::connect(&list, &CThumbnailList::picked, [&](int id) { picked.push_back(id); });
    QTest::mouseClick(thumbnails[1], Qt::RightButton);
    QTest::mouseClick(thumbnails[2], Qt::LeftButton, Qt::ControlModifier);
    QTest::mouseClick(thumbnails[3], Qt::LeftButton);
    EXPECT_EQ(picked, std::vector{103});

    // Taken before the highlight, to prove that moving it to 103 restores entry 100 exactly.
    const QImage plain = thumbnails[0]->grab().toImage();
    list.highlight(100);
    EXPECT_NE(thumbnails[0]->grab().toImage(), plain);
    list.highlight(103);
    EXPECT_EQ(thumbnails[0]->grab().toImage(), plain);
}

TEST_F(ThumbnailList, ScrollsOppositeToItsSlider)
{
    QSlider slider;
    list.mirrorOn(&slider);
    const QScrollBar& bar = *list.scrollArea()->verticalScrollBar();
    ASSERT_TRUE(list.overflows());
    // Twelve entries in two columns make six rows of 97 pixels, of which 282 are visible: 582 -
    // 282 = 300. That is the slider's maximum while the list is at its top.
    ASSERT_EQ(slider.value(), 6 * 97 - (300 - 18));

    slider.setValue(slider.value() - 30);
    EXPECT_EQ(bar.value(), 30);
    list.scrollTo(105);
    // Entry 105 is the sixth, so it stands in the third row, two rows down.
    EXPECT_EQ(slider.maximum() - slider.value(), 2 * 97);
}
