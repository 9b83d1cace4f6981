#pragma once

#include <opencv2/core/mat.hpp>
#include <opencv2/core/types_c.h>

#include <memory>

/// Ownership of pictures. An `IplImage` is the buffer at interfaces; code works through `cv::Mat` views of it.
namespace pixel {

struct SImageDeleter
{
    void operator()(IplImage* image) const;
};

using UniqueImage = std::unique_ptr<IplImage, SImageDeleter>;
/// A picture that several threads may hold. It is replaced, never rewritten, while another may be reading it.
using SharedImage = std::shared_ptr<IplImage>;

/// An uninitialised interleaved picture with rows padded to four bytes; `depth` is an IPL_DEPTH value.
/// Throws `cv::Exception` for an impossible size and when memory runs out.
UniqueImage createImage(cv::Size size, int depth, int channels);

/// The same, by the OpenCV type of a pixel, such as CV_8UC3.
UniqueImage createImageOfType(cv::Size size, int type);

/// An uninitialised picture of whole planes, one after the other; `widthStep` is that of one plane.
UniqueImage createPlanarImage(cv::Size size, int depth, int channels);

/// Uninitialised pixels that never leave a kernel. The caller fills them whole, which is quicker than in a plain
/// `cv::Mat` when they are many.
cv::Mat createPixels(cv::Size size, int type);

UniqueImage cloneImage(const IplImage* image);
UniqueImage copyToImage(const cv::Mat& pixels);

/// An uninitialised picture with the depth, the channels and the layout of `model`.
UniqueImage createLike(const IplImage* model, cv::Size size);

/// How a picture that is seen or exported changes its size, beside the `cv::InterpolationFlags`: averaged along a side
/// that shrinks, so that no pixel is skipped, and interpolated along one that grows.
inline constexpr int kInterPhoto = -1;

/// Scales the pixels to the size of `target`.
void resizePixels(const cv::Mat& source, cv::Mat target, int interpolation = kInterPhoto);

/// A scaled copy, planar when the picture is.
UniqueImage resizedImage(const IplImage* image, cv::Size size, int interpolation = kInterPhoto);

inline bool isPlanar(const IplImage* image)
{
    return image->dataOrder == IPL_DATA_ORDER_PLANE;
}

inline cv::Size sizeOf(const IplImage* image)
{
    return {image->width, image->height};
}

/// The pixels of an interleaved picture. The view does not keep the picture alive.
cv::Mat viewOf(const IplImage* image);

/// One plane of a planar picture.
cv::Mat planeOf(const IplImage* image, int plane);

} // namespace pixel
