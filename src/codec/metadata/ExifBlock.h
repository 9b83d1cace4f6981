#pragma once

#include <QByteArrayView>
#include <QtEndian>

#include <optional>
#include <span>
#include <utility>
#include <vector>

namespace codec {

inline constexpr QByteArrayView kExifSignature("Exif\0\0", 6);

/// A numerator and a denominator.
using Fraction = std::pair<qint64, qint64>;

/// The TIFF structure inside a JPEG's EXIF segment, changed in place: maker notes point into it in ways of their
/// own, so no value may move. Directories and entries are named by their offsets, and directory 0 is an empty one.
/// Reading outside the block gives 0, and writing there does nothing.
class CExifBlock
{
public:
    static constexpr quint16 kExifDirectoryTag = 0x8769;
    static constexpr quint16 kGpsDirectoryTag = 0x8825;

    /// `segment` starts with the signature.
    explicit CExifBlock(std::span<char> segment);

    std::span<char> bytes() const { return m_tiff; }

    size_t firstDirectory() const { return get<quint32>(4); }
    bool holdsFirstDirectory() const;
    /// The directory that an entry of `directory` points to.
    size_t child(size_t directory, quint16 tag) const;
    /// Where the link to the next directory lies.
    size_t endOf(size_t directory) const;
    size_t next(size_t directory) const;
    void unlinkNext(size_t directory);

    /// The values of a tag of shorts or longs; of fractions, each numerator and denominator.
    std::vector<quint32> numbers(size_t directory, quint16 tag) const;
    QByteArray text(size_t directory, quint16 tag) const;
    /// The first numerator and denominator.
    std::optional<Fraction> fraction(size_t directory, quint16 tag) const;

    /// These change a tag that is there, and add none. A text has at most three letters.
    void setNumber(size_t directory, quint16 tag, quint32 number);
    void setFraction(size_t directory, quint16 tag, const Fraction& fraction);
    void setText(size_t directory, quint16 tag, QByteArrayView text);
    /// Also unlinks the next directory.
    void remove(size_t directory, quint16 tag);

    void erase(size_t offset, size_t length);

private:
    template <typename Number>
    Number get(size_t offset) const
    {
        if (offset + sizeof(Number) > m_tiff.size())
            return 0;
        return isBigEndian() ? qFromBigEndian<Number>(&m_tiff[offset]) : qFromLittleEndian<Number>(&m_tiff[offset]);
    }

    template <typename Number>
    void put(size_t offset, Number number)
    {
        if (offset + sizeof(Number) <= m_tiff.size())
            isBigEndian() ? qToBigEndian(number, &m_tiff[offset]) : qToLittleEndian(number, &m_tiff[offset]);
    }

    bool isBigEndian() const { return m_tiff[0] == 'M'; }
    std::optional<size_t> findEntry(size_t directory, quint16 tag) const;
    quint16 typeOf(size_t entry) const;
    struct SValue
    {
        size_t start;
        size_t length;
    };
    /// Without any length when it claims to lie beyond the end.
    SValue valueOf(size_t entry) const;
    /// Gives the entry this type and count, and tells where its cleared value lies.
    size_t reshape(size_t entry, quint16 type, quint32 count);

    std::span<char> m_tiff;
};

} // namespace codec
