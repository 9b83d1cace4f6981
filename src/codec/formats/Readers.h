#pragma once

#include "codec/Picture.h"

#include <QIODevice>
#include <QString>

/// One reader for each format, in a file of its own. They throw on a damaged file and on one that ends before its
/// pixels do, or return no picture. Any thread may call them.
namespace codec {

class CRawFile;

/// A file on its way through its reader.
struct SReading
{
    /// Open, at its start.
    QIODevice& file;
    /// Empty for a file in memory.
    QString path = {};
    /// The same file, when it may be a camera's.
    CRawFile* cameraFile = nullptr;

    /// Of camera files and Photo CDs: the small picture that is there already will do.
    bool preview = false;
    /// A JPEG may come reduced, but with its longer side no less than this. 0 asks for all pixels.
    int leastSide = 0;
    /// Nothing but the size is wanted.
    bool sizeOnly = false;

    /// To be called with the upright size as soon as the header tells it, and before any memory is taken for the
    /// pixels. `mostPixelsPerByte` is more than even a blank picture of the format achieves. Throws when the file
    /// cannot hold so many, and when `sizeOnly` is set.
    void claim(cv::Size size, int mostPixelsPerByte) const;
};

/// What `claim` throws when only the size is wanted.
struct SDeclaredSize
{
    cv::Size size;
};

SPicture readJpeg(const SReading& reading);
SPicture readPng(const SReading& reading);
SPicture readTiff(const SReading& reading);
SPicture readBmp(const SReading& reading);
SPicture readGif(const SReading& reading);
SPicture readRadiance(const SReading& reading);
SPicture readPhotoCd(const SReading& reading);
// These two through a process for each file.
SPicture readExr(const SReading& reading);
SPicture readRaw(const SReading& reading);
/// What the camera embedded; no picture when there is none.
SPicture readEmbeddedPreview(const SReading& reading);

} // namespace codec
