#pragma once

#include "effects/Loader.h"
#include "effects/Position.h"

#include <string>
#include <vector>

/// Effects written as scripts, such as "@ color2 12 @ texture2 paper.png overlay 30". Each command works on the
/// result of the one before. Pictures are 8-bit BGR and of one size; `dst` may be `src`.
namespace effects {

/// The scripts by number. Those from `CEffectRenderer::kLastNumberedEffect` + 1 on are the effects of these ids. The
/// lower ones are numbered otherwise than the effects, and only `fx` itself runs them.
std::vector<std::string> make_menu();

/// Runs a script on `picture`. An unknown command, or one whose picture cannot be loaded, changes nothing; a missing
/// argument takes its default and ends the script after that command.
void runScript(const std::string& text, cv::Mat& picture, const PictureLoader& loader, const _Position* pos);

/// Fills `dst` with `src` after the script of `id`, the vignette mask named `mask` and the frame, as far as there
/// are such. `frameSpec` is "kind,width,name": kind 1 is the picture `name`, kinds 2 and 3 are the eight pieces
/// name_0.png to name_7.png, stretched and repeated, with `width` as the share of the shorter side.
void fx(const cv::Mat& src, cv::Mat& dst, int id, const char* mask, const char* frameSpec, const PictureLoader& loader,
        const _Position* pos);

} // namespace effects
