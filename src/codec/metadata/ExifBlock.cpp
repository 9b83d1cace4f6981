#include "codec/metadata/ExifBlock.h"

#include <algorithm>
#include <array>
#include <limits>

namespace codec {
namespace {

constexpr size_t kHeaderLength = 8;
constexpr size_t kEntryLength = 12;
constexpr size_t kTypeAt = 2;
constexpr size_t kCountAt = 4;
constexpr size_t kValueAt = 8;
constexpr size_t kValueLength = 4;

enum EType : quint16 { Ascii = 2, Short = 3, Long = 4, Rational = 5 };

} // namespace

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

std::set<size_t> CExifBlock::harmfulTags() const
{
    constexpr quint16 kOrientationTag = 0x0112;
    constexpr quint16 kMakerNoteTag = 0x927C;
    constexpr quint16 kInteropDirectoryTag = 0xA005;

    std::set<size_t> harmful;
    std::vector<size_t> directories{firstDirectory()};
    std::vector<bool> isListed(m_tiff.size());
    for (size_t index = 0; index < directories.size(); ++index) {
        const size_t end = endOf(directories[index]);
        for (size_t entry = directories[index] + 2; entry < end; entry += kEntryLength) {
            const quint16 tag = get<quint16>(entry);
            const size_t length = valueLengthOf(entry);
            // It copies beyond the end of a note, and takes two bytes for the orientation.
            if (tag == kMakerNoteTag || (tag == kOrientationTag && length < 2))
                harmful.insert(entry);
            if (tag != kExifDirectoryTag && tag != kGpsDirectoryTag && tag != kInteropDirectoryTag)
                continue;
            const size_t value = entry + kValueAt;
            const size_t child = get<quint32>(length <= kValueLength ? value : get<quint32>(value));
            // Of a directory that is cut off, it may read an entry too many.
            if (endOf(child) > m_tiff.size()) {
                harmful.insert(entry);
            } else if (!isListed[child]) {
                isListed[child] = true;
                directories.push_back(child);
            }
        }
    }
    return harmful;
}

std::optional<size_t> CExifBlock::findEntry(size_t directory, quint16 tag) const
{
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
    if (!entry)
        return {};
    const quint16 type = get<quint16>(*entry + kTypeAt);
    const size_t width = type == Short ? 2 : 4;
    const size_t length = width * get<quint32>(*entry + kCountAt) * (type == Rational ? 2 : 1);
    const size_t start = length <= kValueLength ? *entry + kValueAt : get<quint32>(*entry + kValueAt);
    if (type < Short || type > Rational || start + length > m_tiff.size())
        return {};
    std::vector<quint32> values;
    for (size_t at = start; at < start + length; at += width)
        values.push_back(type == Short ? get<quint16>(at) : get<quint32>(at));
    return values;
}

void CExifBlock::setNumber(size_t directory, quint16 tag, quint32 number)
{
    const auto entry = findEntry(directory, tag);
    if (entry && number <= std::numeric_limits<quint16>::max())
        put(reshape(*entry, Short, 1), quint16(number));
    else if (entry)
        put(reshape(*entry, Long, 1), number);
}

void CExifBlock::setText(size_t directory, quint16 tag, QByteArrayView text)
{
    text = text.first(std::min<qsizetype>(text.size(), kValueLength - 1));
    if (const auto entry = findEntry(directory, tag))
        std::ranges::copy(text, &m_tiff[reshape(*entry, Ascii, text.size() + 1)]);
}

void CExifBlock::remove(size_t directory, quint16 tag)
{
    while (const auto entry = findEntry(directory, tag)) {
        // The old link stays where it is: some writers leave it out, and its bytes then belong to something else.
        const size_t end = std::min(endOf(directory), m_tiff.size());
        std::shift_left(m_tiff.data() + *entry, m_tiff.data() + end, kEntryLength);
        erase(end - kEntryLength, kEntryLength);
        put<quint16>(directory, get<quint16>(directory) - 1);
    }
}

void CExifBlock::erase(size_t offset, size_t length)
{
    if (offset >= kHeaderLength && offset < m_tiff.size())
        std::fill_n(&m_tiff[offset], std::min(length, m_tiff.size() - offset), '\0');
}

size_t CExifBlock::endOf(size_t directory) const
{
    return directory + 2 + kEntryLength * get<quint16>(directory);
}

size_t CExifBlock::valueLengthOf(size_t entry) const
{
    constexpr std::array<size_t, 13> kWidths{0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8};
    const quint16 type = get<quint16>(entry + kTypeAt);
    return type < kWidths.size() ? kWidths[type] * get<quint32>(entry + kCountAt) : 0;
}

size_t CExifBlock::reshape(size_t entry, quint16 type, quint32 count)
{
    put(entry + kTypeAt, type);
    put(entry + kCountAt, count);
    erase(entry + kValueAt, kValueLength);
    return entry + kValueAt;
}

} // namespace codec
