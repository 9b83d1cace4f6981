#pragma once

#include "ui/shell/Shell.h"

#include <QImage>
#include <QObject>
#include <QSet>
#include <opencv2/core/mat.hpp>

namespace test {

/// The samples of a Radiance file.
cv::Mat lightIn(const QString& path);
/// Whether a Radiance file holds this 8-bit picture, at whatever exposure.
bool holdsPicture(const QString& path, const cv::Mat& picture);

/// Knows which pictures the user could get back from a file: those that were opened, and those that were exported.
/// It goes by pixels alone, and never asks the window what is saved. Call it only while the window is not busy.
class CKeptPictures : public QObject
{
public:
    /// `scratchFile` is a name for a BMP file.
    CKeptPictures(const SShell& shell, QString scratchFile);

    /// The window has just written what it shows to `path`.
    void noteExport(const QString& path);
    /// A turn needs no file. Effects and frames do not turn with the picture, so this one is taken as it is.
    void noteTurn();
    /// True also for an empty window.
    bool holdsWhatIsShown();

private:
    bool isToneMapping() const;
    /// At full size, except that the HDR and develop pages show a reduced copy.
    QImage shown() const;
    QImage asExported() const;
    void keep(const QImage& picture);

    const SShell& m_shell;
    QString m_scratchFile;
    /// A hash of each picture, in each of its four turns.
    QSet<size_t> m_kept;
    /// What the last import, or the last apply of a tone mapping, has given.
    QImage m_unedited;
};

} // namespace test
