#pragma once

#include <QByteArray>

#include <map>
#include <memory>
#include <vector>

namespace test {

/// One little-endian TIFF directory, from which TIFF files, DNG files and EXIF segments are made without the
/// libraries under test.
class CTiffBuilder
{
public:
    using Fraction = std::pair<int, int>;

    CTiffBuilder& bytes(int tag, const QByteArray& values);
    CTiffBuilder& blob(int tag, const QByteArray& values);
    CTiffBuilder& text(int tag, const QByteArray& value);
    CTiffBuilder& shorts(int tag, const std::vector<int>& values);
    CTiffBuilder& longs(int tag, const std::vector<int>& values);
    CTiffBuilder& fractions(int tag, const std::vector<Fraction>& values, bool isSigned = false);
    CTiffBuilder& directory(int tag, const CTiffBuilder& child);
    /// The tags that describe one strip of pixels, which comes last in the file.
    CTiffBuilder& strip(int width, int height, int channels, int bits, int photometric, const QByteArray& data);

    QByteArray file() const;

private:
    struct SEntry
    {
        int type;
        qsizetype count;
        QByteArray data;
        std::shared_ptr<CTiffBuilder> child = {};
    };

    void appendTo(QByteArray& file) const;

    std::map<int, SEntry> m_entries;
    QByteArray m_strip;
};

} // namespace test
