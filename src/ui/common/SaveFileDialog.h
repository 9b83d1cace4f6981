#pragma once

#include <QSize>
#include <QString>

#include <functional>
#include <optional>

class QWidget;

enum class ESaveFormats {
    /// JPEG, BMP, PNG and TIFF: what a page can write by itself.
    EightBit,
    /// Also 16-bit TIFF and Radiance, which the engine writes.
    All,
};

struct SSaveTarget
{
    /// Always ends in a suffix that can be written.
    QString path;
    QString filter;
    bool tiff16Bit = false;
};

/// The target that typing `name` under `filter` means: a name without a writable suffix gets the filter's.
SSaveTarget saveTargetOf(const QString& name, const QString& filter, ESaveFormats formats);

/// Asks for a file name, starting at "untitled" in the folder of the last save, and confirms overwriting the final
/// name. The question names both sizes when the file has more pixels than what replaces it, whose `writtenSize` is
/// asked only then. Empty when the user cancels.
std::optional<SSaveTarget> askForSaveTarget(QWidget* parent, ESaveFormats formats,
                                            const std::function<QSize()>& writtenSize);
