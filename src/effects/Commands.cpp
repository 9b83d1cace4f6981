/*
 * Runs effect scripts on one picture in place. `fx` copies the source to `dst`, then applies the
 * menu script, the mask and the frame in that order, so that the frame lies over the vignette.
 * `runScript` looks up the name after each "@" in `kCommands`, and the function found there takes
 * its own arguments off the shared word stream. A command must therefore read exactly the words
 * that belong to it, or the loop misses the next "@".
 */
#include "effects/Commands.h"

#include "effects/looks/FilmLooks.h"
#include "effects/looks/Frames.h"
#include "effects/looks/TextureLooks.h"
#include "effects/looks/ToneLooks.h"
#include "effects/looks/Vignettes.h"
#include "effects/presets/ColorEffect.h"
#include "effects/presets/Sepia.h"

#include <sstream>

namespace effects {

namespace {

/// A script under way: its remaining words and what they work on.
struct SScript
{
    SScript(const std::string& text, cv::Mat& picture, const PictureLoader& loader, const _Position* pos)
        : words(text), picture(picture), loader(loader), pos(pos)
    {
        // In a locale that groups digits with commas, the number reader could take the comma of
        // "2,0.1" as part of the number.
        words.imbue(std::locale::classic());
    }

    // Once a read fails the stream stays failed, so every later argument takes its fallback too
    // and `runScript` finds no further "@".
    template <typename Value>
    Value next(Value fallback = {})
    {
        Value value{};
        return words >> value ? value : fallback;
    }

    // An empty name or the word NULL gives an empty picture without asking the loader, so a script
    // can leave a texture out and still keep the places of its other arguments.
    cv::Mat load(_EffectType kind, const std::string& name) const
    {
        return name.empty() || name == "NULL" ? cv::Mat() : loader(kind, name);
    }

    cv::Mat nextPicture(_EffectType kind = _EffectType::Texture) { return load(kind, next<std::string>()); }

    /// A count, then that many names.
    std::vector<cv::Mat> nextPictures(_EffectType kind)
    {
        std::vector<cv::Mat> pictures;
        // A count beyond the names given ends at the first failed read: 5 with two names gives
        // three pictures, the last one empty.
        for (int left = next<int>(); left > 0 && words; --left)
            pictures.push_back(nextPicture(kind));
        return pictures;
    }

    void applyMask(const cv::Mat& mask)
    {
        if (!mask.empty())
            vignetting(picture, picture, mask, pos);
    }

    std::istringstream words;
    // Commands draw straight into the caller's picture, so it and the loader must outlive the
    // script.
    cv::Mat& picture;
    const PictureLoader& loader;
    const _Position* pos;
};

template <auto Look>
void withKind(SScript& script)
{
    Look(script.picture, script.picture, script.next<int>(), script.pos);
}

template <auto Look>
void withTextureAndKind(SScript& script)
{
    // Read in a statement of its own, because C++ does not fix the order in which the arguments of
    // a call are evaluated.
    const cv::Mat tex = script.nextPicture();
    Look(script.picture, script.picture, tex, script.next<int>(), script.pos);
}

template <auto Look>
void withKindAndThreeTextures(SScript& script)
{
    const int kind = script.next<int>();
    // A braced list is evaluated from left to right, so the textures keep the order of the script.
    const std::array textures{script.nextPicture(), script.nextPicture(), script.nextPicture()};
    Look(script.picture, textures[0], textures[1], textures[2], script.picture, kind, script.pos);
}

void kailaniCommand(SScript& script)
{
    const int kind = script.next<int>();
    const std::array textures{script.nextPicture(), script.nextPicture()};
    // It takes as many names as the other film looks, and has no use for the last.
    script.next<std::string>();
    kailani_filter(script.picture, textures[0], textures[1], script.picture, kind, script.pos);
}

void texture2Command(SScript& script)
{
    // "paper.png overlay 30" gives the texture paper.png, the mode overlay and 30 as the number
    // read in the call.
    const cv::Mat tex = script.nextPicture();
    const auto mode = script.next<std::string>();
    texture2(script.picture, script.picture, tex, script.next<int>(), mode, EFit::Cover, script.pos);
}

void mutiTextureCommand(SScript& script)
{
    const int kind = script.next<int>();
    muti_texture(script.picture, script.picture, script.nextPictures(_EffectType::Texture), kind, script.pos);
}

void vignetting2Command(SScript& script)
{
    // Far more than looks good; it keeps the colour matrix inside its integers.
    constexpr float kLargestSaturation = 10;
    const int amount = script.next<int>();
    const int radius = script.next<int>();
    const float low = std::clamp(script.next(0.1f), 0.0f, 1.0f);
    const float high = std::clamp(script.next(0.2f), 0.0f, 1.0f);
    const float saturation = std::clamp(script.next(1.3f), -kLargestSaturation, kLargestSaturation);
    vignetting2(script.picture, script.picture, amount, radius, script.pos, low, high, saturation);
}

void frame2Command(SScript& script)
{
    const auto width = script.next<float>();
    frame2(script.picture, script.picture, script.nextPictures(_EffectType::Frame), false, script.pos, width);
}

struct SCommand
{
    std::string_view name;
    void (*run)(SScript&);
};

constexpr SCommand kCommands[]{
    {"lomo", withKind<lomo>},
    {"lomo2", withKind<lomo2>},
    {"color", withKind<color>},
    {"color2", withKind<color2>},
    {"bw_color", withKind<bw_color>},
    {"baw", withKind<baw>},
    {"glimmer", withKindAndThreeTextures<glimmer_filter>},
    {"kailani", kailaniCommand},
    {"beattle", withKindAndThreeTextures<beattle_filter>},
    {"johnny", withKindAndThreeTextures<johnny_filter>},
    {"texture", withTextureAndKind<texture>},
    {"texture2", texture2Command},
    {"texture3", withTextureAndKind<texture3>},
    {"bw_texture", withTextureAndKind<bw_texture>},
    {"muti_texture", mutiTextureCommand},
    {"ColorEffect", [](SScript& s) { ColorEffect(s.picture, s.picture, s.next<int>()); }},
    {"classic", [](SScript& s) { classic(s.picture, s.picture); }},
    {"vignetting", [](SScript& s) { s.applyMask(s.nextPicture(_EffectType::VignetteMask)); }},
    {"vignetting2", vignetting2Command},
    {"frame", [](SScript& s) { frame(s.picture, s.picture, s.nextPicture(_EffectType::Frame), s.pos); }},
    {"frame2", frame2Command},
};

// Takes apart "2,0.1,wood" into kind 2, width 0.1 and the pieces wood_0.png to wood_7.png. A kind
// outside 1 to 3 draws nothing.
void drawFrame(SScript spec)
{
    enum EKind { kSingle = 1, kStretchedPieces, kRepeatedPieces };
    const int kind = spec.next(-1);
    // Without a comma the width is 0.05 and the name empty. An empty width, as in "1,,oak.png",
    // fails the stream, so the name stays empty too.
    const float width = spec.next<char>() == ',' ? spec.next(0.05f) : 0.05f;
    const std::string name = spec.next<char>() == ',' ? spec.next<std::string>() : "";
    if (kind == kSingle) {
        frame(spec.picture, spec.picture, spec.load(_EffectType::Frame, name), spec.pos);
    } else if (kind == kStretchedPieces || kind == kRepeatedPieces) {
        std::array<cv::Mat, kFramePieces> pieces;
        for (int index = 0; index < kFramePieces; ++index)
            pieces[index] = spec.load(_EffectType::Frame, name + '_' + std::to_string(index) + ".png");
        frame2(spec.picture, spec.picture, pieces, kind == kRepeatedPieces, spec.pos, width);
    }
}

} // namespace

void runScript(const std::string& text, cv::Mat& picture, const PictureLoader& loader, const _Position* pos)
{
    SScript script(text, picture, loader, pos);
    while (script.next<std::string>() == "@") {
        const auto name = script.next<std::string>();
        // An unknown name takes no further words off the stream, so arguments after it end the
        // loop.
        if (const auto command = std::ranges::find(kCommands, name, &SCommand::name); command != std::end(kCommands))
            command->run(script);
    }
}

void fx(const cv::Mat& src, cv::Mat& dst, int id, const char* mask, const char* frameSpec, const PictureLoader& loader,
        const _Position* pos)
{
    static const std::vector<std::string> kMenu = make_menu();
    copyPicture(src, dst);
    // A negative id becomes a huge number here, so one comparison rejects both ends.
    if (size_t(id) < kMenu.size())
        runScript(kMenu[id], dst, loader, pos);
    // The script is empty and serves just to reach `applyMask`.
    if (mask)
        SScript({}, dst, loader, pos).applyMask(loader(_EffectType::VignetteMask, mask));
    if (frameSpec)
        drawFrame({frameSpec, dst, loader, pos});
}

} // namespace effects
