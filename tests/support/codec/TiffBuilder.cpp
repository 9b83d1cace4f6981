/*
 * Collects tags in a map and writes them out as a little-endian TIFF. The setters encode their
 * values at once and replace an earlier entry of the same tag. file() writes the header and passes
 * its buffer to appendTo, which calls itself for child directories. Offsets are taken from the
 * size of that one buffer, so they count from the start of the file at every depth.
 */
#include "support/codec/TiffBuilder.h"

#include <QtEndian>

namespace test {
namespace {

enum EType { Byte = 1, Ascii = 2, Short = 3, Long = 4, Rational = 5, Undefined = 7, SignedRational = 10 };
constexpr int kStripOffsets = 273;

// Casts each value to Number, so one that is too large wraps: packed<quint16>({65537}) gives the
// bytes 01 00.
template <typename Number>
QByteArray packed(const std::vector<int>& values)
{
    QByteArray bytes(qsizetype(values.size() * sizeof(Number)), 0);
    for (size_t index = 0; index < values.size(); ++index)
        qToLittleEndian(Number(values[index]), bytes.data() + index * sizeof(Number));
    return bytes;
}

} // namespace

CTiffBuilder& CTiffBuilder::bytes(int tag, const QByteArray& values)
{
    m_entries[tag] = {Byte, values.size(), values};
    return *this;
}

CTiffBuilder& CTiffBuilder::blob(int tag, const QByteArray& values)
{
    m_entries[tag] = {Undefined, values.size(), values};
    return *this;
}

CTiffBuilder& CTiffBuilder::text(int tag, const QByteArray& value)
{
    // The count includes the closing zero: "abc" counts 4 and still fits into the entry itself.
    m_entries[tag] = {Ascii, value.size() + 1, value + '\0'};
    return *this;
}

CTiffBuilder& CTiffBuilder::shorts(int tag, const std::vector<int>& values)
{
    m_entries[tag] = {Short, std::ssize(values), packed<quint16>(values)};
    return *this;
}

CTiffBuilder& CTiffBuilder::longs(int tag, const std::vector<int>& values)
{
    m_entries[tag] = {Long, std::ssize(values), packed<quint32>(values)};
    return *this;
}

CTiffBuilder& CTiffBuilder::fractions(int tag, const std::vector<Fraction>& values, bool isSigned)
{
    QByteArray data;
    // A fraction is two 32-bit numbers but counts as one value, so a single one has 8 bytes of
    // data and a count of 1.
    for (const auto& [numerator, denominator] : values)
        data += packed<quint32>({numerator, denominator});
    m_entries[tag] = {isSigned ? SignedRational : Rational, std::ssize(values), data};
    return *this;
}

CTiffBuilder& CTiffBuilder::directory(int tag, const CTiffBuilder& child)
{
    // The child is copied, so later changes to the caller's builder do not reach the file. The
    // data stays empty because appendTo fills in the offset.
    m_entries[tag] = {Long, 1, {}, std::make_shared<CTiffBuilder>(child)};
    return *this;
}

CTiffBuilder& CTiffBuilder::strip(int width, int height, int channels, int bits, int photometric,
                                  const QByteArray& data)
{
    m_strip = data;
    longs(256, {width}).longs(257, {height}).shorts(258, std::vector(channels, bits)).shorts(259, {1});
    // The strip offset is 0 until appendTo knows where the pixels land.
    shorts(262, {photometric}).longs(kStripOffsets, {0}).shorts(277, {channels}).longs(278, {height});
    return longs(279, {int(data.size())});
}

QByteArray CTiffBuilder::file() const
{
    // The header takes 2 + 2 + 4 bytes, so the first directory starts at offset 8.
    QByteArray file = "II" + packed<quint16>({42}) + packed<quint32>({8});
    appendTo(file);
    return file;
}

void CTiffBuilder::appendTo(QByteArray& file) const
{
    std::map<int, qsizetype> valuePositions;
    file += packed<quint16>({int(m_entries.size())});
    // The map yields the tags in ascending order, as TIFF demands.
    for (const auto& [tag, entry] : m_entries) {
        file += packed<quint16>({tag, entry.type}) + packed<quint32>({int(entry.count)});
        valuePositions[tag] = file.size();
        // The value field has exactly 4 bytes. Shorter data is padded with zeros; longer data is
        // cut here, and the second loop overwrites the field with an offset.
        file += entry.data.leftJustified(4, 0, true);
    }
    file += packed<quint32>({0});

    const auto pointToEnd = [&](int tag) {
        // Values start at even offsets: at a size of 37 a zero is added and 38 is stored. The
        // padding must come first, as it changes the size and may move the buffer.
        file.append(file.size() % 2, 0);
        qToLittleEndian(quint32(file.size()), file.data() + valuePositions[tag]);
    };
    for (const auto& [tag, entry] : m_entries) {
        if (entry.child) {
            pointToEnd(tag);
            entry.child->appendTo(file);
        } else if (entry.data.size() > 4) {
            pointToEnd(tag);
            file += entry.data;
        }
    }
    if (!m_strip.isEmpty()) {
        // strip() sets the pixels and this tag together. Without the tag the position would be 0,
        // and the offset would overwrite the header.
        pointToEnd(kStripOffsets);
        file += m_strip;
    }
}

} // namespace test
