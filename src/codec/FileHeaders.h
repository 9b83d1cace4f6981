#pragma once

#include <QByteArray>
#include <opencv2/core/types.hpp>

#include <functional>
#include <optional>
#include <vector>

class QIODevice;
class QString;

/// The few facts that FreeImage cannot be asked for, read from the files themselves.
namespace codec {

/// The size that a file claims, which these readers allocate before they check it. Nothing for a damaged header.
std::optional<cv::Size> declaredExrSize(const QString& path);
std::optional<cv::Size> declaredGifSize(const QString& path);

/// In the order of the file, which is open.
std::vector<QByteArray> gifCommentsOf(QIODevice& file);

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

/// Goes from chunk to chunk until `visit`, which finds the file at the chunk's contents, returns false. Stops at a
/// chunk that claims more bytes than the file has left. `file` is open.
void visitPngChunks(QIODevice& file, const std::function<bool(const QByteArray& type, qint64 length)>& visit);

/// What such a chunk holds compressed; empty when it is damaged.
QByteArray inflated(const QByteArray& packed);

/// Whether every chunk is whole. For one that is not, libpng would allocate and clear what it claims.
bool holdsItsPngChunks(const QString& path);

/// FreeImage writes a PNG's profile, but does not read it. Empty when there is none.
QByteArray profileOfPng(const QString& path);

} // namespace codec
