#include "codec/Library.h"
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
#include <openexr.h>

#include <algorithm>
#include <array>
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

private:
    QIODevice& m_file;
    bool m_isBehindText = false;
};

/// Of an `exr_attr_box2i_t` or an `Imath::Box2i`.
template <typename Window>
cv::Size sizeOf(const Window& window)
{
    const auto length = [](int first, int last) { return cv::saturate_cast<int>(int64_t(last) - first + 1); };
    return {length(window.min.x, window.max.x), length(window.min.y, window.max.y)};
}

struct SHeaderSource
{
    QIODevice& file;
    bool isSound = true;
};

/// The size of the first part. The C half of the library holds every length in the headers against the file's; the
/// other half takes memory for whatever they claim.
cv::Size checkHeaders(QIODevice& file)
{
    SHeaderSource source{file};
    exr_context_initializer_t access = EXR_DEFAULT_CONTEXT_INITIALIZER;
    access.user_data = &source;
    access.size_fn = [](exr_const_context_t, void* data) {
        return int64_t(static_cast<SHeaderSource*>(data)->file.size());
    };
    access.read_fn = [](exr_const_context_t, void* data, void* bytes, uint64_t count, uint64_t offset,
                        exr_stream_error_func_ptr_t) {
        QIODevice& file = static_cast<SHeaderSource*>(data)->file;
        return int64_t(file.seek(qint64(offset)) ? file.read(static_cast<char*>(bytes), qint64(count)) : -1);
    };
    // It goes on after most errors.
    access.error_handler_fn = [](exr_const_context_t context, exr_result_t, const char* text) {
        void* data = nullptr;
        exr_get_user_data(context, &data);
        static_cast<SHeaderSource*>(data)->isSound = false;
        reportMessage("EXR", text);
    };

    exr_context_t headers = nullptr;
    exr_attr_box2i_t window{};
    const bool isRead = exr_start_read(&headers, "picture", &access) == EXR_ERR_SUCCESS &&
                        exr_get_data_window(headers, 0, &window) == EXR_ERR_SUCCESS;
    exr_finish(&headers);
    if (!isRead || !source.isSound)
        throw std::runtime_error("The header is damaged");
    return sizeOf(window);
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
    const cv::Size size = checkHeaders(reading.file);
    reading.claim(size, kMostPixelsPerByte);
    reading.file.seek(0);
    CStream stream(reading.file);
    Imf::InputFile file(stream);
    // A false length may end the headers early for the C half, which then makes up a window.
    if (sizeOf(file.header().dataWindow()) != size)
        throw std::runtime_error("The header is ambiguous");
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
