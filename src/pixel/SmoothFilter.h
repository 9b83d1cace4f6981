#pragma once

struct IplImage;

namespace pixel {

struct Progress_info;

/// Whether ptSmoothFilterSP changes anything with these settings.
constexpr bool smoothFilterActs(double radius, int amount)
{
    return amount != 0 && radius > 0.1;
}

/// The unsharp mask. Moves the pixels that are in `target` away from a blur of `source` (amount 1 to 100, which
/// sharpens) or towards it (-1 to -100, which smooths), leaving differences up to `threshold` alone.
///
/// Both are 8-bit BGR of one size, and may be one picture. Only the target's region of interest changes, when it
/// has one. Returns 1, or 0 when the pass was stopped.
int ptSmoothFilterSP(const IplImage* source, IplImage* target, double radius, int amount, int threshold,
                     Progress_info* progress = nullptr);

/// The same filter from `source` alone, into a `target` whose pixels need not be set.
void smoothInto(const IplImage* source, IplImage* target, double radius, int amount, int threshold);

} // namespace pixel
