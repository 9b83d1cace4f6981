#include "codec/formats/Readers.h"

#include <ImathBox.h>
#include <ImfChannelList.h>
#include <ImfFrameBuffer.h>
#include <ImfHeader.h>
#include <ImfIO.h>
#include <ImfInputFile.h>
#include <ImfRgbaFile.h>
#include <QtEndian>
#include <opencv2/core.hpp>

#include <algorithm>
#include <array>
#include <functional>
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
        if (m_file.read(bytes, count) != count) {
            m_endedEarly = true;
            throw std::runtime_error("The file ends early");
        }
        // The number behind an attribute's type is a length, for which the library takes memory before it reads on.
        if (m_isBehindText && count == 4 && qFromLittleEndian<quint32>(bytes) > m_file.size())
            throw std::runtime_error("An attribute is longer than the file");
        m_isBehindText = count == 1 && *bytes == 0;
        return !m_file.atEnd();
    }
    uint64_t tellg() override { return uint64_t(m_file.pos()); }
    void seekg(uint64_t position) override
    {
        m_isBehindText = false;
        if (!m_file.seek(qint64(position)))
            throw std::runtime_error("The file ends early");
    }

    /// Release 3.3 catches what `read` throws, and may leave the rest of a block black. While it opens a file that is
    /// no harm: there it reads beyond the end of whole ones too.
    void readPixels(const std::function<void()>& read)
    {
        m_endedEarly = false;
        read();
        if (m_endedEarly)
            throw std::runtime_error("The file ends early");
    }

private:
    QIODevice& m_file;
    bool m_isBehindText = false;
    bool m_endedEarly = false;
};

cv::Size sizeOf(const Imath::Box2i& window)
{
    const auto length = [](int first, int last) { return cv::saturate_cast<int>(int64_t(last) - first + 1); };
    return {length(window.min.x, window.max.x), length(window.min.y, window.max.y)};
}

/// The first one. To open the file, the library would take memory for each row and for the whole tile that it claims.
Imf::Header readHeader(Imf::IStream& file)
{
    constexpr int kVersion = 4;
    std::array<char, 4> version;
    file.seekg(kVersion);
    file.read(version.data(), version.size());
    int versionAndFlags = qFromLittleEndian<qint32>(version.data());
    Imf::Header header;
    header.readFrom(file, versionAndFlags);
    return header;
}

/// Another program may have replaced the file since its size was read.
void expectSize(const Imath::Box2i& window, cv::Size size)
{
    if (sizeOf(window) != size)
        throw std::runtime_error("The file has changed");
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

void readRgb(CStream& stream, Imf::InputFile& file, cv::Mat rows)
{
    const Imath::Box2i& window = file.header().dataWindow();
    expectSize(window, rows.size());
    Imf::FrameBuffer samples;
    const std::array names{"B", "G", "R"};
    for (size_t channel = 0; channel < names.size(); ++channel)
        samples.insert(names[channel],
                       Imf::Slice::Make(Imf::FLOAT, rows.ptr<float>() + channel, window, rows.elemSize(), rows.step));
    file.setFrameBuffer(samples);
    stream.readPixels([&] { file.readPixels(window.min.y, window.max.y); });
}

void readLuminanceAndChroma(CStream& stream, cv::Mat rows)
{
    Imf::RgbaInputFile file(stream);
    const Imath::Box2i window = file.dataWindow();
    expectSize(window, rows.size());
    std::vector<Imf::Rgba> row(rows.cols);
    for (int y = 0; y < rows.rows; ++y) {
        // Every row goes to the same place.
        file.setFrameBuffer(row.data() - window.min.x, 1, 0);
        stream.readPixels([&] { file.readPixels(window.min.y + y); });
        std::ranges::transform(row, rows.ptr<cv::Vec3f>(y),
                               [](const Imf::Rgba& color) { return cv::Vec3f(color.b, color.g, color.r); });
    }
}

} // namespace

SPicture readExr(const SReading& reading)
{
    CStream stream(reading.file);
    const Imf::Header header = readHeader(stream);
    const cv::Size size = sizeOf(header.dataWindow());
    reading.claim(size, kMostPixelsPerByte);
    if (header.hasTileDescription())
        reading.claim(cv::Size2d(header.tileDescription().xSize, header.tileDescription().ySize), kMostPixelsPerByte);
    stream.seekg(0);
    Imf::InputFile file(stream);
    const Imf::ChannelList& channels = file.header().channels();
    const bool isRgb = holdsRgb(channels);
    if (!isRgb && !holdsLuminanceAndChroma(channels))
        throw std::runtime_error("The file holds no colour picture");
    SPicture picture(pixel::createImageOfType(size, CV_32FC3));
    if (isRgb) {
        readRgb(stream, file, picture.pixels());
    } else {
        stream.seekg(0);
        readLuminanceAndChroma(stream, picture.pixels());
    }
    return picture;
}

} // namespace codec
