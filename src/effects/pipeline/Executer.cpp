/*
 * Runs a chain of stages over a destination in short runs and packs the results into bytes. Each
 * run passes through the stages in order in a scratch buffer and is written out at the end. The
 * slots in PREP carry colours from one stage to a later one, also into a blend chain, which
 * ColorMerge evaluates with the same PREP.
 */
#include "effects/pipeline/Executer.h"

#include "pixel/Bands.h"
#include "platform/Assert.h"

#include <algorithm>

namespace effects::pr {

namespace {

uchar toByte(int value)
{
    // The clamp catches channels that stages left out of range; 32640 and 32767 both become 255.
    return uchar(std::clamp(value, 0, kFull) >> 7);
}

void write(Run run, uchar* out)
{
    for (const PRColorA& pixel : run) {
        const PRColor color = pixel.color;
        *out++ = toByte(color.b);
        *out++ = toByte(color.g);
        *out++ = toByte(color.r);
    }
}

} // namespace

Chain operator+(Chain first, const Chain& second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

void evaluate(const Chain& chain, Run run, PREP& at)
{
    for (const Stage& stage : chain)
        stage(run, at);
}

Stage PRWriter(ESlot slot)
{
    return [slot](Run run, PREP& at) { std::ranges::copy(run, at.kept[slot].begin()); };
}

Stage PRParam(ESlot slot)
{
    // PRWriter must have filled this slot earlier in the same run.
    return [slot](Run run, PREP& at) { std::copy_n(at.kept[slot].begin(), run.size(), run.begin()); };
}

Stage PRConstColor(PRColor color)
{
    return [color](Run run, PREP&) { std::ranges::fill(run, PRColorA{color, kOne}); };
}

void PRExecuter::run(const Chain& chain, cv::Mat& dst, const PRROI& roi)
{
    if (dst.empty())
        return;
    SOLVANE_ASSERT(dst.type() == CV_8UC3);
    pixel::forEachRow(dst.rows, [&](int row) {
        // Buffer and PREP belong to one row, so rows can be worked on at the same time.
        RunBuffer buffer;
        PREP at;
        at.row = row;
        at.y = roi.y + row;
        // A width of 600 gives runs of 256, 256 and 88 pixels.
        for (at.col = 0; at.col < dst.cols; at.col += kLongestRun) {
            at.x = roi.x + at.col;
            const Run run(buffer.data(), std::min(kLongestRun, dst.cols - at.col));
            evaluate(chain, run, at);
            write(run, dst.ptr(row, at.col));
        }
    });
}

} // namespace effects::pr
