#pragma once

#include "support/codec/TiffBuilder.h"

#include <opencv2/core/mat.hpp>

/// The contents of picture files as cameras and other programs write them. Pictures are BGR or BGRA.
namespace test {

/// Through Qt, at best quality: "JPEG", "PNG" or "BMP".
QByteArray encoded(const cv::Mat& picture, const char* format);

struct SCameraFacts
{
    int orientation = 1;
    int iso = 400;
    QByteArray profile = {};
};

/// Adds the tags of a picture taken by "Ada" with a "Maker" "Model One", at 1/250 s, F2.8 and 50 mm.
CTiffBuilder withCameraFacts(CTiffBuilder main, const SCameraFacts& facts = {});

/// With those tags. `stored` is not turned.
QByteArray cameraJpeg(const cv::Mat& stored, const SCameraFacts& facts = {});

/// Adds a segment, such as 0xE1 for XMP, right after the start of a JPEG file.
QByteArray withSegment(const QByteArray& jpeg, int marker, const QByteArray& contents);

/// Uncompressed, of any depth, with one, three or four channels. Add tags, then ask for its `file()`.
CTiffBuilder tiffOf(const cv::Mat& picture);

enum class EPreview { CameraJpeg, JpegWithoutExif, Plain };

/// A Bayer DNG, with a colour cast and the white balance that undoes it, that develops into the 8-bit `scene`
/// (before `orientation` turns it). With a `preview`, that picture is embedded in the given `form`.
/// `dng` may hold further tags.
QByteArray dngOf(const cv::Mat& scene, int orientation = 1, const cv::Mat& preview = {},
                 EPreview form = EPreview::CameraJpeg, CTiffBuilder dng = {});

} // namespace test
