#pragma once

class QImage;
class QString;
class QWidget;

/// For pages that hold their finished picture themselves: writes it in the format of the suffix and tells the user
/// whether that worked. False when the file was not written. `quality` is the JPEG quality setting.
bool saveWithNote(QWidget* parent, const QImage& picture, const QString& path, int quality);
