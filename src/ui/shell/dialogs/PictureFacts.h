#pragma once

#include <QStringList>

class QWidget;

/// Words the facts of a picture into those of the labels "sFileNameInfo", "sWhere", "sFileType", "sSize", "sCreated",
/// "sShutter", "sAperture", "sCameraFactory", "sCamera", "sIsospeed", "sDimensions" and "sLensLength" that `display`
/// has. `context` is that of the translations.
///
/// `exif` is ISO, exposure time, aperture, focal length, "maker,model", date and author. `kind` is the command id of
/// the picture's arrival: a merged picture has no facts.
void showPictureFacts(QWidget& display, const char* context, const QStringList& exif, const QString& path,
                      const QString& dimensions, int kind);
