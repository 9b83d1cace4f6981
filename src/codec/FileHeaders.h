#pragma once

#include <QByteArray>
#include <opencv2/core/types.hpp>

#include <optional>

class QString;

/// The few facts that FreeImage cannot be asked for, read from the files themselves.
namespace codec {

/// The size that a file claims, which these readers allocate before they check it. Nothing for a damaged header.
std::optional<cv::Size> declaredExrSize(const QString& path);
std::optional<cv::Size> declaredGifSize(const QString& path);

struct SRadianceSizeLine
{
    /// Where the sign of each of the two axes lies in the file; its letter follows.
    qint64 firstAxis;
    qint64 secondAxis;
    /// The `EFlip` steps that turn the stored rows upright.
    int flip;
};

/// Nothing for a damaged header.
std::optional<SRadianceSizeLine> findRadianceSizeLine(const QString& path);

/// Whether no chunk claims more bytes than the file has left, which libpng would allocate and clear.
bool holdsItsPngChunks(const QString& path);

/// FreeImage writes a PNG's profile, but does not read it. Empty when there is none.
QByteArray profileOfPng(const QString& path);

} // namespace codec
