#include "Journey.h"

#include <QDir>
#include <QPixmapCache>
#include <QScopeGuard>

#include <malloc.h>

namespace {

/// Constant under the sanitizers, which bring their own heap and their own search for leaks.
qint64 bytesInUse()
{
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    const struct mallinfo2 heap = mallinfo2();
    return qint64(heap.uordblks + heap.hblkhd);
}

uint openFiles()
{
    return QDir("/proc/self/fd").count();
}

} // namespace

// A longer run: SOLVANE_PICTURE_COUNT=200.
TEST_F(Journey, KeepsNothingOfThePicturesThatWereOpenedAndExported)
{
    constexpr std::array kSuffixes{"jpg", "png", "tif", "bmp"};
    constexpr int kWarmUp = 2 * kSuffixes.size();
    const int count = std::max(12, qEnvironmentVariableIntValue("SOLVANE_PICTURE_COUNT"));
    const cv::Mat photo = test::photoLike(600, 400);
    // OpenCV keeps a record of every thread that has called it, and Qt one of every file dialog: some 6 KB a picture.
    // Qt 6.11 also keeps one of every change of a tool button: some 25 KB.
    constexpr int kKeptForEach = QT_VERSION < QT_VERSION_CHECK(6, 11, 0) ? 8 : 40;
    const qint64 slack = (256 + kKeptForEach * count) * 1024;
    // Dialogs leave their icons in this cache, which would look like growth until it has reached its limit.
    const auto restore = qScopeGuard([limit = QPixmapCache::cacheLimit()] { QPixmapCache::setCacheLimit(limit); });
    QPixmapCache::setCacheLimit(0);

    qint64 bytesBefore = 0;
    uint filesBefore = 0;
    for (int number = 0; number < kWarmUp + count; ++number) {
        const QString suffix = kSuffixes[number % kSuffixes.size()];
        open({picture(QString("%1/in.%2").arg(number).arg(suffix), photo)});
        exportAs(QString("%1/out.%2").arg(number).arg(suffix));
        spy.takeText();
        // The highest of several readings, because one may fall while a worker is replacing its pictures.
        if (number < kWarmUp) {
            bytesBefore = std::max(bytesBefore, bytesInUse());
            filesBefore = std::max(filesBefore, openFiles());
        }
    }

    EXPECT_TRUE(test::waitUntil([&] { return bytesInUse() < bytesBefore + slack && openFiles() <= filesBefore; }))
        << bytesInUse() - bytesBefore << " bytes and " << int(openFiles() - filesBefore) << " open files more";
    RecordProperty("bytesGained", int(bytesInUse() - bytesBefore));
}
