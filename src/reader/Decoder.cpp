#include "reader/Decoder.h"

#include "reader/Exposure.h"

#include <algorithm>
#include <new>

namespace reader {
namespace {

/// While this lives, several threads read the file.
class CSharing
{
public:
    explicit CSharing(CFileStream& stream) : m_stream(stream) { m_stream.setShared(true); }
    ~CSharing() { m_stream.setShared(false); }
    CSharing(const CSharing&) = delete;
    CSharing& operator=(const CSharing&) = delete;

private:
    CFileStream& m_stream;
};

template <size_t Length>
void copyText(const char (&from)[Length], char (&to)[Length])
{
    std::copy_n(from, Length - 1, to);
}

} // namespace

CDecoder::CDecoder(std::streambuf& file, INT64 length) : m_stream(file, length)
{
    set_exifparser_handler(onExifTag, this);
    // The offset's type is not the same in every release.
    set_dataerror_handler(
        [](void* decoder, const char*, auto offset) {
            auto& self = *static_cast<CDecoder*>(decoder);
            (offset < 0 ? self.m_bEndMet : self.m_bDamageMet) = true;
        },
        this);
}

bool CDecoder::isDone(int result)
{
    if (result == LIBRAW_UNSUFFICIENT_MEMORY)
        throw std::bad_alloc();
    return result == LIBRAW_SUCCESS;
}

bool CDecoder::readHeader()
{
    if (!isDone(open_datastream(&m_stream)))
        return false;
    limitPlanarPreview();
    mendExposure();
    return true;
}

SShot CDecoder::shot()
{
    const libraw_imgother_t& other = imgdata.other;
    SShot shot{.iso = other.iso_speed,
               .exposureTime = other.shutter,
               .aperture = other.aperture,
               .focalLength = other.focal_len,
               .time = other.timestamp};
    copyText(imgdata.idata.make, shot.maker);
    copyText(imgdata.idata.model, shot.model);
    copyText(other.artist, shot.artist);
    std::ranges::copy(other.gpsdata, shot.place);
    return shot;
}

std::optional<size_t> CDecoder::readPreview()
{
    const size_t read = m_stream.readBytes();
    const size_t missing = m_stream.missingBytes();
    if (!isDone(unpack_thumb()))
        return {};
    // Strips beyond the end are not even asked for.
    if (hasPlainPreview())
        return std::max<size_t>(m_stream.readBytes() - read, imgdata.thumbnail.tlength) - (m_stream.readBytes() - read);
    return m_stream.missingBytes() - missing;
}

bool CDecoder::develop()
{
    const int result = dcraw_process();
    // Without the memory for a picture, LibRaw forgets the file. Then release 0.20 goes on and says that all went well,
    // and later ones blame their own pool.
    if (imgdata.sizes.raw_width == 0 && (result == LIBRAW_SUCCESS || result == LIBRAW_MEMPOOL_OVERFLOW))
        throw std::bad_alloc();
    return isDone(result);
}

void CDecoder::mendExposure()
{
    // A 0 stands for an unknown exposure or aperture. LibRaw makes a whole second and a whole opening of it, by way of
    // their logarithms.
    if (m_bUnknownTime)
        imgdata.other.shutter = 0;
    // Then it was told the stops.
    else if (!m_bStatesTime)
        imgdata.other.shutter = usualExposure(imgdata.other.shutter);
    if (m_bUnknownAperture)
        imgdata.other.aperture = 0;
}

/// For a preview that is stored plane by plane, LibRaw 0.20 reads the file's length of it once for each plane, into a
/// buffer that it sized by the pixels.
void CDecoder::limitPlanarPreview()
{
#if !LIBRAW_COMPILE_CHECK_VERSION_NOTLESS(0, 21)
    if (write_thumb == &CDecoder::layer_thumb)
        imgdata.thumbnail.tlength = unsigned{imgdata.thumbnail.twidth} * imgdata.thumbnail.theight;
#endif
}

bool CDecoder::hasPlainPreview() const
{
#if LIBRAW_COMPILE_CHECK_VERSION_NOTLESS(0, 21)
    return libraw_internal_data.unpacker_data.thumb_format == LIBRAW_INTERNAL_THUMBNAIL_PPM;
#else
    return write_thumb == &CDecoder::ppm_thumb;
#endif
}

void CDecoder::onExifTag(void* decoder, int tag, int, int, unsigned, void* file, INT64)
{
    enum ETag { ExposureTime = 0x829A, FNumber = 0x829D };
    auto& self = *static_cast<CDecoder*>(decoder);
    // Above these bits stands the directory.
    self.m_bStatesTime = self.m_bStatesTime || (tag & 0xFFFF) == ExposureTime;
    if (tag != ExposureTime && tag != FNumber)
        return;
    uint32_t numerator = 0;
    static_cast<LibRaw_abstract_datastream*>(file)->read(&numerator, sizeof numerator, 1);
    (tag == ExposureTime ? self.m_bUnknownTime : self.m_bUnknownAperture) = numerator == 0;
}

void CDecoder::crxLoadDecodeLoop(void* image, int planes)
{
    const CSharing sharing(m_stream);
    LibRaw::crxLoadDecodeLoop(image, planes);
}

#if LIBRAW_COMPILE_CHECK_VERSION_NOTLESS(0, 21)
void CDecoder::fuji_decode_loop(fuji_compressed_params* common, int count, INT64* offsets, unsigned* sizes,
                                uchar* bases)
{
    const CSharing sharing(m_stream);
    LibRaw::fuji_decode_loop(common, count, offsets, sizes, bases);
}
#else
void CDecoder::fuji_decode_loop(const fuji_compressed_params* common, int count, INT64* offsets, unsigned* sizes)
{
    const CSharing sharing(m_stream);
    LibRaw::fuji_decode_loop(common, count, offsets, sizes);
}
#endif

} // namespace reader
