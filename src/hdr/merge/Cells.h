#pragma once

#include "pixel/Bands.h"

#include <opencv2/core/mat.hpp>

#include <algorithm>
#include <span>
#include <vector>

/// Maps that hold one value for each square cell of a picture.
namespace hdr {

/// For maps whose cells are the same share of a picture of any size, and never a single noisy pixel.
inline int cellSideFor(cv::Size picture)
{
    constexpr int kMostCells = 750;
    return std::max((std::max(picture.width, picture.height) + kMostCells - 1) / kMostCells, 2);
}

/// The last cell of a row or column may be cut short.
inline cv::Size cellsOf(cv::Size picture, int cellSide)
{
    return {(picture.width + cellSide - 1) / cellSide, (picture.height + cellSide - 1) / cellSide};
}

/// Row by row, of a map that is not part of a larger one.
template <typename Value>
std::span<const Value> allOf(const cv::Mat_<Value>& cells)
{
    return {cells[0], cells.total()};
}

/// Calls `visit(cell)` for every cell, counted row by row, possibly at the same time.
template <typename Visit>
void forEachCell(cv::Size cells, Visit visit)
{
    pixel::forEachBand(cells.height, [&](int first, int end) {
        for (int cell = first * cells.width; cell < end * cells.width; ++cell)
            visit(cell);
    });
}

/// Calls `add(y, x, sum)` for every pixel, with the sum of its cell, and gives the means.
template <typename Sum, typename Add>
cv::Mat_<Sum> meanOverCells(cv::Size picture, int cellSide, Add add)
{
    cv::Mat_<Sum> cells(cellsOf(picture, cellSide));
    pixel::forEachRow(cells.rows, [&](int row) {
        const int top = row * cellSide;
        const int bottom = std::min(top + cellSide, picture.height);
        for (int column = 0; column < cells.cols; ++column) {
            const int left = column * cellSide;
            const int right = std::min(left + cellSide, picture.width);
            Sum sum;
            for (int y = top; y < bottom; ++y) {
                for (int x = left; x < right; ++x)
                    add(y, x, sum);
            }
            cells(row, column) = sum / float((bottom - top) * (right - left));
        }
    });
    return cells;
}

/// A map of cells, interpolated along one row of the picture.
template <typename Value>
class CCellRow
{
public:
    CCellRow(const cv::Mat_<Value>& cells, int cellSide, int y) : m_scale(1 / float(cellSide)), m_row(cells.cols + 1)
    {
        const float place = placeOf(y);
        const Value* above = cells[int(place)];
        const Value* below = cells[std::min(int(place) + 1, cells.rows - 1)];
        for (int x = 0; x < cells.cols; ++x)
            m_row[x] = between(above[x], below[x], place);
        m_row.back() = m_row[cells.cols - 1];
    }

    Value operator[](int x) const
    {
        const float place = placeOf(x);
        return between(m_row[int(place)], m_row[int(place) + 1], place);
    }

private:
    float placeOf(int pixel) const { return std::max((float(pixel) + 0.5F) * m_scale - 0.5F, 0.0F); }

    static Value between(const Value& first, const Value& second, float place)
    {
        return first + (second - first) * (place - float(int(place)));
    }

    float m_scale;
    std::vector<Value> m_row;
};

} // namespace hdr
