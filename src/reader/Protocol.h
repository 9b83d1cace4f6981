#pragma once

#include <algorithm>
#include <cstdint>

#include <unistd.h>

/// What the editor asks about camera and OpenEXR files, and what comes back.
///
/// Their decoders trust the file, and a damaged or crafted one may end them, keep them busy or take them over. So the
/// editor starts the program `picturereader` when it meets such a file. For each that it hands over there is a new
/// process, which can do nothing but read this one and answer questions about it, until the editor closes the
/// connection.
namespace reader {

/// What the program says first. Another build's would not understand the editor.
inline constexpr char kGreeting[] = SOLVANE_READER_KIND;

/// Whether a file that was handed over has got its process.
enum class EStart : char { Failed, Done };

enum class EQuestion : int32_t {
    // Of a camera file
    /// Whether it is one.
    Kind,
    /// How large its development would be.
    Size,
    /// The picture that the camera embedded, and what the file tells about the photograph.
    Preview,
    // The sensor has to be decoded for the rest, which takes longer.
    /// A development for the screen: 8-bit BGR in sRGB.
    Picture,
    HalfPicture,
    /// A development in 16-bit BGR: linear light with sRGB's colours.
    LinearPicture,
    /// The demosaiced sensor as it lies in the camera: four samples of 16 bits a pixel, in the camera's own colours.
    Sensor,
    // Of an OpenEXR file
    ExrSize,
    /// The next rows of its picture, in BGR: halves or floats, as the file has them.
    ExrRows,
};

enum class EDemosaic : int32_t { Ahd, ModifiedAhd, Vng };

struct SQuestion
{
    EQuestion about = EQuestion::Kind;
    /// For the sensor. One of four colours has no choice.
    EDemosaic demosaic = EDemosaic::Ahd;
};

enum class EOutcome : int32_t {
    /// The sensor's data is decoded. The answer itself is still to come.
    Decoded,
    Answered,
    NoCameraFile,
    /// A camera file that is far too short for its sensor.
    TooShort,
    /// The file lacks what was asked for, or is damaged there.
    Failed,
    // The rest refuses the file, whatever it may be.
    OutOfMemory,
    TookTooLong,
};

/// Of what is unknown there is a 0. Texts end with one.
struct SShot
{
    char maker[64] = {};
    char model[64] = {};
    char artist[64] = {};
    float iso = 0;
    float exposureTime = 0;
    float aperture = 0;
    float focalLength = 0;
    int64_t time = 0;
    /// As LibRaw gives them.
    uint32_t place[32] = {};
};

/// `bytes` bytes follow: a JPEG file, or rows of pixels without padding. No `bool` is in it, since a reader that has
/// been taken over could give it a third value.
struct SAnswer
{
    EOutcome outcome = EOutcome::Answered;
    /// Not 0 when the sensor's data ended too early, or made no sense.
    int32_t endMet = 0;
    int32_t damageMet = 0;
    SShot shot = {};

    int32_t width = 0;
    int32_t height = 0;
    int32_t channels = 0;
    int32_t bits = 0;
    /// The steps that turn it upright, as `sizes.flip` has them.
    int32_t flip = 0;
    uint64_t bytes = 0;

    // Of a preview
    /// Not 0 for a JPEG file.
    int32_t isJpeg = 0;
    /// How long that is without the EXIF segment that LibRaw may have put in.
    uint64_t storedBytes = 0;
    /// How much of the preview lies beyond the end of the file.
    uint64_t missingBytes = 0;

    // Of a sensor
    int32_t colors = 0;
    float toLinearSrgb[3][4] = {};
};

/// What reading a file of this length may take. A whole one needs a fraction of it, whatever its camera. The editor
/// needs memory too.
inline uint64_t mostMemory(uint64_t fileLength)
{
    constexpr uint64_t kAlways = 400 << 20;
    constexpr uint64_t kPerByte = 400;
    const uint64_t halfOfMachine = uint64_t(::sysconf(_SC_PHYS_PAGES)) / 2 * uint64_t(::sysconf(_SC_PAGESIZE));
    return std::min(kAlways + fileLength * kPerByte, halfOfMachine);
}

} // namespace reader
