#pragma once

#include "hdr/merge/ghosts/CellLight.h"

namespace hdr {

/// Where the brackets show different things.
struct SMotions
{
    /// For each cell, the motion that it belongs to, from 1; 0 where the scene was still. One motion covers every
    /// place where the thing that moved is seen in any bracket.
    cv::Mat1i labels;
    int count = 0;
    /// The cells in which a difference is seen; a motion also takes in what lies between them.
    cv::Mat1b changed;
};

SMotions findMotions(const std::vector<CCellLights>& brackets);

/// A region of at most so many cells may be mere noise.
inline int speckArea(cv::Size cells)
{
    return cells.area() / 3000;
}

/// A length in cells, given in thousandths of the picture's longer side; at least 1.
int cellsIn(double thousandths, cv::Size cells);

/// For growing and closing masks.
cv::Mat square(int reach);

} // namespace hdr
