#include "reader/ExrFile.h"

#include <ImathBox.h>
#include <ImfChannelList.h>
#include <ImfFrameBuffer.h>
#include <ImfHeader.h>
#include <ImfIO.h>
#include <ImfInputFile.h>
#include <ImfRgbaFile.h>
#include <ImfThreading.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <future>
#include <new>
#include <span>
#include <stdexcept>
#include <thread>
#include <vector>

namespace reader {
namespace {

constexpr std::array kNames{"B", "G", "R"};
/// Rows are packed together in blocks of up to so many.
constexpr int64_t kRowsOfLargestBlock = 256;
/// In memory at a time, several times over.
constexpr int64_t kMostBytes = 64 << 20;

class CStream : public Imf::IStream
{
public:
    CStream(std::streambuf& file, int64_t length) : IStream(""), m_file(file), m_length(length) { seekg(0); }

    bool read(char* bytes, int count) override
    {
        if (m_file.sgetn(bytes, count) != count) {
            m_endedEarly = true;
            throw std::runtime_error("The file ends early");
        }
        // The number behind an attribute's type is a length, for which the library takes memory before it reads on.
        if (m_isBehindText && count == 4 && lengthIn(bytes) > m_length)
            throw std::runtime_error("An attribute is longer than the file");
        m_isBehindText = count == 1 && *bytes == 0;
        return int64_t(tellg()) < m_length;
    }
    uint64_t tellg() override { return uint64_t(m_file.pubseekoff(0, std::ios::cur)); }
    void seekg(uint64_t position) override
    {
        m_isBehindText = false;
        if (m_file.pubseekpos(std::streamoff(position)) < 0)
            throw std::runtime_error("The file ends early");
    }

    /// Release 3.3 catches what `read` throws, and may leave the rest of a block black. While it opens a file that is
    /// no harm: there it reads beyond the end of whole ones too.
    template <typename Read>
    void readPixels(Read read)
    {
        m_endedEarly = false;
        read();
        if (m_endedEarly)
            throw std::runtime_error("The file ends early");
    }

private:
    static int64_t lengthIn(const char* bytes)
    {
        int64_t length = 0;
        for (int place = 3; place >= 0; --place)
            length = length << 8 | uint8_t(bytes[place]);
        return length;
    }

    std::streambuf& m_file;
    const int64_t m_length;
    bool m_isBehindText = false;
    bool m_endedEarly = false;
};

/// The type of the three, or none where they are no plain colours.
Imf::PixelType typeOfRgb(const Imf::ChannelList& channels)
{
    const auto typeOf = [&](const char* name) {
        const Imf::Channel* channel = channels.findChannel(name);
        return channel && channel->type != Imf::UINT ? channel->type : Imf::NUM_PIXELTYPES;
    };
    const bool bAlike = typeOf("R") == typeOf("G") && typeOf("R") == typeOf("B");
    return bAlike ? typeOf("R") : Imf::NUM_PIXELTYPES;
}

bool holdsLuminanceAndChroma(const Imf::ChannelList& channels)
{
    return channels.findChannel("Y") && channels.findChannel("RY") && channels.findChannel("BY");
}

/// The first one.
Imf::Header readHeader(Imf::IStream& file)
{
    std::array<char, 8> start;
    file.read(start.data(), start.size());
    int versionAndFlags = 0;
    std::memcpy(&versionAndFlags, &start[4], sizeof versionAndFlags);
    Imf::Header header;
    header.readFrom(file, versionAndFlags);
    file.seekg(0);
    return header;
}

/// Of a tile, or of the rows that are packed together. A crafted file may claim more than an integer holds.
double bytesPerBlock(const Imf::Header& header)
{
    constexpr double kRowsOfOtherBlocks = 32;
    double pixel = 0;
    for (auto channel = header.channels().begin(); channel != header.channels().end(); ++channel)
        pixel += channel.channel().type == Imf::HALF ? 2 : 4;
    if (header.hasTileDescription())
        return pixel * header.tileDescription().xSize * header.tileDescription().ySize;
    const Imath::Box2i& window = header.dataWindow();
    const double rows = header.compression() == Imf::DWAB_COMPRESSION ? kRowsOfLargestBlock : kRowsOfOtherBlocks;
    return pixel * (double(window.max.x) - window.min.x + 1) * rows;
}

/// More decode a large picture sooner, but tiles may be large, and a picture may have thousands of channels.
int threadsFor(const Imf::Header& header, uint64_t memory)
{
    constexpr double kMostThreads = 8;
    // Each holds two blocks up to five times over, and there are the picture's rows as well.
    constexpr double kBlocksPerThread = 12;
    const Imf::PixelType type = typeOfRgb(header.channels());
    const bool bOnlyCopied = header.compression() == Imf::NO_COMPRESSION && type == Imf::HALF;
    // Luminance and chroma are put together row by row.
    if (bOnlyCopied || type == Imf::NUM_PIXELTYPES)
        return 0;
    return int(std::min({kMostThreads, double(std::thread::hardware_concurrency()),
                         double(memory) / kBlocksPerThread / std::max(bytesPerBlock(header), 1.0)}));
}

} // namespace

/// Its rows from the first to the last.
class CExrFile::CPicture
{
public:
    CPicture(std::streambuf& file, int64_t length, uint64_t memory)
        : m_stream(file, length), m_iThreads(threadsFor(readHeader(m_stream), memory)), m_file(m_stream, m_iThreads)
    {
        Imf::setGlobalThreadCount(m_iThreads);
        if (m_type != Imf::NUM_PIXELTYPES)
            return;
        if (!holdsLuminanceAndChroma(m_file.header().channels()))
            throw std::runtime_error("The file holds no colour picture");
        m_type = Imf::HALF;
        m_stream.seekg(0);
        m_pConverted = std::make_unique<Imf::RgbaInputFile>(m_stream);
    }

    int64_t width() const { return int64_t(m_window.max.x) - m_window.min.x + 1; }
    int64_t height() const { return int64_t(m_window.max.y) - m_window.min.y + 1; }
    int bits() const { return m_type == Imf::HALF ? 16 : 32; }
    int64_t rowLength() const { return width() * int64_t(kNames.size()) * bits() / 8; }

    /// So many that they stay in the processor's cache. None behind the last.
    std::span<const char> nextRows()
    {
        constexpr int64_t kEnough = 1 << 20;
        if (m_iTold == m_rows.count) {
            m_rows = m_next.valid() ? m_next.get() : read();
            m_iTold = 0;
            // While these are on their way.
            m_next = std::async([this] { return read(); });
        }
        const int64_t count = std::min(std::max<int64_t>(kEnough / rowLength(), 1), m_rows.count - m_iTold);
        const char* start = m_rows.samples.get() + m_iTold * rowLength();
        m_iTold += count;
        return {start, size_t(count * rowLength())};
    }

private:
    struct SRows
    {
        int64_t count = 0;
        std::unique_ptr<char[]> samples;
    };

    /// Whole blocks, and some for each thread, unless the rows are too long for that.
    SRows read()
    {
        const bool bLargeBlocks = m_file.header().compression() == Imf::DWAB_COMPRESSION;
        const int64_t count =
            std::min({kRowsOfLargestBlock * (bLargeBlocks ? std::max(m_iThreads, 1) : 1),
                      std::max<int64_t>(kMostBytes / rowLength(), 1), int64_t(m_window.max.y) + 1 - m_iNext});
        SRows rows{count, std::make_unique_for_overwrite<char[]>(size_t(count * rowLength()))};
        if (count > 0)
            m_stream.readPixels([&] { m_pConverted ? convert(rows) : copy(rows); });
        m_iNext += count;
        return rows;
    }

    void copy(SRows& rows)
    {
        const size_t sample = size_t(bits()) / 8;
        Imf::FrameBuffer target;
        for (size_t channel = 0; channel < kNames.size(); ++channel)
            target.insert(kNames[channel], Imf::Slice::Make(m_type, rows.samples.get() + sample * channel,
                                                            Imath::V2i(m_window.min.x, int(m_iNext)), width(),
                                                            rows.count, sample * kNames.size()));
        m_file.setFrameBuffer(target);
        m_file.readPixels(int(m_iNext), int(m_iNext + rows.count - 1));
    }

    void convert(SRows& rows)
    {
        std::vector<Imf::Rgba> colors(m_window.max.x - m_window.min.x + 1);
        // Every row goes to the same place.
        m_pConverted->setFrameBuffer(colors.data() - m_window.min.x, 1, 0);
        auto* sample = reinterpret_cast<half*>(rows.samples.get());
        for (int64_t y = m_iNext; y < m_iNext + rows.count; ++y) {
            m_pConverted->readPixels(int(y));
            for (const Imf::Rgba& color : colors) {
                *sample++ = color.b;
                *sample++ = color.g;
                *sample++ = color.r;
            }
        }
    }

    CStream m_stream;
    const int m_iThreads;
    Imf::InputFile m_file;
    const Imath::Box2i m_window = m_file.header().dataWindow();
    Imf::PixelType m_type = typeOfRgb(m_file.header().channels());
    /// For luminance and chroma.
    std::unique_ptr<Imf::RgbaInputFile> m_pConverted;
    int64_t m_iNext = m_window.min.y;
    SRows m_rows;
    /// How many of these have been handed out.
    int64_t m_iTold = 0;
    std::future<SRows> m_next;
};

CExrFile::CExrFile(std::streambuf& file, int64_t length, uint64_t memory)
    : m_file(file), m_length(length), m_memory(memory)
{}
CExrFile::~CExrFile() = default;

int64_t CExrFile::pixels() const
{
    return m_pPicture ? m_pPicture->width() * m_pPicture->height() : 0;
}

void CExrFile::answer(const SQuestion& question, const Teller& tell)
try {
    if (!m_pPicture)
        m_pPicture = std::make_unique<CPicture>(m_file, m_length, m_memory);
    SAnswer answer{.width = int32_t(m_pPicture->width()),
                   .height = int32_t(m_pPicture->height()),
                   .channels = int32_t(kNames.size()),
                   .bits = m_pPicture->bits()};
    if (question.about == EQuestion::ExrSize)
        return tell(answer, nullptr);

    const std::span<const char> rows = m_pPicture->nextRows();
    answer.height = int32_t(rows.size() / size_t(m_pPicture->rowLength()));
    answer.bytes = rows.size();
    tell(answer, rows.data());
} catch (const std::bad_alloc&) {
    throw;
} catch (const std::exception&) {
    tell({.outcome = EOutcome::Failed}, nullptr);
}

} // namespace reader
