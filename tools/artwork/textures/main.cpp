// Draws the textures, masks and frames of the creative effects into <stage>/Resources.

#include "Pictures.h"

#include <QDir>
#include <QGuiApplication>
#include <QImageWriter>

#include <atomic>
#include <thread>

using namespace textures;

namespace {

/// Effects interpolate colour and alpha apart, so a clear pixel beside a visible one must have its colour.
QImage withColourBeyondEdges(const QImage& picture)
{
    // Neighbours are read from the untouched picture, so colour spreads by one pixel only and not
    // on across the clear area.
    QImage result = picture.copy();
    for (int y = 0; y < picture.height(); ++y) {
        const auto rowAt = [&](int offset) {
            return reinterpret_cast<const QRgb*>(picture.scanLine(std::clamp(y + offset, 0, picture.height() - 1)));
        };
        const std::array rows{rowAt(-1), rowAt(0), rowAt(1)};
        auto* out = reinterpret_cast<QRgb*>(result.scanLine(y));
        for (int x = 0, last = picture.width() - 1; x <= last; ++x) {
            if (qAlpha(out[x]) == 0) {
                // Alpha is the top byte, so the largest number is the most opaque pixel:
                // 0x80ff0000 beats 0x40ffffff. The mask then takes the alpha off, and the pixel
                // stays clear.
                const QRgb mostOpaque =
                    std::max({rows[0][x], rows[2][x], rows[1][std::max(x - 1, 0)], rows[1][std::min(x + 1, last)]});
                out[x] = mostOpaque & RGB_MASK;
            }
        }
    }
    return result;
}

/// Without the channels that say nothing.
QImage inLeanestFormat(QImage picture)
{
    // Undoes the multiplication by alpha, and gives rows of 32-bit pixels without padding, which
    // the single run from `first` to `end` relies on.
    picture.convertTo(QImage::Format_ARGB32);
    const auto* first = reinterpret_cast<const QRgb*>(picture.constBits());
    const auto* end = first + picture.width() * picture.height();
    if (std::any_of(first, end, [](QRgb pixel) { return qAlpha(pixel) < 255; }))
        return withColourBeyondEdges(picture);
    if (!std::all_of(first, end, [](QRgb pixel) { return qIsGray(pixel); }))
        return picture.convertToFormat(QImage::Format_RGB32);
    QImage levels(picture.size(), QImage::Format_Grayscale8);
    // Rows of 8-bit pixels are padded to four bytes, so each is fetched by itself. Any channel of
    // a grey pixel is its level; the cast keeps the lowest, blue.
    for (int y = 0; y < picture.height(); ++y, first += picture.width())
        std::transform(first, first + picture.width(), levels.scanLine(y), [](QRgb pixel) { return uchar(pixel); });
    return levels;
}

// Draws the picture and saves it under its first name; the further names become links to that
// file. Names must be parted by single blanks, as two in a row would yield an empty name.
bool write(const QDir& folder, const SPicture& picture)
{
    constexpr int kJpegQuality = 88;
    constexpr int kQuickPngCompression = 15;
    const QStringList names = picture.names.split(' ');
    // A link left here by an earlier run would otherwise be followed, and the file it points to
    // overwritten.
    QFile::remove(folder.filePath(names.first()));
    QImageWriter writer(folder.filePath(names.first()));
    if (names.first().endsWith(".jpg"))
        writer.setQuality(kJpegQuality);
    else
        writer.setCompression(kQuickPngCompression);
    bool written = writer.write(inLeanestFormat(picture.draw()));
    for (const QString& name : names.mid(1)) {
        // QFile::link does not replace an existing file.
        QFile::remove(folder.filePath(name));
        // The link stands before `written`, so it is attempted even after a failure.
        written = QFile::link(names.first(), folder.filePath(name)) && written;
    }
    if (!written)
        qCritical("Cannot write %s", qPrintable(picture.names));
    return written;
}

} // namespace

int main(int argc, char** argv)
{
    // Qt needs this object before fonts can be used.
    const QGuiApplication application(argc, argv);
    if (argc < 2) {
        qCritical("Usage: artwork_textures STAGE [PART-OF-A-NAME]");
        return 2;
    }
    const QDir folder(QDir(argv[1]).filePath("Resources"));
    folder.mkpath("Frame");

    Pictures pictures;
    // The filter looks at the whole string of names, so a further name selects a picture too.
    // Without a match nothing is drawn and the result is 0.
    for (const Pictures& table : {materials(), overlays(), lights(), filmLayers(), mouldings(), collageEdges()})
        std::ranges::copy_if(table, std::back_inserter(pictures),
                             [&](const SPicture& picture) { return argc < 3 || picture.names.contains(argv[2]); });

    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    // The number of threads may be reported as 0 when unknown, and one worker is the least that
    // gets the work done.
    std::vector<std::jthread> workers(std::max(std::thread::hardware_concurrency(), 1u));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            // The atomic counter gives each index to one worker: with 3 pictures and 2 workers, 0
            // to 2 are drawn, and 3 and 4 end the loops. The list is complete before the threads
            // start and stays unchanged, so it needs no lock.
            for (size_t index = next++; index < pictures.size(); index = next++) {
                if (!write(folder, pictures[index]))
                    failed = true;
            }
        });
    }
    // Destroying the threads joins them; `failed` is final only after that.
    workers.clear();
    return failed ? 1 : 0;
}
