#pragma once

#include <QString>

namespace online {

/// Turns what the user does into usage codes for the recorder. GUI thread only.
class CReportInfo
{
public:
    /// `paths` is one picture, or a bracketed set joined by ";".
    void reportImageFormat(const QString& paths);
    void reportImageSize(int width, int height);
    void reportMergeImageCount(int count);
    void reportMergeImageSize(int width, int height);
    void reportHDRAntighost();
    void reportHDRTomType(int type);
    void reportRAWTomType(int type);
    void reportEffectID(int id);
    void reportFrameID(int id);
    /// One of the kActionShift codes.
    void reportShiftType(int code);
    /// kActionFirstTemplate plus the template's number less one, or 0 for an unknown template.
    void reportSpliceID(int id);
    /// The index of the background swatch, 0 to 3.
    void reportSpliceColor(int index);
};

} // namespace online
