#pragma once

#include <QStringList>

class QWidget;

/// How long a value may be before it is cut, and how much of it then stays.
struct STextLimit
{
    int limit;
    int kept;
};

/// How one of the two displays of the picture information words its values.
struct SFactStyle
{
    /// The translation context of "N/A" and the like.
    const char* context;
    STextLimit name;
    STextLimit other;
};

/// Words the facts of a picture into those of the labels "sFileNameInfo", "sWhere", "sFileType", "sSize", "sCreated",
/// "sShutter", "sAperture", "sCameraFactory", "sCamera", "sIsospeed", "sDimensions" and "sLensLength" that `display`
/// has.
///
/// `exif` is ISO, exposure time, aperture, focal length, "maker,model", date and author. `kind` is the command id of
/// the picture's arrival: a merged picture has no facts.
void showPictureFacts(QWidget& display, const SFactStyle& style, const QStringList& exif, const QString& path,
                      const QString& dimensions, int kind);
