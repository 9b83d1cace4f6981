#pragma once

#include <QString>

namespace codec {

/// The facts about a photograph that the user is shown, in the order shown. A missing one is empty.
struct SExifInfo
{
    QString iso = {};
    QString exposureTime = {};
    QString fNumber = {};
    QString focalLength = {};
    /// Maker and model, joined by a comma.
    QString camera = {};
    QString dateTime = {};
    QString artist = {};

    /// Takes over what `other` does not lack.
    void update(const SExifInfo& other)
    {
        for (QString SExifInfo::*text :
             {&SExifInfo::iso, &SExifInfo::exposureTime, &SExifInfo::fNumber, &SExifInfo::focalLength,
              &SExifInfo::camera, &SExifInfo::dateTime, &SExifInfo::artist}) {
            if (!(other.*text).isEmpty())
                this->*text = other.*text;
        }
    }

    bool operator==(const SExifInfo&) const = default;
};

} // namespace codec
