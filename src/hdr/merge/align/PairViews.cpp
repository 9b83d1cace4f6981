/*
 * Turns two exposures into pictures on which motion can be measured. Brackets are first shrunk to
 * working copies; two of these are sampled at the same points of the scene to learn how the tones
 * of one map to the other, and both become grey through tables that flatten the same shadows. The
 * grey pair is then split into levels of band-passed detail, from fine to coarse.
 */
#include "hdr/merge/align/PairViews.h"

#include "hdr/StopSamples.h"
#include "hdr/merge/align/Homography.h"
#include "hdr/merge/exposures/SampleLevels.h"
#include "pixel/Bands.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

constexpr int kWorkingSide = 2048;
constexpr int kToneSamplesAcross = 400;
constexpr double kNoiseSigma = 0.9;
constexpr double kShadingSigma = 3;

/// Each channel passes its own table first, since they clip one after the other.
cv::Mat1f greyThrough(const cv::Mat3b& picture, const cv::Mat3b& table)
{
    cv::Mat1f grey(picture.size());
    const cv::Vec3b* tones = table[0];
    pixel::forEachRow(picture.rows, [&](int y) {
        std::transform(picture[y], picture[y] + picture.cols, grey[y], [&](const cv::Vec3b& colour) {
            return 0.2F * float(tones[colour[0]][0]) + 0.5F * float(tones[colour[1]][1]) +
                   0.3F * float(tones[colour[2]][2]);
        });
    });
    return grey;
}

/// Leaves every level as it is, except that none stays below `black`.
cv::Mat3b tableFrom(const cv::Vec3b& black)
{
    cv::Mat3b table(1, 256);
    for (int level = 0; level < table.cols; ++level) {
        for (int channel = 0; channel < 3; ++channel)
            table(level)[channel] = std::max(uchar(level), black[channel]);
    }
    return table;
}

/// Single samples, since an average would hide what clipping does to them. 0 outside the picture.
cv::Mat picked(const cv::Mat& picture, const cv::Matx33d& toPicture, cv::Size size)
{
    cv::Mat samples;
    cv::warpPerspective(picture, samples, toPicture, size, cv::INTER_NEAREST | cv::WARP_INVERSE_MAP);
    return samples;
}

cv::Mat1f detailOf(const cv::Mat1f& grey)
{
    cv::Mat1f detail(grey.size());
    pixel::forEachBand(grey.rows, [&](int first, int end) {
        cv::Mat1f smooth;
        cv::Mat1f shading;
        // A blur of a row range still reads the rows beyond it in the parent matrix, so the bands
        // join without seams. Copying a band first would mirror its edges instead.
        cv::GaussianBlur(grey.rowRange(first, end), smooth, {7, 7}, kNoiseSigma);
        cv::GaussianBlur(grey.rowRange(first, end), shading, {17, 17}, kShadingSigma);
        cv::subtract(smooth, shading, detail.rowRange(first, end));
    });
    return detail;
}

} // namespace

cv::Mat workingCopy(const cv::Mat& picture)
{
    const int side = std::max(picture.cols, picture.rows);
    // Divides by a whole number: a side of 6000 is divided by 3 and becomes 2000, while 2048 stays
    // as it is.
    cv::Mat copy = reducedCopy(picture, std::max(side / cv::divUp(side, kWorkingSide), 1));
    if (copy.channels() == 1)
        cv::cvtColor(copy, copy, cv::COLOR_GRAY2BGR);
    return copy;
}

SPairView matchTones(const cv::Mat& fixed, const cv::Mat& moving, const cv::Matx33d& motion)
{
    const cv::Size lattice = withLongSide(fixed.size(), kToneSamplesAcross);
    const cv::Matx33d toFixed = resizing(lattice, fixed.size());
    // A white picture sent through the same mapping stays 255 where a lattice point lands inside
    // the moving picture and becomes 0 elsewhere, so it masks both sets of levels alike.
    const cv::Mat1b shared = picked(cv::Mat1b(moving.size(), 255), motion * toFixed, lattice);
    const CSampleLevels fixedLevels(picked(fixed, toFixed, lattice), shared);
    const CSampleLevels movingLevels(picked(moving, motion * toFixed, lattice), shared);
    const bool isFixedDarker = fixedLevels.mean() < movingLevels.mean();
    const cv::Mat3b forDark = isFixedDarker ? fixedLevels.tableTo(movingLevels) : movingLevels.tableTo(fixedLevels);
    // The darker picture's black becomes the floor of the brighter one. If level 0 maps to 12, a 5
    // in the brighter picture is raised to 12 and a 40 stays, so no shadow detail remains that the
    // other cannot show.
    const cv::Mat3b forBright = tableFrom(forDark(0));
    return {greyThrough(fixed, isFixedDarker ? forDark : forBright),
            greyThrough(moving, isFixedDarker ? forBright : forDark)};
}

std::vector<SPairView> detailPyramid(SPairView pair, int leastSide)
{
    std::vector<SPairView> levels{{detailOf(pair.fixed), detailOf(pair.moving)}};
    while (pair.longSide() >= 2 * leastSide) {
        // The grey is halved, not the detail, so the same two blurs pick out structures twice as
        // large at the next level.
        cv::pyrDown(pair.fixed, pair.fixed);
        cv::pyrDown(pair.moving, pair.moving);
        levels.push_back({detailOf(pair.fixed), detailOf(pair.moving)});
    }
    return levels;
}

} // namespace hdr
