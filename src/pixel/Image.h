#pragma once

#include <opencv2/core/mat.hpp>

#include <memory>

/// Bits of a sample; floats have 32.
inline constexpr int IPL_DEPTH_8U = 8;
inline constexpr int IPL_DEPTH_16U = 16;
inline constexpr int IPL_DEPTH_32F = 32;

inline constexpr int IPL_DATA_ORDER_PIXEL = 0;
inline constexpr int IPL_DATA_ORDER_PLANE = 1;

/// The part of a picture that an operation may change.
struct IplROI
{
    int coi;
    int xOffset;
    int yOffset;
    int width;
    int height;
};

/// A picture as it is handed from one interface to the next. Plug-ins know its members, so they stay in their places;
/// those without a comment are not used.
struct IplImage
{
    int nSize = sizeof(IplImage);
    int ID = 0;
    int nChannels = 0;
    int alphaChannel = 0;
    /// An IPL_DEPTH value.
    int depth = 0;
    char colorModel[4] = {};
    char channelSeq[4] = {};
    /// An IPL_DATA_ORDER value.
    int dataOrder = IPL_DATA_ORDER_PIXEL;
    int origin = 0;
    /// Of the rows, in bytes.
    int align = 4;
    int width = 0;
    int height = 0;
    /// Not owned; null for the whole picture.
    IplROI* roi = nullptr;
    IplImage* maskROI = nullptr;
    void* imageId = nullptr;
    void* tileInfo = nullptr;
    /// In bytes.
    int imageSize = 0;
    char* imageData = nullptr;
    /// From one row to the next, in bytes.
    int widthStep = 0;
    int BorderMode[4] = {};
    int BorderConst[4] = {};
    /// What is freed with the picture.
    char* imageDataOrigin = nullptr;
};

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

/// The reverse: a picture over pixels that others own.
IplImage headerOver(const cv::Mat& pixels);

/// One plane of a planar picture.
cv::Mat planeOf(const IplImage* image, int plane);

} // namespace pixel
