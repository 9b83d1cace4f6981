#pragma once

#include "effects/Loader.h"
#include "effects/Position.h"

/// The effects and frames by the ids that the program stores and sends, each with its own pictures.
/// A renderer is for one thread at a time. `src` and `dst` are 8-bit BGR and of one size; `dst` is always filled,
/// with a copy of `src` when the id stands for nothing or its pictures cannot be loaded.
namespace effects {

class CEffectRenderer
{
public:
    /// Higher ids are scripts of make_menu.
    static constexpr int kLastNumberedEffect = 93;

    explicit CEffectRenderer(PictureLoader loader = readEffectIplImage) : m_pictures(std::move(loader)) {}

    void render(const cv::Mat& src, cv::Mat& dst, int id, const _Position* pos = nullptr);

private:
    CPictureCache m_pictures;
};

/// Such a frame is a narrow moulding of corners and edges; the others are one picture stretched over the whole.
bool isEightPieceFrame(int id);

class CFrameRenderer
{
public:
    /// Any other id is drawn as frame 5, but 0 as none.
    static constexpr int kLastFrame = 42;

    explicit CFrameRenderer(PictureLoader loader = readEffectIplImage) : m_pictures(std::move(loader)) {}

    void render(const cv::Mat& src, cv::Mat& dst, int id, const _Position* pos = nullptr);

private:
    CPictureCache m_pictures;
};

} // namespace effects
