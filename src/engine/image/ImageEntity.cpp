/*
 * Holds a list of pictures and the records that go with them, with operations to store, scale and
 * convert them. Callers' access goes through withRoot, which follows the share links to the root
 * and runs a lambda there under its recursive mutex; unload and changeSampleFormat work on the
 * entity's own list instead. Pictures are handed out as shared pointers and replaced by swapping,
 * so a reader can go on after the lock is released. Storing a sole picture updates the size and
 * format properties, and a changed size property scales the pictures.
 */
#include "engine/image/ImageEntity.h"

#include "engine/Base.h"
#include "engine/Log.h"
#include "engine/scene/ObjectManager.h"
#include "platform/Assert.h"
#include "platform/Memory.h"

#include <opencv2/imgproc.hpp>

#include <cstring>

namespace ZOR {
namespace {

constexpr int kDefaultSide = 128;

bool hasThreeChannels(const IplImage& image)
{
    return image.nChannels == 3;
}

// The layout that the QImage and byte array conversions rely on: three interleaved channels of 8
// bits. Planar pictures fail even with matching channels and depth.
bool isBgr8(const IplImage& image)
{
    return hasThreeChannels(image) && image.depth == IPL_DEPTH_8U && !pixel::isPlanar(&image);
}

} // namespace

// Built once, on first use. The size, format and share rows name a handler of this class, while
// colour space and intent have none and just ask for a run on change.
const SNodeDescription& CImageEntity::description()
{
    using Self = CImageEntity;
    static const SNodeDescription kind{
        .typeName = "ImageEntity",
        .displayName = "Image Entity",
        .objectType = kImageEntityType,
        .icon = "images/pmpoints.svg",
        .instanceName = "ImageEntity",
        .properties = {
            row<&Self::_setSize>(&Self::m_piWidth, "width", "Width", "image width", kDefaultSide),
            row<&Self::_setSize>(&Self::m_piHeight, "height", "Height", "image height", kDefaultSide),
            row<&Self::_set32F>(&Self::m_pb32F, "float_format", "F32 Format", "float RGB format"),
            row<&Self::_set16U>(&Self::m_pb16U, "uint16_format", "U16 Format", "RGB 16 format"),
            row(&Self::m_pColorSpace, "colorspace", "Color Space", "colorspace value").onChange(EOnChange::Run),
            row(&Self::m_pIntent, "intent", "Intent Value", "colorspace intent").onChange(EOnChange::Run),
            row<&Self::_setShareImageEntity>(&Self::m_psShareImageEntity, "share_image_entity", "Share Entity",
                                             "share the same thing with other entity", "NONE")
                .entity(EEntityRole::Offered),
        }};
    return kind;
}

// Returns by value, so a result is copied out before the guard releases the lock and no reference
// into the root escapes. The mutex is recursive because operations nest: storeImage calls
// addImage, which locks the same root again.
template <typename Operation>
auto CImageEntity::withRoot(Operation operation) const
{
    CImageEntity& owner = root();
    const std::scoped_lock guard(owner.m_Mutex);
    return operation(owner);
}

// Starts from m_pSelf to get a non-const pointer in a const method. The loop ends because linkTo
// refuses cycles. A link to an entity that has ended reads as null, so the chain then stops at the
// one before it.
CImageEntity& CImageEntity::root() const
{
    CImageEntity* entity = m_pSelf.get();
    while (CImageEntity* next = entity->sharedEntity())
        entity = next;
    return *entity;
}

std::unique_lock<std::recursive_mutex> CImageEntity::lock() const
{
    return std::unique_lock(root().m_Mutex);
}

bool CImageEntity::unload()
{
    // Locks this entity's own mutex and not the root's, because the list being cleared is its own.
    // Readers that hold one of these pictures keep it alive.
    if (isLoaded()) {
        const std::scoped_lock guard(m_Mutex);
        m_Images.clear();
        m_pSmallImage.reset();
    }
    return CDescribedNode::unload();
}

// Pictures

pixel::SharedImage CImageEntity::picture(int index) const
{
    // The shared pointer is copied under the lock, so the picture outlives a later replacement or
    // removal for as long as the caller holds it.
    return withRoot([&](auto& root) { return root.holds(index) ? root.m_Images[index] : nullptr; });
}

std::vector<pixel::SharedImage> CImageEntity::pictures() const
{
    return withRoot([](auto& root) { return root.m_Images; });
}

IplImage* CImageEntity::getImage(int index) const
{
    return picture(index).get();
}

int CImageEntity::getImageCount() const
{
    return withRoot([](auto& root) { return int(root.m_Images.size()); });
}

// With no picture stored yet the index is ignored: storing at index 3 in an empty entity creates
// picture 0. The test and the store share one lock, so another thread cannot fill the list in
// between.
bool CImageEntity::storeImage(pixel::SharedImage image, int index)
{
    return withRoot([&](auto& root) {
        return root.m_Images.empty() ? root.addImage(std::move(image)) : root.setImage(std::move(image), index);
    });
}

bool CImageEntity::setImage(pixel::SharedImage image, int index)
{
    return withRoot([&](auto& root) {
        if (!image || !root.holds(index))
            return false;
        // A sole picture may be replaced by one of another size or depth. With more, the newcomer
        // must match the one it replaces, which keeps the list uniform.
        if (root.m_Images.size() > 1 && !isImageCompatible(image.get(), root.m_Images[index].get()))
            return false;
        // The swap leaves the old picture in the parameter, so it is released after this call's
        // own lock and not within it.
        root.m_Images[index].swap(image);
        root.describeSolePicture();
        return true;
    });
}

bool CImageEntity::addImage(pixel::SharedImage image)
{
    return withRoot([&](auto& root) {
        if (!image || (!root.m_Images.empty() && !isImageCompatible(image.get(), root.m_Images[0].get())))
            return false;
        root.m_Images.push_back(std::move(image));
        root.describeSolePicture();
        return true;
    });
}

// Expects the lock to be held. A sole 640 by 480 float picture sets width 640, height 480, float
// on and 16-bit off; an 8-bit one turns both formats off. With more pictures nothing is done,
// since addImage accepts just those that match the first.
void CImageEntity::describeSolePicture()
{
    if (m_Images.size() != 1)
        return;
    // An own reference keeps the picture valid through the four signals, even if the list changes
    // meanwhile.
    const pixel::SharedImage image = m_Images[0];
    m_piWidth->initAndSignal(image->width);
    m_piHeight->initAndSignal(image->height);
    m_pb32F->initAndSignal(image->depth == IPL_DEPTH_32F);
    m_pb16U->initAndSignal(image->depth == IPL_DEPTH_16U);
}

bool CImageEntity::createImage(int width, int height, int depth, int channels, int index)
{
    if (width <= 0 || height <= 0)
        return false;
    pixel::UniqueImage image = pixel::createImage({width, height}, depth, channels);
    std::memset(image->imageData, 0, image->imageSize);
    return storeImage(std::move(image), index);
}

bool CImageEntity::cloneImage(const IplImage* image, int index)
{
    return image && storeImage(pixel::cloneImage(image), index);
}

// Later pictures move down by one: removing picture 0 of three makes the former picture 1 the new
// picture 0. The properties are left as they are.
bool CImageEntity::removeImage(int index)
{
    return withRoot([&](auto& root) {
        if (!root.holds(index))
            return false;
        root.m_Images.erase(root.m_Images.begin() + index);
        return true;
    });
}

// The EXIF record, the metadata and the luminance record also survive; they have setters of their
// own.
void CImageEntity::clearImages()
{
    withRoot([](auto& root) {
        root.m_Images.clear();
        root.m_pSmallImage.reset();
    });
}

pixel::UniqueImage CImageEntity::resizeImage(int width, int height, int index) const
{
    // The reference taken here lets the scaling run without the lock.
    const pixel::SharedImage image = picture(index);
    if (!image || pixel::isPlanar(image.get()) || width <= 0 || height <= 0)
        return {};
    return pixel::resizedImage(image.get(), {width, height}, cv::INTER_LINEAR);
}

void CImageEntity::fixImageSize()
{
    withRoot([](auto& root) {
        const cv::Size size(root.m_piWidth->get(), root.m_piHeight->get());
        for (pixel::SharedImage& image : root.m_Images) {
            // A width or height of zero or less makes the size empty and leaves the pictures
            // alone. Pictures that already fit are skipped, which saves a needless resampling. The
            // proportions are not kept: 640 by 480 with the width set to 320 becomes 320 by 480.
            if (size.empty() || pixel::sizeOf(image.get()) == size)
                continue;
            // Colour ratios mean nothing without a luminance of their own size.
            if (pixel::SharedImage& luminance = root.m_TomParam.lumPlane; luminance && pixel::isPlanar(image.get()))
                luminance = pixel::resizedImage(luminance.get(), size, cv::INTER_LINEAR);
            image = pixel::resizedImage(image.get(), size, cv::INTER_LINEAR);
        }
    });
}

// Both pointers must be valid. The channel count is not compared, so pictures with one and three
// channels can share a list.
bool CImageEntity::isImageCompatible(const IplImage* first, const IplImage* second)
{
    return pixel::sizeOf(first) == pixel::sizeOf(second) && first->depth == second->depth;
}

int CImageEntity::getChannelCount() const
{
    const pixel::SharedImage image = picture();
    return image ? image->nChannels : 0;
}

int CImageEntity::getDepth() const
{
    const pixel::SharedImage image = picture();
    return image ? image->depth : 0;
}

bool CImageEntity::isLDR() const
{
    const std::vector<pixel::SharedImage> images = pictures();
    return images.empty() || (images.size() == 1 && isBgr8(*images[0]));
}

pixel::SharedImage CImageEntity::getSmallImage() const
{
    return withRoot([](auto& root) { return root.m_pSmallImage; });
}

bool CImageEntity::setSmallImage(pixel::SharedImage image)
{
    withRoot([&](auto& root) { root.m_pSmallImage.swap(image); });
    return true;
}

// Properties

int CImageEntity::getWidth() const
{
    // A sharing entity reports the root's value; its own property is not consulted. The setters
    // below likewise write to the root's property.
    return withRoot([](auto& root) { return root.m_piWidth->get(); });
}

int CImageEntity::getHeight() const
{
    return withRoot([](auto& root) { return root.m_piHeight->get(); });
}

int CImageEntity::getColorSpace() const
{
    return withRoot([](auto& root) { return root.m_pColorSpace->get(); });
}

int CImageEntity::getIntent() const
{
    return withRoot([](auto& root) { return root.m_pIntent->get(); });
}

void CImageEntity::setWidth(int width)
{
    withRoot([&](auto& root) { root.m_piWidth->set(width); });
}

void CImageEntity::setHeight(int height)
{
    withRoot([&](auto& root) { root.m_piHeight->set(height); });
}

void CImageEntity::setColorSpace(int colorSpace)
{
    withRoot([&](auto& root) { root.m_pColorSpace->set(colorSpace); });
}

void CImageEntity::setIntent(int intent)
{
    withRoot([&](auto& root) { root.m_pIntent->set(intent); });
}

// The new value is not needed, as fixImageSize reads both properties. Scaling comes before the run
// so that the run meets pictures of the new size.
bool CImageEntity::_setSize(IPropertyBase*, const int&)
{
    fixImageSize();
    work(true);
    return true;
}

bool CImageEntity::_set32F(IPropertyBase*, const bool& on)
{
    changeSampleFormat(on, IPL_DEPTH_32F, *m_pb16U);
    return true;
}

bool CImageEntity::_set16U(IPropertyBase*, const bool& on)
{
    changeSampleFormat(on, IPL_DEPTH_16U, *m_pb32F);
    return true;
}

// The two formats exclude each other, so turning one on clears the other. Turning one off reloads
// nothing: the pictures keep their depth and just the run follows.
void CImageEntity::changeSampleFormat(bool on, int depth, TProperty<bool>& otherFormat)
{
    if (on) {
        const std::scoped_lock guard(m_Mutex);
        // The first picture stands for the list, whose depths agree. With an 8-bit picture,
        // turning float on finds 8 bits instead of 32F, so the pictures are dropped and loaded
        // again; a float picture stays.
        if (!m_Images.empty() && m_Images[0]->depth != depth) {
            unload();
            load(true);
        }
        if (otherFormat.get())
            otherFormat.initAndSignal(false);
    }
    work(true);
}

// Conversions

pixel::SharedImage CImageEntity::convertiblePicture(int index, bool (*fits)(const IplImage&)) const
{
    pixel::SharedImage image = picture(index);
    // A missing picture returns null here without a log entry; the error below is for one that
    // exists in an unsuitable layout.
    if (!image || fits(*image))
        return image;
    m_pBase->m_pLog->logMessage("Image cannot be converted.", ELogMessageLevel::Error);
    return {};
}

QImage CImageEntity::getQImage(int index) const
{
    const pixel::SharedImage image = convertiblePicture(index, isBgr8);
    if (!image)
        return {};
    QImage result(image->width, image->height, QImage::Format_RGB888);
    if (result.isNull())
        return {};
    platform::expectToFill(result.bits(), result.sizeInBytes());
    // The view lies over the QImage's own memory, so the conversion writes straight into the
    // result. It needs bytesPerLine because QImage pads rows to four bytes: a width of 5 takes 15
    // bytes of pixels but 16 per row.
    const cv::Mat view(result.height(), result.width(), CV_8UC3, result.bits(), result.bytesPerLine());
    cv::cvtColor(pixel::viewOf(image.get()), view, cv::COLOR_BGR2RGB);
    return result;
}

void CImageEntity::setQImage(const QImage* image, int index)
{
    const QImage rgb = image ? image->convertToFormat(QImage::Format_RGB888) : QImage();
    if (rgb.isNull())
        return;
    // The cast serves the cv::Mat constructor, which takes a writable pointer; the view is just
    // read. constBits avoids the deep copy that bits could cause.
    const cv::Mat view(rgb.height(), rgb.width(), CV_8UC3, const_cast<uchar*>(rgb.constBits()), rgb.bytesPerLine());
    pixel::UniqueImage result = pixel::createImage(view.size(), IPL_DEPTH_8U, 3);
    cv::cvtColor(view, pixel::viewOf(result.get()), cv::COLOR_RGB2BGR);
    storeImage(std::move(result), index);
}

const char* CImageEntity::getBuffer(int* size, int index) const
{
    // Depth and planar layout are not checked, so 16-bit and float pictures pass too. On failure
    // size is left untouched.
    const pixel::SharedImage image = convertiblePicture(index, hasThreeChannels);
    if (!image)
        return nullptr;
    if (size)
        *size = image->imageSize;
    return image->imageData;
}

QByteArray CImageEntity::getByteArray(int index) const
{
    const pixel::SharedImage image = convertiblePicture(index, isBgr8);
    return image ? QByteArray::fromRawData(image->imageData, image->imageSize) : QByteArray();
}

bool CImageEntity::setBuffer(const char* data, int index)
{
    // Held from the lookup to the store, so the picture whose layout is copied is the one
    // replaced. The bytes go into a new picture because others may still be reading the old one.
    const auto guard = lock();
    const pixel::SharedImage old = picture(index);
    if (!old || !data)
        return false;
    pixel::UniqueImage image = pixel::createLike(old.get(), pixel::sizeOf(old.get()));
    std::memcpy(image->imageData, data, image->imageSize);
    return setImage(std::move(image), index);
}

bool CImageEntity::setByteArray(const QByteArray* bytes, int index)
{
    const auto guard = lock();
    const pixel::SharedImage old = picture(index);
    if (!old || !bytes)
        return false;
    // Callers must make sure that the picture has 8-bit samples. A shorter array is refused, and
    // bytes beyond imageSize are ignored.
    SOLVANE_ASSERT(old->depth == IPL_DEPTH_8U);
    return bytes->size() >= old->imageSize && setBuffer(bytes->constData(), index);
}

// Records

std::optional<_ExifInfo> CImageEntity::getExifInfo() const
{
    return withRoot([](auto& root) { return root.m_ExifInfo; });
}

void CImageEntity::setExifInfo(const _ExifInfo* info)
{
    withRoot([&](auto& root) { root.m_ExifInfo = info ? std::optional(*info) : std::nullopt; });
}

std::shared_ptr<const codec::SMetadata> CImageEntity::metadata() const
{
    return withRoot([](auto& root) { return root.m_pMetadata; });
}

void CImageEntity::setMetadata(std::shared_ptr<const codec::SMetadata> metadata)
{
    withRoot([&](auto& root) { root.m_pMetadata.swap(metadata); });
}

// The copied record shares its luminance plane with the entity; the samples are not duplicated.
void CImageEntity::getTomParam(tomParam* record) const
{
    *record = radiance().record;
}

void CImageEntity::setTomParam(const tomParam* record, int width, int height)
{
    // The record must not be null. The copy is prepared before the lock is taken, so other threads
    // wait just for the swap.
    tomParam copy = *record;
    if (const pixel::SharedImage& plane = record->lumPlane) {
        // Compares sample counts, not shapes: a plane of 100 by 50 holds 5000 floats, enough for
        // 80 by 60, which takes the first 4800 as packed rows. The product is formed in 64 bits so
        // that it cannot overflow.
        SOLVANE_ASSERT(plane->depth == IPL_DEPTH_32F && int64_t(width) * height <= pixel::sizeOf(plane.get()).area());
        copy.lumPlane = pixel::copyToImage(cv::Mat(height, width, CV_32FC1, plane->imageData));
    }
    withRoot([&](auto& root) { std::swap(root.m_TomParam, copy); });
}

SRadiance CImageEntity::radiance() const
{
    return withRoot([](auto& root) { return SRadiance{root.picture(), root.m_TomParam}; });
}

bool CImageEntity::storeRadiance(SRadiance radiance)
{
    return withRoot([&](auto& root) {
        // The picture goes first because it can be refused, when null or unlike the others. The
        // old record then stays with the old picture.
        if (!root.storeImage(std::move(radiance.ratios)))
            return false;
        std::swap(root.m_TomParam, radiance.record);
        return true;
    });
}

// Sharing

void CImageEntity::setShareImageEntity(const QString& name)
{
    m_psShareImageEntity->set(name);
}

void CImageEntity::setShareImageEntity(CImageEntity* entity)
{
    // Clearing the name has to come before linkTo, because the property's handler answers an empty
    // name by ending the link.
    m_psShareImageEntity->set({});
    linkTo(entity);
}

QString CImageEntity::getShareImageEntity() const
{
    return m_psShareImageEntity->get();
}

bool CImageEntity::_setShareImageEntity(IPropertyBase*, const QString& name)
{
    // An object that is not an image entity casts to null, which ends the sharing although the
    // property keeps the name.
    linkTo(name.isEmpty() ? nullptr : dynamic_cast<CImageEntity*>(m_pObjectMgr->findObject(name, 0)));
    return true;
}

void CImageEntity::linkTo(CImageEntity* entity)
{
    // Walks the chain that the new link would lead to. If a shares b and b is asked to share a,
    // the walk from a reaches b, so b gets no link and stays the root. Sharing itself is refused
    // the same way.
    for (const CImageEntity* link = entity; link; link = link->sharedEntity()) {
        if (link == this)
            entity = nullptr;
    }
    // Other threads read a root's link, so one that stays as it is must not be written.
    if (entity != sharedEntity())
        m_pShareImageEntity = entity ? entity->m_pSelf : nullptr;
}

} // namespace ZOR
