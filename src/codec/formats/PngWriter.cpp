/*
 * Encodes BGR pixels of 8 or 16 bits as a PNG file in memory, with density, profile, texts and
 * time. Whatever owns memory is created before the calls into libpng, since an error jumps out of
 * them without running destructors. libpng hands its output to appendBytes(), which adds it to the
 * result.
 */
#include "codec/formats/Png.h"
#include "codec/formats/Writers.h"

#include <zlib.h>

#include <cstdio>
#include <optional>
#include <vector>

namespace codec {
namespace {

void appendBytes(png_structp png, png_bytep bytes, size_t count)
{
    bool hasRoom = true;
    try {
        static_cast<QByteArray*>(png_get_io_ptr(png))->append(reinterpret_cast<const char*>(bytes), qsizetype(count));
    } catch (const std::bad_alloc&) {
        hasRoom = false;
    }
    // png_error() jumps away, which must not happen inside the handler, where the exception is
    // still alive.
    if (!hasRoom)
        png_error(png, "There is not enough memory for the file");
}

/// Uncompressed and in UTF-8. Points into both texts.
png_text textOf(const QByteArray& keyword, const QByteArray& text)
{
    png_text entry{};
    entry.compression = PNG_ITXT_COMPRESSION_NONE;
    entry.key = const_cast<char*>(keyword.constData());
    entry.text = const_cast<char*>(text.constData());
    return entry;
}

std::optional<png_time> timeOf(const QByteArray& dateTime)
{
    png_time time{};
    // Gives the number of fields read. A text that stops after the day gives 3, and the file then
    // gets no time.
    const int count = std::sscanf(dateTime.constData(), "%4hu:%2hhu:%2hhu %2hhu:%2hhu:%2hhu", &time.year, &time.month,
                                  &time.day, &time.hour, &time.minute, &time.second);
    return count == 6 ? std::optional(time) : std::nullopt;
}

} // namespace

QByteArray encodePng(const SWriting& writing)
{
    const cv::Mat& pixels = writing.pixels;
    const cv::Size density = writing.metadata.dotsPerMeter();
    const std::optional<png_time> time = timeOf(writing.metadata.dateTime());
    const std::map<QByteArray, QByteArray> comments = writing.metadata.pngTexts();
    // Needs a name of its own, as the text entry only points to it and must find it alive when
    // libpng is called.
    const QByteArray xmpKeyword = "XML:com.adobe.xmp";
    std::vector<png_text> texts;
    texts.reserve(comments.size() + 1);
    for (const auto& [keyword, text] : comments)
        texts.push_back(textOf(keyword, text));
    if (!writing.metadata.xmp().isEmpty())
        texts.push_back(textOf(xmpKeyword, writing.metadata.xmp()));

    QByteArray bytes;
    CPng file(CPng::ETask::Write);
    const png_structp png = file.png;
    const png_infop info = file.info;
    png_set_write_fn(png, &bytes, appendBytes, nullptr);
    file.run([&] {
        png_set_compression_strategy(png, Z_FILTERED);
        png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE | PNG_FILTER_SUB | PNG_FILTER_PAETH);
        // One byte for each sample gives 8 bits, and two give 16.
        png_set_IHDR(png, info, pixels.cols, pixels.rows, int(8 * pixels.elemSize1()), PNG_COLOR_TYPE_RGB,
                     PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_BASE, PNG_FILTER_TYPE_BASE);
        png_set_pHYs(png, info, density.width, density.height, PNG_RESOLUTION_METER);
        if (!writing.profile.isEmpty())
            png_set_iCCP(png, info, "Embedded Profile", PNG_COMPRESSION_TYPE_BASE,
                         reinterpret_cast<png_const_bytep>(writing.profile.constData()), writing.profile.size());
        png_set_text(png, info, texts.data(), int(texts.size()));
        if (time)
            png_set_tIME(png, info, &*time);
        png_write_info(png, info);
        // The header is written first, because png_set_swap() takes effect only once libpng knows
        // that the samples have 16 bits. PNG stores these with the high byte first.
        png_set_bgr(png);
        png_set_swap(png);
        for (int y = 0; y < pixels.rows; ++y)
            png_write_row(png, pixels.ptr(y));
        png_write_end(png, info);
    });
    return bytes;
}

} // namespace codec
