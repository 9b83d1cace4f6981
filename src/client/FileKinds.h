#pragma once

// What a file name, or several joined by ";", says about the picture. Case does not matter, and a
// suffix counts wherever it stands in the name. The program asks only the last one.

class QString;

namespace ZOR {

/// One camera RAW file.
bool isRAW(const QString& name);

/// A bracketed set, or a Radiance or OpenEXR file.
bool isHDR(const QString& name);

/// An ordinary picture of the kind that can be enhanced.
bool isIE(const QString& name);

/// The name ends in ".hdr" or ".exr".
bool hasRadianceSuffix(const QString& name);

} // namespace ZOR
