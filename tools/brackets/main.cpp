// Merges every bracketed set below a folder, with and without ghost removal, and lays out what differs.

#include "hdr/merge/Merge.h"
#include "hdr/merge/exposures/SampleLevels.h"
#include "hdr/tone/ToneMapping.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QImageReader>
#include <opencv2/imgproc.hpp>

#include <cstdio>
#include <map>

namespace {

/// As the editor merges them by default.
constexpr int kLongSide = 3000;
constexpr int kThumbnailSide = 600;
constexpr size_t kRowsPerSheet = 8;

struct SChange
{
    std::string name;
    /// The largest difference in any place, in levels.
    double levels;
    /// Before, after, and where they differ.
    cv::Mat row;
};

/// The pictures of a folder whose names agree up to the last dash, or that have none.
std::map<QString, QStringList> setsBelow(const QString& folder, const QString& out)
{
    // For example, trip/a-1.jpg and trip/a-2.jpg go to "trip/a", and trip/b.jpg goes to "trip".
    // Cutting at the later of dash and slash keeps a dash in a folder's name from shortening the
    // path.
    std::map<QString, QStringList> sets;
    QStringList patterns;
    for (const QByteArray& format : QImageReader::supportedImageFormats())
        patterns << "*." + format;
    QDirIterator files(folder, patterns, QDir::Files, QDirIterator::Subdirectories);
    // Names are relative to the folder's parent, so even a file directly in the folder has a slash
    // to cut at.
    const QDir parent(QFileInfo(folder).absolutePath());
    while (files.hasNext()) {
        const QString path = files.next();
        const QString name = parent.relativeFilePath(path);
        // The results of an earlier run may lie below the folder. The added slash keeps a
        // neighbour such as "out2" from being taken for "out".
        if (!path.startsWith(out + '/'))
            sets[name.left(std::max(name.lastIndexOf('-'), name.lastIndexOf('/')))] << path;
    }
    return sets;
}

// Converts in place and returns a Mat that borrows the pixels, so `picture` has to outlive it.
cv::Mat view(QImage& picture)
{
    picture.convertTo(QImage::Format_BGR888);
    return {picture.height(), picture.width(), CV_8UC3, picture.bits(), size_t(picture.bytesPerLine())};
}

void save(const cv::Mat& picture, const QString& path)
{
    if (!QImage(picture.data, picture.cols, picture.rows, qsizetype(picture.step), QImage::Format_BGR888).save(path))
        qFatal("Cannot write %s", qPrintable(path));
}

cv::Mat load(const QString& path)
{
    QImageReader reader(path);
    reader.setAutoTransform(true);
    QImage picture = reader.read();
    // An unreadable file still takes its place in the set, as an empty Mat.
    return picture.isNull() ? cv::Mat() : hdr::reducedCopy(view(picture), kLongSide);
}

/// Shown by the Balancer, with the settings that the editor starts on.
cv::Mat merged(hdr::MergeData* merger, cv::Size size)
{
    hdr::SToneJob job;
    job.planes = {cv::Mat1f(size), cv::Mat1f(size), cv::Mat1f(size)};
    job.lum.create(size);
    // The range from hmMergeN feeds hmCalculateFactor, whose extremes go into the job for XDll, so
    // the three calls keep this order. A new job for each call gives the plain and the ghost-free
    // result pixels of their own.
    float range = 0;
    hdr::hmMergeN(merger, job.planes, &range, {});
    job.extremes = hdr::hmCalculateFactor(range, job.planes, job.lum).extremes;
    job.strengthF = 0.42F;
    job.d = 0.55F;
    job.out8.create(size);
    hdr::XDll(job, hdr::SToneTables::forBalancer());
    return job.out8;
}

SChange compare(const QString& name, const cv::Mat& before, const cv::Mat& after)
{
    const cv::Mat first = hdr::reducedCopy(before, kThumbnailSide);
    cv::Mat second = hdr::reducedCopy(after, kThumbnailSide);
    // A picture from an earlier run may have another size, and absdiff needs equal ones.
    cv::resize(second, second, first.size());
    cv::Mat difference;
    cv::absdiff(first, second, difference);
    SChange change{name.toStdString(), cv::norm(difference, cv::NORM_INF), {}};
    // Differences are shown four times as strong: 10 levels appear as 40, and 64 or more saturate
    // at 255.
    cv::hconcat(std::vector<cv::Mat>{first, second, difference * 4}, change.row);
    return change;
}

void layOut(std::vector<SChange> changes, QDir out, const QString& title)
{
    // This run may fill fewer sheets than the last one, whose leftovers would then pass for
    // current results.
    for (const QString& old : out.entryList({title + "-*.jpg"}))
        out.remove(old);
    std::erase_if(changes, [](const SChange& change) { return change.levels == 0; });
    // Largest change first; equal ones keep the order in which they were compared.
    std::ranges::stable_sort(changes, std::greater(), &SChange::levels);
    for (size_t first = 0; first < changes.size(); first += kRowsPerSheet) {
        cv::Mat sheet;
        for (size_t index = first; index < std::min(first + kRowsPerSheet, changes.size()); ++index) {
            auto& [name, levels, row] = changes[index];
            // Adds 24 pixels on top for the caption, and black on the right up to a width of 1800:
            // three upright panes of 400 get 600 more. push_back needs rows of one width.
            cv::copyMakeBorder(row, row, 24, 0, 0, 3 * kThumbnailSide - row.cols, cv::BORDER_CONSTANT);
            cv::putText(row, cv::format("%s: %.0f levels", name.c_str(), levels), {4, 18}, cv::FONT_HERSHEY_SIMPLEX,
                        0.6, cv::Scalar::all(255), 1, cv::LINE_AA);
            sheet.push_back(row);
        }
        save(sheet, out.filePath(QStringLiteral("%1-%2.jpg").arg(title).arg(first / kRowsPerSheet + 1)));
    }
}

} // namespace

int main(int count, char** arguments)
{
    const QCoreApplication application(count, arguments);
    // Checked from left to right, so OUT is created only once FOLDER is known to be a folder.
    if (count != 3 || !QFileInfo(arguments[1]).isDir() || !QDir().mkpath(arguments[2])) {
        std::fputs("Usage: brackets FOLDER OUT\n", stderr);
        return 2;
    }
    // Has to follow mkpath, as the canonical path of a missing folder is empty. setsBelow compares
    // it with paths below the canonical FOLDER.
    const QString out = QFileInfo(arguments[2]).canonicalFilePath();
    // Zero lifts Qt's limit on the memory for one picture, which large photographs can exceed.
    QImageReader::setAllocationLimit(0);

    std::vector<SChange> byGhostRemoval;
    std::vector<SChange> sinceLastRun;
    for (const auto& [name, paths] : setsBelow(QFileInfo(arguments[1]).canonicalFilePath(), out)) {
        std::vector<cv::Mat> brackets(paths.size());
        std::ranges::transform(paths, brackets.begin(), load);
        const hdr::Merger merger = hdr::hmCreateMerger(brackets);
        if (!merger || brackets.size() < 2) {
            std::printf("%s: no set of pictures of one size\n", qPrintable(name));
            continue;
        }
        cv::Size size = brackets[0].size();
        // Takes `size` by pointer, so the merges below use what it holds after the alignment. A
        // result other than kMergeOk is only reported, and the set is merged all the same.
        const int aligned = hdr::hmAlign(merger.get(), &size, {});
        hdr::hmSetCurve(merger.get(), hdr::kSrgbResponse);
        const cv::Mat plain = merged(merger.get(), size);
        // The plain merge has to come before this: ghost removal works on the same merger, and
        // nothing here takes it back.
        hdr::hmAntiGhost(merger.get());
        const cv::Mat ghostFree = merged(merger.get(), size);
        byGhostRemoval.push_back(compare(name, plain, ghostFree));
        std::printf("%s: %zu pictures, %s, ghost removal changes %.0f levels\n", qPrintable(name), brackets.size(),
                    aligned == hdr::kMergeOk ? "aligned" : "not all aligned", byGhostRemoval.back().levels);

        for (const auto& [picture, suffix] : {std::pair(plain, "-plain"), std::pair(ghostFree, "-ghost-free")}) {
            const QString path = out + '/' + QString(name).replace('/', '_') + suffix + ".png";
            // Read before save() overwrites it. On a first run there is no earlier picture, and
            // nothing is compared.
            if (QImage earlier(path); !earlier.isNull())
                sinceLastRun.push_back(compare(name + suffix, view(earlier), picture));
            save(picture, path);
        }
    }
    layOut(byGhostRemoval, out, "ghost-removal");
    layOut(sinceLastRun, out, "since-last-run");
}
