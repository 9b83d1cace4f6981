#pragma once

#include <opencv2/core/types.hpp>

#include <memory>

namespace hdr {

/// From this `signal` on, a pixel's own colour is believed in full.
inline constexpr int kClearSignal = 32;

/// How well the brackets saw one pixel.
struct SPixelNote
{
    /// The 8-bit level in the brackets that decided, which tells how noisy it is.
    uchar signal;
    /// 255 where only a lower bound of its light is known.
    uchar unknown;
    /// In how many brackets it is clipped, the darkest aside.
    uchar clippings;
};

class CPixelNotes
{
public:
    explicit CPixelNotes(cv::Size size)
        : m_size(size), m_notes(std::make_unique_for_overwrite<SPixelNote[]>(size_t(size.width) * size.height))
    {}

    cv::Size size() const { return m_size; }
    SPixelNote* operator[](int y) { return &m_notes[size_t(y) * m_size.width]; }
    const SPixelNote* operator[](int y) const { return &m_notes[size_t(y) * m_size.width]; }

private:
    cv::Size m_size;
    std::unique_ptr<SPixelNote[]> m_notes;
};

} // namespace hdr
