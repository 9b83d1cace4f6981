#pragma once

#include "nodes/io/ImporterBase.h"

namespace ZOR {

/// Reads a picture for a quick look: 8 bits, at its own size, without colour conversion and without EXIF.
/// No shipped project uses it.
class CPreviewImporter : public CImporterBase
{
public:
    using CImporterBase::CImporterBase;
    static const SNodeDescription& description();

private:
    bool LoadMultiImage(CImageEntity& entity, const QString& path) override;
    pixel::UniqueImage readRaw(const QString& path) const;
};

using CPreviewImporterFactory = TNodeFactory<CPreviewImporter>;

} // namespace ZOR
