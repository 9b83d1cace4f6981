/*
 * Finds, reads and overwrites entries in the directories of a TIFF structure without moving values
 * stored outside them. Lookups go from a directory's offset to an entry's offset and from there to
 * its value, with `get` and `put` checking the bounds and the byte order at each access. A missing
 * directory is offset 0, which lookups treat as empty, so calls can be chained without checks
 * between them.
 */
#include "codec/metadata/ExifBlock.h"

#include <algorithm>
#include <array>
#include <limits>

namespace codec {
namespace {

constexpr size_t kHeaderLength = 8;
// Two bytes of tag, two of type, four of count and four for the value or its offset.
constexpr size_t kEntryLength = 12;
constexpr size_t kTypeAt = 2;
constexpr size_t kCountAt = 4;
constexpr size_t kValueAt = 8;
constexpr size_t kValueLength = 4;

enum EType : quint16 { Ascii = 2, Short = 3, Long = 4, Rational = 5, SignedRational = 10 };

} // namespace

// A segment shorter than the signature gives an empty block rather than a `subspan` beyond its
// end.
CExifBlock::CExifBlock(std::span<char> segment)
    : m_tiff(segment.subspan(std::min<size_t>(kExifSignature.size(), segment.size())))
{}

bool CExifBlock::holdsFirstDirectory() const
{
    return firstDirectory() >= kHeaderLength && endOf(firstDirectory()) <= m_tiff.size();
}

size_t CExifBlock::child(size_t directory, quint16 tag) const
{
    const auto entry = findEntry(directory, tag);
    return entry ? get<quint32>(*entry + kValueAt) : 0;
}

size_t CExifBlock::next(size_t directory) const
{
    return directory < kHeaderLength ? 0 : get<quint32>(endOf(directory));
}

void CExifBlock::unlinkNext(size_t directory)
{
    if (next(directory) != 0)
        put<quint32>(endOf(directory), 0);
}

std::optional<size_t> CExifBlock::findEntry(size_t directory, quint16 tag) const
{
    // The count in a damaged directory may reach past the block, so the search ends with whichever
    // comes first.
    const size_t end = directory < kHeaderLength ? 0 : std::min(endOf(directory), m_tiff.size());
    for (size_t entry = directory + 2; entry + kEntryLength <= end; entry += kEntryLength) {
        if (get<quint16>(entry) == tag)
            return entry;
    }
    return {};
}

std::vector<quint32> CExifBlock::numbers(size_t directory, quint16 tag) const
{
    const auto entry = findEntry(directory, tag);
    const quint16 type = entry ? typeOf(*entry) : 0;
    // The test relies on Short, Long and Rational having consecutive numbers.
    if (type < Short || type > Rational)
        return {};
    const auto [start, length] = valueOf(*entry);
    const size_t width = type == Short ? 2 : 4;
    std::vector<quint32> values;
    for (size_t at = start; at < start + length; at += width)
        values.push_back(type == Short ? get<quint16>(at) : get<quint32>(at));
    return values;
}

QByteArray CExifBlock::text(size_t directory, quint16 tag) const
{
    const auto entry = findEntry(directory, tag);
    if (!entry || typeOf(*entry) != Ascii)
        return {};
    const auto [start, length] = valueOf(*entry);
    return {&m_tiff[start], qsizetype(length)};
}

std::optional<Fraction> CExifBlock::fraction(size_t directory, quint16 tag) const
{
    const auto entry = findEntry(directory, tag);
    if (!entry || (typeOf(*entry) != Rational && typeOf(*entry) != SignedRational))
        return {};
    const auto [start, length] = valueOf(*entry);
    if (length == 0)
        return {};
    if (typeOf(*entry) == SignedRational)
        return Fraction(get<qint32>(start), get<qint32>(start + 4));
    return Fraction(get<quint32>(start), get<quint32>(start + 4));
}

// Either type fits into the entry itself, so nothing else moves: 6000 is stored as a short, 70000
// as a long.
void CExifBlock::setNumber(size_t directory, quint16 tag, quint32 number)
{
    const auto entry = findEntry(directory, tag);
    if (entry && number <= std::numeric_limits<quint16>::max())
        put(reshape(*entry, Short, 1), quint16(number));
    else if (entry)
        put(reshape(*entry, Long, 1), number);
}

void CExifBlock::setFraction(size_t directory, quint16 tag, const Fraction& fraction)
{
    const auto entry = findEntry(directory, tag);
    // A fraction takes eight bytes and lies outside the entry, so it is overwritten where it is,
    // and only if that place is within the block.
    if (!entry || typeOf(*entry) != Rational || valueOf(*entry).length == 0)
        return;
    put(valueOf(*entry).start, quint32(fraction.first));
    put(valueOf(*entry).start + 4, quint32(fraction.second));
}

void CExifBlock::setText(size_t directory, quint16 tag, QByteArrayView text)
{
    // Leaves one of the entry's four bytes for the closing zero, which `reshape` has already
    // written.
    text = text.first(std::min<qsizetype>(text.size(), kValueLength - 1));
    if (const auto entry = findEntry(directory, tag))
        std::ranges::copy(text, &m_tiff[reshape(*entry, Ascii, text.size() + 1)]);
}

void CExifBlock::remove(size_t directory, quint16 tag)
{
    // Repeats because a tag may occur more than once.
    while (const auto entry = findEntry(directory, tag)) {
        // The old link stays where it is: some writers leave it out, and its bytes then belong to something else.
        const size_t end = std::min(endOf(directory), m_tiff.size());
        std::shift_left(m_tiff.data() + *entry, m_tiff.data() + end, kEntryLength);
        erase(end - kEntryLength, kEntryLength);
        // With three entries at offset 8, the directory ends at 46. Removing one moves the later
        // ones down, clears bytes 34 to 45 and makes the end 34, so the link is now read from
        // cleared bytes and is 0.
        put<quint16>(directory, get<quint16>(directory) - 1);
    }
}

void CExifBlock::erase(size_t offset, size_t length)
{
    // Spares the header, without which the first directory could not be found.
    if (offset >= kHeaderLength && offset < m_tiff.size())
        std::fill_n(&m_tiff[offset], std::min(length, m_tiff.size() - offset), '\0');
}

size_t CExifBlock::endOf(size_t directory) const
{
    // A two-byte count precedes the entries: three entries at offset 8 end at 8 + 2 + 36 = 46.
    return directory + 2 + kEntryLength * get<quint16>(directory);
}

quint16 CExifBlock::typeOf(size_t entry) const
{
    return get<quint16>(entry + kTypeAt);
}

CExifBlock::SValue CExifBlock::valueOf(size_t entry) const
{
    // Bytes per value, indexed by type number; unknown types get 0 and so have no length.
    constexpr std::array<size_t, 13> kWidths{0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8};
    const size_t width = typeOf(entry) < kWidths.size() ? kWidths[typeOf(entry)] : 0;
    const size_t length = width * get<quint32>(entry + kCountAt);
    // Up to four bytes lie in the entry itself, such as two shorts. One fraction needs eight, so
    // the entry holds its offset instead.
    const size_t start = length <= kValueLength ? entry + kValueAt : get<quint32>(entry + kValueAt);
    return start + length <= m_tiff.size() ? SValue{start, length} : SValue{0, 0};
}

size_t CExifBlock::reshape(size_t entry, quint16 type, quint32 count)
{
    put(entry + kTypeAt, type);
    put(entry + kCountAt, count);
    // A short fills only half of the field, and the rest must not keep old bytes.
    erase(entry + kValueAt, kValueLength);
    return entry + kValueAt;
}

} // namespace codec
