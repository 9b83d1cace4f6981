#pragma once

#include "hdr/merge/Cells.h"

#include <opencv2/imgproc.hpp>

namespace hdr {

/// The connected parts of a mask, from 1.
struct SParts
{
    explicit SParts(const cv::Mat1b& mask)
    {
        cv::Mat centres;
        // This algorithm numbers the parts in the order of the rows.
        count = cv::connectedComponentsWithStats(mask, labels, stats, centres, 4, CV_32S, cv::CCL_WU);
    }

    int area(int part) const { return stats(part, cv::CC_STAT_AREA); }
    cv::Rect box(int part) const { return {stats(part, 0), stats(part, 1), stats(part, 2), stats(part, 3)}; }

    /// How many cells of each part are set in `mask`.
    std::vector<int> countsOf(const cv::Mat1b& mask) const
    {
        std::vector<int> counts(count);
        for (int cell = 0; cell < mask.rows * mask.cols; ++cell) {
            if (mask[0][cell])
                ++counts[labels[0][cell]];
        }
        return counts;
    }

    template <typename Predicate>
    cv::Mat1b where(Predicate isWanted) const
    {
        cv::Mat1b mask(labels.size());
        forEachCell(mask.size(),
                    [&](int cell) { mask[0][cell] = labels[0][cell] > 0 && isWanted(labels[0][cell]) ? 255 : 0; });
        return mask;
    }

    cv::Mat1i labels;
    cv::Mat1i stats;
    /// With part 0, which is all that the mask leaves out.
    int count;
};

} // namespace hdr
