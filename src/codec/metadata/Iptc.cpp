/*
 * Takes the IPTC datasets out of a JPEG's segments and wraps such datasets up as segments again.
 * On the way in, the Photoshop segments are joined, the IPTC resource is found among its
 * neighbours, and its datasets are filtered one by one. On the way out, the datasets become a
 * single resource, which is cut to the length that a segment can hold.
 */
#include "codec/metadata/Iptc.h"

#include <QtEndian>

namespace codec {
namespace {

constexpr QByteArrayView kSignature("Photoshop 3.0\0", 14);
constexpr QByteArrayView kIptcResource("8BIM\x04\x04", 6);

/// Big-endian; what lies beyond the end is left out.
qsizetype numberAt(const QByteArray& bytes, qsizetype at, qsizetype width)
{
    qsizetype number = 0;
    for (const char byte : bytes.mid(at, std::min<qsizetype>(width, 4)))
        number = number << 8 | quint8(byte);
    return number;
}

qsizetype even(qsizetype length)
{
    return length + length % 2;
}

/// Its neighbours hold thumbnails, paths and other things that an edit makes false.
QByteArray iptcResourceIn(const QByteArray& resources)
{
    for (qsizetype at = 0; at < resources.size();) {
        const qsizetype name = at + kIptcResource.size();
        // The name is a length byte and its text, padded to an even size; four bytes of data
        // length follow. With an empty name that is 2 + 4, so the data starts 12 bytes behind
        // `at`.
        const qsizetype data = name + even(1 + numberAt(resources, name, 1)) + 4;
        const qsizetype length = numberAt(resources, data - 4, 4);
        if (QByteArrayView(resources).sliced(at).startsWith(kIptcResource))
            return resources.mid(data, length);
        at = data + even(length);
    }
    return {};
}

// Record 1 passes whole; record 2 passes without datasets 131 and 200 to 202; other records are
// dropped.
bool isCarried(qsizetype record, qsizetype dataset)
{
    constexpr int kEnvelope = 1;
    constexpr int kApplication = 2;
    constexpr int kImageOrientation = 131;
    constexpr int kPreviewFormat = 200;
    constexpr int kPreviewData = 202;
    if (record != kApplication)
        return record == kEnvelope;
    return dataset != kImageOrientation && (dataset < kPreviewFormat || dataset > kPreviewData);
}

} // namespace

QByteArray iptcOf(const std::vector<SJpegSegment>& segments)
{
    constexpr char kDatasetMarker = 0x1C;
    constexpr qsizetype kLongForm = 0x8000;

    QByteArray resources;
    // A resource may run on from one segment into the next, so the parts are joined before the
    // search.
    for (const SJpegSegment& segment : segments) {
        if (segment.marker == kIptcMarker && segment.contents.startsWith(kSignature))
            resources += segment.contents.sliced(kSignature.size());
    }
    const QByteArray all = iptcResourceIn(resources);
    QByteArray carried;
    for (qsizetype at = 0; at < all.size() && all[at] == kDatasetMarker;) {
        const qsizetype length = numberAt(all, at + 3, 2);
        const qsizetype value = at + 5;
        // From 0x8000 up, the field tells how many bytes hold the real length. For 0x8004 these
        // are the next 4, and the value starts behind them.
        const qsizetype end =
            value + (length < kLongForm ? length : length - kLongForm + numberAt(all, value, length - kLongForm));
        // A dataset that runs beyond the end is dropped, and the loop stops there.
        if (end <= all.size() && isCarried(numberAt(all, at + 1, 1), numberAt(all, at + 2, 1)))
            carried += all.sliced(at, end - at);
        at = end;
    }
    return carried;
}

QByteArray iptcSegments(const QByteArray& datasets)
{
    if (datasets.isEmpty())
        return {};
    // An empty name, then the length.
    QByteArray resource = kIptcResource.toByteArray() + QByteArray(2 + 4, 0);
    qToBigEndian(quint32(datasets.size()), resource.data() + resource.size() - 4);
    // The length above leaves out the padding: 5 bytes are recorded as 5 but take up 6.
    resource += datasets.leftJustified(even(datasets.size()), 0);

    constexpr qsizetype kRoom = kLongestSegment - kSignature.size();
    QByteArray segments;
    // The signature is repeated in each segment, because `iptcOf` strips it from each before
    // joining them.
    for (qsizetype at = 0; at < resource.size(); at += kRoom)
        segments += jpegSegment(kIptcMarker, kSignature.toByteArray() + resource.mid(at, kRoom));
    return segments;
}

} // namespace codec
