#pragma once

#include <QString>

namespace codec {

/// The facts about a photograph that the user is shown, in the order shown. A missing one is empty.
struct SExifInfo
{
    QString iso;
    QString exposureTime;
    QString fNumber;
    QString focalLength;
    /// Maker and model, joined by a comma.
    QString camera;
    QString dateTime;
    QString artist;

    bool operator==(const SExifInfo&) const = default;
};

} // namespace codec
