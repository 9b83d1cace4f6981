/*
 * Chooses the operator by which tables are filled, not by what they hold. The Enhancer and the
 * Compressor leave their luminance in `work`, so the colour transform has to follow them; the
 * Balancer fills `out8` by itself.
 */
#include "hdr/tone/ToneMapping.h"

#include "hdr/tone/Colouring.h"
#include "pixel/Bands.h"

namespace hdr {

void TransformFloatFast(SToneJob& job)
{
    pixel::forEachRow(job.out8.rows, [&](int y) { colourRow(job, y, job.work[y]); });
}

void XDll(SToneJob& job, const SToneTables& tables)
{
    const bool linear = !tables.linTab.empty();
    const bool srgb = !tables.srgb8Tab.empty();
    const bool power = !tables.powTab.empty();

    if (linear && srgb && power) {
        Xxx6000Tmo3(job);
    } else if (srgb && power) {
        ClassicTmo(job);
        TransformFloatFast(job);
    } else if (linear && !srgb && !power) {
        TmoGlobal(job);
        TransformFloatFast(job);
    } else if (!linear && !srgb && !power && tables.logTab.empty() && tables.expTab.empty() && !job.work.empty()) {
        TransformFloatFast(job);
    } else {
        // Any other mix of tables leaves the job untouched, and progress never reaches 100.
        return;
    }
    report(job.progress, 100);
}

} // namespace hdr
