#include "codec/formats/Readers.h"

#include <ImathBox.h>
#include <ImfChannelList.h>
#include <ImfFrameBuffer.h>
#include <ImfHeader.h>
#include <ImfIO.h>
#include <ImfInputFile.h>
#include <ImfRgbaFile.h>
#include <QtEndian>

#include <algorithm>
#include <array>
#include <limits>
#include <stdexcept>
#include <vector>

namespace codec {
namespace {

/// More than even a blank picture achieves.
constexpr int kMostPixelsPerByte = 2'000;

class CStream : public Imf::IStream
{
public:
    explicit CStream(QIODevice& file) : IStream(""), m_file(file) {}

    bool read(char* bytes, int count) override
    {
        if (m_file.read(bytes, count) != count)
            throw std::runtime_error("The file ends early");
        return !m_file.atEnd();
    }
    uint64_t tellg() override { return uint64_t(m_file.pos()); }
    void seekg(uint64_t position) override { m_file.seek(qint64(position)); }

private:
    QIODevice& m_file;
};

template <typename Number>
Number readNumber(QIODevice& file)
{
    Number number = 0;
    if (file.read(reinterpret_cast<char*>(&number), sizeof number) != sizeof number)
        throw std::runtime_error("The header is cut");
    return qFromLittleEndian(number);
}

QByteArray readName(QIODevice& file)
{
    constexpr int kLongestName = 255;
    QByteArray name;
    for (char letter = readNumber<char>(file); letter != 0; letter = readNumber<char>(file)) {
        if (name.size() == kLongestName)
            throw std::runtime_error("The header is damaged");
        name += letter;
    }
    return name;
}

/// Of a data window, from its first and last column and row.
cv::Size readSize(QIODevice& file)
{
    const qint64 left = readNumber<qint32>(file);
    const qint64 top = readNumber<qint32>(file);
    const qint64 width = readNumber<qint32>(file) - left + 1;
    const qint64 height = readNumber<qint32>(file) - top + 1;
    constexpr qint64 kMost = std::numeric_limits<int>::max();
    return {int(std::clamp<qint64>(width, 0, kMost)), int(std::clamp<qint64>(height, 0, kMost))};
}

/// The size of the first part. The library takes memory for whatever an attribute or a data window claims, so each
/// part is looked at before the library is.
cv::Size checkHeaders(const SReading& reading)
{
    constexpr int kFlags = 4;
    constexpr quint32 kHasParts = 0x1000;
    QIODevice& file = reading.file;
    file.seek(kFlags);
    const bool hasParts = readNumber<quint32>(file) & kHasParts;
    cv::Size first;
    QByteArray name = readName(file);
    do {
        for (; !name.isEmpty(); name = readName(file)) {
            readName(file); // The attribute's type.
            const qint64 length = readNumber<quint32>(file);
            const qint64 end = file.pos() + length;
            if (end >= file.size())
                throw std::runtime_error("An attribute is longer than the file");
            if (name == "dataWindow" && first.empty())
                first = readSize(file);
            file.seek(end);
        }
        // An empty header follows the last.
        name = hasParts ? readName(file) : QByteArray();
    } while (!name.isEmpty());
    file.seek(0);
    return first;
}

bool holdsRgb(const Imf::ChannelList& channels)
{
    const Imf::Channel* red = channels.findChannel("R");
    const Imf::Channel* green = channels.findChannel("G");
    const Imf::Channel* blue = channels.findChannel("B");
    return red && green && blue && red->type != Imf::UINT && red->type == green->type && red->type == blue->type;
}

bool holdsLuminanceAndChroma(const Imf::ChannelList& channels)
{
    return channels.findChannel("Y") && channels.findChannel("RY") && channels.findChannel("BY");
}

void readRgb(Imf::InputFile& file, cv::Mat rows)
{
    const Imath::Box2i& window = file.header().dataWindow();
    Imf::FrameBuffer samples;
    const std::array names{"B", "G", "R"};
    for (size_t channel = 0; channel < names.size(); ++channel)
        samples.insert(names[channel],
                       Imf::Slice::Make(Imf::FLOAT, rows.ptr<float>() + channel, window, rows.elemSize(), rows.step));
    file.setFrameBuffer(samples);
    file.readPixels(window.min.y, window.max.y);
}

void readLuminanceAndChroma(Imf::IStream& stream, cv::Mat rows)
{
    Imf::RgbaInputFile file(stream);
    const Imath::Box2i window = file.dataWindow();
    std::vector<Imf::Rgba> row(rows.cols);
    for (int y = 0; y < rows.rows; ++y) {
        // Every row goes to the same place.
        file.setFrameBuffer(row.data() - window.min.x, 1, 0);
        file.readPixels(window.min.y + y);
        std::ranges::transform(row, rows.ptr<cv::Vec3f>(y),
                               [](const Imf::Rgba& color) { return cv::Vec3f(color.b, color.g, color.r); });
    }
}

} // namespace

SPicture readExr(const SReading& reading)
{
    const cv::Size size = checkHeaders(reading);
    reading.claim(size, kMostPixelsPerByte);
    CStream stream(reading.file);
    Imf::InputFile file(stream);
    const Imf::ChannelList& channels = file.header().channels();
    const bool isRgb = holdsRgb(channels);
    if (!isRgb && !holdsLuminanceAndChroma(channels))
        throw std::runtime_error("The file holds no colour picture");
    SPicture picture(pixel::createImageOfType(size, CV_32FC3));
    if (isRgb) {
        readRgb(file, picture.pixels());
    } else {
        stream.seekg(0);
        readLuminanceAndChroma(stream, picture.pixels());
    }
    return picture;
}

} // namespace codec
