/*
 * Times the reading and writing of picture files: a JPEG through the import and save nodes,
 * reduced previews of camera files, and an OpenEXR file. Each case makes its input in a temporary
 * folder before its loop, so that making it is not timed. A refused file or a failed node turns
 * the case into an error instead of a quick result.
 */
#include "bench/support/Budget.h"

#include "codec/PictureFile.h"
#include "engine/image/ImageEntity.h"
#include "nodes/io/AlgorithmSave.h"
#include "nodes/io/ImageImporter.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"
#include "support/nodes/NodeScene.h"

#include <ImfRgbaFile.h>

#include <algorithm>
#include <vector>

namespace {

const bench::CCase
    kImportAndSave("codec/import and save a 24 MP JPEG", {{1.25, bench::kCodec}}, [](benchmark::State& state) {
        test::CNodeScene engine;
        const QString original = engine.folder.write("in.jpg", test::cameraJpeg(test::photoLike(6000, 4000)));
        // The entity comes before the two nodes because both refer to it by name.
        engine.add("ImageEntity", "Picture");
        auto& importer = engine.add<ZOR::CImageImporter>(
            "ImageImporter", "Import",
            {{"target_name", "Picture"}, {"adjust_target_size", true}, {"source_path", original}});
        importer.m_bKeepFullSize = true;
        engine.add<ZOR::CAlgorithmSave>("AlgorithmSaveImage", "Save",
                                        {{"source_name", "Picture"}, {"save_path", engine.folder.path("out.jpg")}},
                                        &importer);

        for (auto _ : state)
            importer.work(true);
        // Asked once after the loop, which keeps the check out of the time.
        if (engine.scene().takeFailure())
            state.SkipWithError("the import or the save failed");
    });

/// Each is read by a process of its own.
const bench::CCase kCameraIcons("codec/icons of 50 camera files", {{7, bench::kCodec}}, [](benchmark::State& state) {
    constexpr int kFiles = 50;
    // What the strip asks for.
    constexpr int kLeastSide = 2000;
    const test::CTemporaryFolder folder;
    const QString path =
        folder.write("a.dng", test::dngOf(test::photoLike(3000, 2000), 1, test::photoLike(1600, 1200)));
    // One pass is fifty reads of the same file. The budget of 7 is therefore for all fifty
    // together, or 0.14 of the yardstick for one.
    for (auto _ : state) {
        for (int file = 0; file < kFiles; ++file) {
            if (!codec::loadReducedPreview(path, kLeastSide))
                state.SkipWithError("a file was refused");
        }
    }
});

const bench::CCase kLargeExr("codec/open a 24 MP OpenEXR file", {{2, bench::kCodec}}, [](benchmark::State& state) {
    const cv::Mat3b scene = test::photoLike(6000, 4000);
    std::vector<Imf::Rgba> colors(scene.total());
    // OpenCV keeps blue first, so the channels are swapped here, and 0 to 255 becomes 0 to 1: a
    // red byte of 51 is stored as 0.2.
    std::transform(scene.begin(), scene.end(), colors.begin(),
                   [](const cv::Vec3b& bgr) { return Imf::Rgba(bgr[2] / 255.F, bgr[1] / 255.F, bgr[0] / 255.F); });
    const test::CTemporaryFolder folder;
    const QString path = folder.path("a.exr");
    {
        // The block ends the life of the writer, which completes the file, before the loop opens
        // it.
        Imf::RgbaOutputFile file(QFile::encodeName(path).constData(), scene.cols, scene.rows, Imf::WRITE_RGB);
        file.setFrameBuffer(colors.data(), 1, size_t(scene.cols));
        file.writePixels(scene.rows);
    }
    for (auto _ : state) {
        if (!codec::g_loadFDib(path, false))
            state.SkipWithError("the file was refused");
    }
});

} // namespace
