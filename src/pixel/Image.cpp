/*
 * Allocates, copies, scales and wraps pictures that are passed on as IplImage but worked on as
 * cv::Mat. The IplImage buffers made here come from createImage and go back through SImageDeleter,
 * while viewOf, planeOf and headerOver only wrap memory that others own. A planar picture of
 * several channels has no single matrix view, so cloneImage and resizedImage take it plane by
 * plane.
 */
#include "pixel/Image.h"

#include "platform/Assert.h"
#include "platform/Memory.h"

#include <opencv2/imgproc.hpp>

#include <limits>

namespace pixel {
namespace {

// Any depth but the two integer ones is taken for float.
int matDepth(const IplImage* image)
{
    return image->depth == IPL_DEPTH_8U ? CV_8U : image->depth == IPL_DEPTH_16U ? CV_16U : CV_32F;
}

int iplDepth(int type)
{
    const int depth = CV_MAT_DEPTH(type);
    SOLVANE_ASSERT(depth == CV_8U || depth == CV_16U || depth == CV_32F);
    return depth == CV_8U ? IPL_DEPTH_8U : depth == CV_16U ? IPL_DEPTH_16U : IPL_DEPTH_32F;
}

} // namespace

// Pairs with the cv::fastMalloc in createImage; pixels allocated in another way must not come
// under this deleter.
void SImageDeleter::operator()(IplImage* image) const
{
    cv::fastFree(image->imageDataOrigin);
    delete image;
}

UniqueImage createImage(cv::Size size, int depth, int channels)
{
    constexpr int64_t kRowAlignment = 4;
    const int64_t rowBytes = int64_t{size.width} * channels * depth / 8;
    // Rounds up to a multiple of four: a row of 5 BGR pixels in 8 bits has 15 bytes and a step of
    // 16.
    const int64_t step = (rowBytes + kRowAlignment - 1) / kRowAlignment * kRowAlignment;
    // A height of 0 counts as 1, because the step has to fit an int even without rows.
    if (size.width < 0 || size.height < 0 || step * std::max(size.height, 1) > std::numeric_limits<int>::max())
        CV_Error(cv::Error::StsOutOfRange, "A picture of this size cannot be held");
    UniqueImage image(new IplImage{.nChannels = channels,
                                   .depth = depth,
                                   .width = size.width,
                                   .height = size.height,
                                   .imageSize = int(step * size.height),
                                   .widthStep = int(step)});
    // If this allocation throws, the header is already owned, and cv::fastFree ignores its null
    // imageDataOrigin.
    image->imageData = image->imageDataOrigin = static_cast<char*>(cv::fastMalloc(size_t(image->imageSize)));
    platform::expectToFill(image->imageData, image->imageSize);
    return image;
}

UniqueImage createImageOfType(cv::Size size, int type)
{
    return createImage(size, iplDepth(type), CV_MAT_CN(type));
}

UniqueImage createPlanarImage(cv::Size size, int depth, int channels)
{
    // OpenCV allocates interleaved pictures only: take one tall plane and relabel it.
    UniqueImage image = createImage({size.width, size.height * channels}, depth, 1);
    // For 3 planes of 100 x 50 the buffer was made as 100 x 150. Only the labels change: imageSize
    // still covers all planes, and widthStep is still one row of one plane.
    image->height = size.height;
    image->nChannels = channels;
    image->dataOrder = IPL_DATA_ORDER_PLANE;
    return image;
}

cv::Mat createPixels(cv::Size size, int type)
{
    cv::Mat pixels(size, type);
    platform::expectToFill(pixels.data, pixels.total() * pixels.elemSize());
    return pixels;
}

// The copy gets a fresh header, so a region of interest is not carried over.
UniqueImage cloneImage(const IplImage* image)
{
    if (!isPlanar(image))
        return copyToImage(viewOf(image));
    UniqueImage copy = createPlanarImage(sizeOf(image), image->depth, image->nChannels);
    for (int plane = 0; plane < image->nChannels; ++plane)
        planeOf(image, plane).copyTo(planeOf(copy.get(), plane));
    return copy;
}

UniqueImage copyToImage(const cv::Mat& pixels)
{
    UniqueImage image = createImageOfType(pixels.size(), pixels.type());
    // The view already has the size and type of the pixels, so copyTo fills the picture's buffer
    // rather than allocating another.
    pixels.copyTo(viewOf(image.get()));
    return image;
}

UniqueImage createLike(const IplImage* model, cv::Size size)
{
    return (isPlanar(model) ? createPlanarImage : createImage)(size, model->depth, model->nChannels);
}

// The target is a view passed by value, so it must already have the type of the source; otherwise
// cv::resize would allocate a new matrix and the caller's pixels would stay as they were.
void resizePixels(const cv::Mat& source, cv::Mat target, int interpolation)
{
    const cv::Size size = target.size();
    if (interpolation != kInterPhoto)
        return cv::resize(source, target, size, 0, 0, interpolation);

    // OpenCV averages only where neither side grows.
    const cv::Size averaged(std::min(size.width, source.cols), std::min(size.height, source.rows));
    if (averaged == size)
        return cv::resize(source, target, size, 0, 0, cv::INTER_AREA);
    // From 400 x 100 to 200 x 300, this averages to 200 x 100 first and then interpolates the
    // height.
    cv::Mat reduced;
    cv::resize(source, reduced, averaged, 0, 0, cv::INTER_AREA);
    cv::resize(reduced, target, size, 0, 0, cv::INTER_LINEAR);
}

UniqueImage resizedImage(const IplImage* image, cv::Size size, int interpolation)
{
    UniqueImage result = createLike(image, size);
    if (!isPlanar(image)) {
        resizePixels(viewOf(image), viewOf(result.get()), interpolation);
        return result;
    }
    for (int plane = 0; plane < image->nChannels; ++plane)
        resizePixels(planeOf(image, plane), planeOf(result.get(), plane), interpolation);
    return result;
}

cv::Mat viewOf(const IplImage* image)
{
    // With one channel, planar and interleaved layouts are the same, so such a picture passes.
    SOLVANE_ASSERT(image && (!isPlanar(image) || image->nChannels == 1));
    return {sizeOf(image), CV_MAKETYPE(matDepth(image), image->nChannels), image->imageData, size_t(image->widthStep)};
}

// Leaves imageDataOrigin null, as the pixels stay with their owner, who must outlive the header.
IplImage headerOver(const cv::Mat& pixels)
{
    return {.nChannels = pixels.channels(),
            .depth = iplDepth(pixels.type()),
            .width = pixels.cols,
            .height = pixels.rows,
            .imageSize = int(pixels.step * pixels.rows),
            .imageData = reinterpret_cast<char*>(pixels.data),
            .widthStep = int(pixels.step)};
}

cv::Mat planeOf(const IplImage* image, int plane)
{
    SOLVANE_ASSERT(image && isPlanar(image) && plane >= 0 && plane < image->nChannels);
    // As size_t, it keeps the offset below out of int arithmetic. With a step of 100 and 50 rows,
    // plane 2 starts at byte 10000.
    const size_t step = image->widthStep;
    return {sizeOf(image), matDepth(image), image->imageData + step * image->height * plane, step};
}

} // namespace pixel
