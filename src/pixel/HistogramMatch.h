#pragma once

/// Gives a 16-bit picture the tonality of an 8-bit rendering of it, such as a camera's preview of a RAW file.
namespace pixel {

inline constexpr int kPreviewBins = 1021; ///< 8-bit luminance with two more bits
inline constexpr int kDeepBins = 65536;

constexpr unsigned int cal_lum_16(unsigned int red, unsigned int green, unsigned int blue)
{
    return (19595 * red + 38470 * green + 7471 * blue) >> 16;
}

/// Fills `table` (kDeepBins entries, rising from 0) with the luminances that give `deep` (kDeepBins) the
/// distribution of `preview` (kPreviewBins). Both histograms are left as cumulative sums. When either is empty
/// the table is the identity.
void hst_mt(unsigned int* preview, unsigned int* deep, unsigned int* table);

/// Takes a pixel to the luminance that the table gives it, as far as it can go without changing hue.
void lt_trans(unsigned short& red, unsigned short& green, unsigned short& blue, const unsigned int* table);

} // namespace pixel
