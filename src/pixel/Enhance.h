#pragma once

namespace pixel {

// The results of enhance_ldr_engine.
inline constexpr int kEnhanceDone = 0;
inline constexpr int kEnhanceOutOfMemory = 1;
inline constexpr int kEnhanceDeclined = 2;

/// The one-click enhancement: levels, local tone, detail and a little more colour, fitted to the picture.
///
/// Pixels are `channels` bytes, 3 or 4, with blue, green and red starting at `channelOffset`, 0 or 1; a fourth byte
/// is copied. Each row is followed by `rowGap` bytes. `strength` is 0, which changes nothing, to 100.
/// The picture must have at least 256 pixels. `target` may be `source`, and is written only when the result
/// is kEnhanceDone. The last argument has no effect.
int enhance_ldr_engine(unsigned char* target, const unsigned char* source, int rowGap, int width, int height,
                       double strength, int channels, int channelOffset, int = 1);

} // namespace pixel
