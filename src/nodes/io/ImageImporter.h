#pragma once

#include "engine/image/ExifInfo.h"
#include "nodes/io/ImporterBase.h"

#include <memory>
#include <mutex>

namespace codec {
class RawImageSource;
struct SPicture;
} // namespace codec

namespace ZOR {

/// Reads one file, or several joined by ";", into an entity: in sRGB, upright, at the working size and with the
/// EXIF summary. With "read_preview" it makes thumbnails. Only `cancelImporter` is for other threads.
class CImageImporter : public CImporterBase
{
public:
    using CImporterBase::CImporterBase;
    static const SNodeDescription& description();

    /// Makes the development of a camera file fail, if one is running. Nothing else can be interrupted.
    void cancelImporter();

    /// No reduction to the screen size.
    bool m_bKeepFullSize = false;
    /// Takes the picture that the camera embedded in a RAW file, instead of developing the file.
    bool m_bRawFromPreview = true;

    TProperty<bool>* m_pbAdjustTargetSize = nullptr;
    TProperty<bool>* m_pbAlignment = nullptr;
    TProperty<int>* m_piTargetWidth = nullptr;
    TProperty<int>* m_piTargetHeight = nullptr;
    TProperty<bool>* m_pbReadPreview = nullptr;
    TProperty<bool>* m_pb32F = nullptr;
    TProperty<int>* m_piColorspace = nullptr;
    TProperty<int>* m_piIntent = nullptr;
    TProperty<int>* m_pSkip = nullptr;

private:
    struct SPicture
    {
        SPicture() = default;
        /// For a picture that was read whole.
        explicit SPicture(pixel::UniqueImage whole);

        pixel::UniqueImage image;
        cv::Size sourceSize;
        /// What the fit into the target box starts from; the decoder may have come part of the way already.
        cv::Size sizeToFit;
    };

    EChain step() override;
    bool LoadMultiImage(CImageEntity& entity, const QString& path) override;

    SPicture readThumbnail(const QString& path) const;
    SPicture readInFull(const QString& path);
    pixel::UniqueImage convert(codec::SPicture file, bool eightBit) const;
    /// Gives the entity what the file says about its picture.
    void createExifInfo(CImageEntity& entity, const QString& path);
    void fitToScreen(SPicture& picture) const;
    /// Empty when pictures are not fitted into a box.
    cv::Size targetBox() const;
    bool store(CImageEntity& entity, SPicture picture);

    // In ImageImporterRaw.cpp.
    SPicture decodeSrf(const QString& path);
    SPicture develop(const QString& path);
    bool LoadRaw(const QString& path, const QString& method, cv::Size& size);
    pixel::UniqueImage ReadData(const cv::Rect& region, int skip, const QString& colorSpace, int intent);
    void reportRaw(int percentOfFile);
    void setRawSource(std::shared_ptr<codec::RawImageSource> source);

    /// Fields that a file lacks keep what an earlier one gave them.
    _ExifInfo m_ExifInfo;
    int m_iFileCount = 1;
    int m_iFilesRead = 0;
    int m_iPercentDone = 0;

    /// Changed by the importing thread only, under the mutex.
    std::shared_ptr<codec::RawImageSource> m_pRawImageSource;
    std::mutex m_RawSourceMutex;
};

using CImageImporterFactory = TNodeFactory<CImageImporter>;

} // namespace ZOR
