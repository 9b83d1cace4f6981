#pragma once

#include "codec/metadata/Metadata.h"
#include "engine/console/CmdTarget.h"
#include "engine/image/ExifInfo.h"
#include "engine/image/TomParam.h"
#include "engine/node/DescribedNode.h"
#include "engine/node/NodeFactory.h"
#include "pixel/Image.h"

#include <QByteArray>
#include <QImage>

#include <memory>
#include <mutex>
#include <optional>
#include <vector>

namespace ZOR {

/// The scene object that holds pictures. An entity may share another, even one of another engine; every
/// operation then works on the root, the entity at the end of that chain, under the root's lock. So any thread
/// may use a root through an entity of its own scene; the link itself belongs to that scene's thread.
///
/// A stored picture is never written again. A pass holds what it reads, renders a new picture and swaps it in:
///
///     const pixel::SharedImage source = sourceEntity->picture();
///     pixel::UniqueImage result = pixel::createImage(pixel::sizeOf(source.get()), IPL_DEPTH_8U, 3);
///     render(pixel::viewOf(source.get()), pixel::viewOf(result.get()));
///     targetEntity->storeImage(std::move(result));
///
/// For the same reason several entities may hold one picture: `b->storeImage(a->picture())` copies nothing.
class CImageEntity : public CDescribedNode, public ICmdTarget
{
public:
    using CDescribedNode::CDescribedNode;
    static const SNodeDescription& description();

    /// Drops this entity's own pictures, never those of an entity that it shares.
    bool unload() override;
    QVariant onCommand(const QString&, int, const SCommandParam*, bool*, QVariant) override { return {}; }
    /// Writes nothing: files are the save node's business.
    void save(const QString& /*path*/, int /*format*/) const {}

    /// Null when there is no such picture.
    pixel::SharedImage picture(int index = 0) const;
    std::vector<pixel::SharedImage> pictures() const;
    /// Valid only until that picture is replaced: where another thread may do so, use `picture`.
    IplImage* getImage(int index) const;
    int getImageCount() const;

    /// Appends to an empty entity, otherwise replaces as `setImage` does.
    bool storeImage(pixel::SharedImage image, int index = 0);
    /// With two or more pictures held, refuses one of another size or depth.
    bool setImage(pixel::SharedImage image, int index);
    /// Refuses a picture that differs from the first in size or depth.
    bool addImage(pixel::SharedImage image);
    /// Stores a black picture.
    bool createImage(int width, int height, int depth, int channels, int index);
    /// Stores a deep copy.
    bool cloneImage(const IplImage* image, int index);
    bool removeImage(int index);
    /// Drops the pictures and the thumbnail; the size properties stay.
    void clearImages();

    /// A scaled copy; null for a missing or planar picture.
    pixel::UniqueImage resizeImage(int width, int height, int index) const;
    /// Scales every picture to the width and height properties.
    void fixImageSize();
    static bool isImageCompatible(const IplImage* first, const IplImage* second);

    /// Of the first picture; 0 without one.
    int getChannelCount() const;
    int getDepth() const;
    /// True for no picture, and for a single one with three 8-bit channels.
    bool isLDR() const;

    int getWidth() const;
    int getHeight() const;
    int getColorSpace() const;
    int getIntent() const;
    /// These four run the root's chain when the value changes; the first two scale its pictures before.
    void setWidth(int width);
    void setHeight(int height);
    void setColorSpace(int colorSpace);
    void setIntent(int intent);

    pixel::SharedImage getSmallImage() const;
    bool setSmallImage(pixel::SharedImage image);

    /// An RGB888 copy; null for a missing picture and, with a logged error, for any layout but 8-bit BGR.
    QImage getQImage(int index) const;
    /// Stores a copy as 8-bit BGR. A null pointer or picture changes nothing.
    void setQImage(const QImage* image, int index);

    /// The bytes of a three-channel picture, not copied, and so valid as long as the result of `getImage`.
    const char* getBuffer(int* size, int index) const;
    /// The same for 8-bit pictures only.
    QByteArray getByteArray(int index) const;
    /// Replaces a picture by one of the same layout; `data` holds its `imageSize` bytes.
    bool setBuffer(const char* data, int index);
    bool setByteArray(const QByteArray* bytes, int index);

    std::optional<_ExifInfo> getExifInfo() const;
    /// Keeps a copy; null forgets the record.
    void setExifInfo(const _ExifInfo* info);
    /// What the picture's file says about it, for its exports; null when it came from none.
    std::shared_ptr<const codec::SMetadata> metadata() const;
    void setMetadata(std::shared_ptr<const codec::SMetadata> metadata);

    void getTomParam(tomParam* record) const;
    /// Keeps the figures and a copy of `width` by `height` floats of the luminance plane.
    void setTomParam(const tomParam* record, int width, int height);
    /// The first picture and the record in one step, so that they match whatever other threads do.
    SRadiance radiance() const;
    /// Stores both in one step and copies neither.
    bool storeRadiance(SRadiance radiance);

    void setShareImageEntity(const QString& name);
    /// Null ends the sharing; so does an entity that would close a cycle, and the end of the shared entity.
    void setShareImageEntity(CImageEntity* entity);
    /// The text of the property, which is empty when the link was made by pointer.
    QString getShareImageEntity() const;
    /// The next entity of the chain, or null.
    CImageEntity* sharedEntity() const { return m_pShareImageEntity.lock().get(); }

    /// Holds the root's lock, to make several operations one. Do not use another entity meanwhile.
    [[nodiscard]] std::unique_lock<std::recursive_mutex> lock() const;

private:
    /// Calls `operation` with the root, under its lock.
    template <typename Operation>
    auto withRoot(Operation operation) const;

    CImageEntity& root() const;
    bool holds(int index) const { return index >= 0 && index < int(m_Images.size()); }
    void describeSolePicture();
    void linkTo(CImageEntity* entity);
    void changeSampleFormat(bool on, int depth, TProperty<bool>& otherFormat);
    /// Logs the error when the picture exists and `fits` refuses it.
    pixel::SharedImage convertiblePicture(int index, bool (*fits)(const IplImage&)) const;

    bool _setSize(IPropertyBase*, const int&);
    bool _set32F(IPropertyBase*, const bool& on);
    bool _set16U(IPropertyBase*, const bool& on);
    bool _setShareImageEntity(IPropertyBase*, const QString& name);

    /// Guards the pictures, the records and the properties of an entity that is a root.
    mutable std::recursive_mutex m_Mutex;
    std::vector<pixel::SharedImage> m_Images;
    pixel::SharedImage m_pSmallImage;
    std::optional<_ExifInfo> m_ExifInfo;
    std::shared_ptr<const codec::SMetadata> m_pMetadata;
    tomParam m_TomParam;

    /// Owns nothing; it only lets those who share this entity notice its end.
    const std::shared_ptr<CImageEntity> m_pSelf{this, [](CImageEntity*) {}};
    std::weak_ptr<CImageEntity> m_pShareImageEntity;

    TProperty<int>* m_piWidth = nullptr;
    TProperty<int>* m_piHeight = nullptr;
    TProperty<bool>* m_pb32F = nullptr;
    TProperty<bool>* m_pb16U = nullptr;
    TProperty<int>* m_pColorSpace = nullptr;
    TProperty<int>* m_pIntent = nullptr;
    TProperty<QString>* m_psShareImageEntity = nullptr;
};

using CImageEntityFactory = TNodeFactory<CImageEntity>;

} // namespace ZOR
