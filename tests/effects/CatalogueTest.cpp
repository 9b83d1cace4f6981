/*
 * Checks that effect ids, frame ids and text scripts give consistent pixels through
 * CEffectRenderer, CFrameRenderer, fx and runScript. The tests hand a photo and a picture loader
 * to one of these and compare the result with the source, with an equivalent script or with a tile
 * cut from the whole. The made-up loader derives a picture from its name, so a wrong file name
 * tends to show up as different pixels. Other loaders record names or return empty pictures, which
 * exposes caching and missing files. One test reads the real pictures, so it needs them where
 * readEffectIplImage looks.
 */
#include "Fixtures.h"

#include "effects/Catalogue.h"
#include "effects/Commands.h"
#include "effects/looks/ToneLooks.h"
#include "effects/looks/Vignettes.h"

#include <gtest/gtest.h>

#include <set>

using namespace effects;
using test::flat;
using test::largestDifference;
using test::madeUpPicture;
using test::rendered;

namespace {

using Names = std::vector<std::string>;

// Ids index the menu from 0, so the highest id is one less than its size.
const int kLastEffect = int(make_menu().size()) - 1;

struct SRecordingLoader
{
    PictureLoader loader()
    {
        // The lambda holds a pointer to this recorder, so the recorder must outlive every renderer
        // that keeps the loader.
        return [this](_EffectType kind, const std::string& name) {
            names.push_back(name);
            return madeUpPicture(kind, name);
        };
    }

    // Emptying the list while returning it makes the next expectation cover only the loads made
    // since.
    Names take() { return std::exchange(names, {}); }

    Names names;
};

cv::Mat noPicture(_EffectType, const std::string&)
{
    return {};
}

// A named renderer is bound by reference, so what it has loaded survives from one call to the
// next. The caching test depends on this.
template <typename Renderer>
cv::Mat withId(Renderer&& renderer, const cv::Mat& picture, int id, const _Position* pos = nullptr)
{
    return rendered(picture, [&](auto& src, auto& dst) { renderer.render(src, dst, id, pos); });
}

// Gives fx the same render signature as the renderer classes, without mask or frame, so that
// expectSoundRenders can drive it.
struct SScriptRenderer
{
    void render(const cv::Mat& src, cv::Mat& dst, int id, const _Position* pos) const
    {
        fx(src, dst, id, nullptr, nullptr, madeUpPicture, pos);
    }
};

cv::Mat scripted(const cv::Mat& picture, const std::string& script)
{
    // runScript edits its picture in place, so the clone keeps the caller's photo intact for the
    // comparison.
    cv::Mat result = picture.clone();
    runScript(script, result, madeUpPicture, nullptr);
    return result;
}

/// Every id changes a photo, copes with extreme pictures, and gives the same pixels in a tile as in the whole.
template <typename Renderer, typename Placed>
void expectSoundRenders(Renderer renderer, int firstId, int lastId, Placed takesPlacement)
{
    const cv::Mat photo = test::photoLike(300, 64);
    // Dividing by 100 leaves byte levels of 3 or less, and the small white patch then adds the
    // widest possible contrast.
    cv::Mat night = photo / 100;
    night(cv::Rect(9, 9, 3, 3)) = cv::Scalar::all(255);
    // The tile starts at odd offsets and reaches the right edge, as 37 + 263 = 300, so a look that
    // measures from the tile instead of the photo gives other pixels.
    const cv::Rect tile(37, 1, 263, 30);
    const _Position pos{photo, tile.x, tile.y, photo.cols, photo.rows};
    for (int id = firstId; id <= lastId; ++id) {
        SCOPED_TRACE(id);
        const cv::Mat whole = withId(renderer, photo, id);
        EXPECT_GT(largestDifference(whole, photo), 8);
        if (takesPlacement(id)) {
            EXPECT_EQ(largestDifference(withId(renderer, photo(tile), id, &pos), whole(tile)), 0);
        }
        // These two renders have no expectation on their pixels; they only have to finish on a
        // nearly black photo and on a single pixel.
        withId(renderer, night, id);
        withId(renderer, flat(1, 1, {9, 99, 199}), id);
    }
}

TEST(Catalogue, RendersEveryEffectWholeOrAsATile)
{
    // Ids 27 to 39 and 94 to 99 are left out of the tile comparison but must still change the
    // photo.
    expectSoundRenders(CEffectRenderer(madeUpPicture), 1, kLastEffect,
                       [](int id) { return (id < 27 || id > 39) && (id < 94 || id > 99); });
}

TEST(Catalogue, RendersEveryFrameWholeOrAsATile)
{
    // The range runs one past kLastFrame because an id beyond the last frame must still draw a
    // frame.
    expectSoundRenders(CFrameRenderer(madeUpPicture), 1, CFrameRenderer::kLastFrame + 1, [](int) { return true; });
}

TEST(Catalogue, RendersEveryScriptWholeOrAsATile)
{
    // Starts at 0, unlike the effect test: fx must change the photo for id 0, where
    // CEffectRenderer copies it.
    expectSoundRenders(SScriptRenderer(), 0, kLastEffect, [](int id) { return id < 87 || id > 99; });
}

TEST(Catalogue, CopiesTheSourceWhenThereIsNothingToRender)
{
    const cv::Mat photo = test::photoLike(50, 40);
    // The first three ids are out of range. An id such as 10 is valid and changes the photo in the
    // first test, so here the copy is due to the empty picture.
    for (const int id : {0, -7, kLastEffect + 1, 10, 45, 64, 76, 84, 113, 121, 125, 130, 134})
        EXPECT_EQ(largestDifference(withId(CEffectRenderer(noPicture), photo, id), photo), 0) << id;
    for (const int id : {0, 1, 7, 99})
        EXPECT_EQ(largestDifference(withId(CFrameRenderer(noPicture), photo, id), photo), 0) << id;
}

TEST(Catalogue, MapsIdsToTheirLooks)
{
    const cv::Mat photo = test::photoLike(50, 40);
    for (const auto& [id, script] : {std::pair(5, "@ lomo 5"),
                                     {8, "@ texture2 N1.png color_dodge 75"},
                                     {17, "@ vignetting2 -100 -100 0.01 0.2 0 @ classic"},
                                     {23, "@ color 5"},
                                     {26, "@ lomo2 5"},
                                     {29, "@ ColorEffect 12"},
                                     {35, "@ ColorEffect 3"},
                                     {39, "@ ColorEffect 14"},
                                     {44, "@ bw_color 5"},
                                     {46, "@ bw_texture bw2.png 2"},
                                     {66, "@ texture 3.jpg 4"},
                                     {67, "@ texture 4.jpg 3"},
                                     {71, "@ texture 9.png 9"},
                                     {81, "@ color2 5"},
                                     {89, "@ lomo2 19"},
                                     {93, "@ texture3 vtg.png 7"},
                                     {120, "@ baw 2"}})
        EXPECT_EQ(largestDifference(withId(CEffectRenderer(madeUpPicture), photo, id), scripted(photo, script)), 0)
            << id;
}

TEST(Catalogue, LoadsThePicturesOfAnIdOnceUntilTheIdChanges)
{
    const cv::Mat photo = test::photoLike(50, 40);
    SRecordingLoader files;
    CEffectRenderer effects(files.loader());
    // The repeated 66 loads nothing new and id 1 needs no picture, but coming back to 66 loads
    // 3.jpg again because only the current id is kept.
    for (const int id : {66, 66, 123, 1, 66})
        withId(effects, photo, id);
    EXPECT_EQ(files.take(), (Names{"3.jpg", "Kailani_1.png", "3.jpg"}));

    CFrameRenderer frames(files.loader());
    // Ids 43 and -1 both fall back on F5.png, yet it is loaded twice: the cache goes by id, not by
    // file name.
    for (const int id : {7, 7, 15, 42, 43, -1})
        withId(frames, photo, id);
    EXPECT_EQ(files.take(), (Names{"F7.png", "F15.png", "F42.png", "F5.png", "F5.png"}));
    withId(frames, photo, 9);
    EXPECT_EQ(files.take(),
              (Names{"F9_0.png", "F9_1.png", "F9_2.png", "F9_3.png", "F9_4.png", "F9_5.png", "F9_6.png", "F9_7.png"}));
}

TEST(Catalogue, FindsEveryPictureThatItNames)
{
    std::set<std::string> names;
    const PictureLoader collect = [&](_EffectType, const std::string& name) {
        names.insert(name);
        return cv::Mat();
    };
    cv::Mat picture = flat(2, 2, {});
    for (int id = 0; id <= kLastEffect; ++id) {
        CEffectRenderer(collect).render(picture, picture, id);
        CFrameRenderer(collect).render(picture, picture, id);
        fx(picture, picture, id, nullptr, nullptr, collect, nullptr);
    }
    // Guards the loop below, which would pass without checking anything if the renderers stopped
    // asking for pictures.
    EXPECT_GT(names.size(), 250u);
    for (const std::string& name : names)
        EXPECT_FALSE(readEffectIplImage(_EffectType::Texture, name).empty()) << name;
}

TEST(Script, ChainsCommandsSkipsUnknownOnesAndEndsAfterAMissingNumber)
{
    const cv::Mat photo = test::photoLike(50, 40);
    // The second look reads and writes dst, so this also relies on lomo2 working in place.
    const cv::Mat chained = rendered(photo, [](auto& src, auto& dst) {
        vignetting2(src, dst, -100, 0, nullptr, 0.1f, 0.1f, 0.6f);
        lomo2(dst, dst, 8, nullptr);
    });
    EXPECT_EQ(largestDifference(scripted(photo, make_menu()[105]), chained), 0);

    // An unknown command is skipped, but a stray word or a missing number ends the script. So "@
    // lomo2 @ classic" runs lomo2 with its fallback kind 17 and never reaches classic. Missing
    // trailing numbers take defaults, and huge ones are cut to the limits.
    for (const auto& [script, same] : {std::pair("@ nothing @ classic", "@ classic"),
                                       {"@ classic stray @ lomo 1", "@ classic"},
                                       {"@ lomo2 @ classic", "@ lomo2 17"},
                                       {"@ vignetting2 -50", "@ vignetting2 -50 0 0.1 0.2 1.3"},
                                       {"@ vignetting2 0 0 -3e38 3e38 3e38", "@ vignetting2 0 0 0 1 10"},
                                       {"@ kailani 1 a NULL b @ classic", "@ kailani 1 a NULL NULL @ classic"},
                                       {"@ muti_texture 5 2000000000 a b", ""}})
        EXPECT_EQ(largestDifference(scripted(photo, script), scripted(photo, same)), 0) << script;
}

TEST(Script, DrawsTheMaskAndTheFrameAfterTheEffect)
{
    const cv::Mat photo = test::photoLike(80, 60);
    const auto run = [&](int id, const char* mask, const char* frameSpec) {
        return rendered(photo,
                        [&](auto& src, auto& dst) { fx(src, dst, id, mask, frameSpec, madeUpPicture, nullptr); });
    };
    EXPECT_EQ(largestDifference(run(119, "m", "1,0.05,f"), scripted(photo, "@ baw 1 @ vignetting m @ frame f")), 0);
    // Id -2 applies no effect, which leaves the frame alone to compare. Kind 2 expands the name f
    // into f_0.png to f_7.png and passes 0.2 on as the thickness.
    EXPECT_EQ(largestDifference(
                  run(-2, nullptr, "2,0.2,f"),
                  scripted(photo, "@ frame2 0.2 8 f_0.png f_1.png f_2.png f_3.png f_4.png f_5.png f_6.png f_7.png")),
              0);
    EXPECT_GT(largestDifference(run(-2, nullptr, "2,0.2,f"), run(-2, nullptr, "3,0.2,f")), 0);
    for (const char* frameSpec : {"", "x,0.2,f", "4,0.2,f"})
        EXPECT_EQ(largestDifference(run(-2, nullptr, frameSpec), photo), 0) << frameSpec;
}

TEST(Script, KeepsTheAlphaOfAFramePicture)
{
    const cv::Mat photo = test::photoLike(20, 20);
    cv::Mat result = photo.clone();
    runScript(
        "@ frame clear.png", result,
        [](auto, auto&) {
            // Alpha 0 hides the nearly black colour, so losing the fourth channel on the way would
            // darken the photo.
            return flat(5, 5, {1, 2, 3, 0}, 4);
        },
        nullptr);
    EXPECT_EQ(largestDifference(result, photo), 0);
}

} // namespace
