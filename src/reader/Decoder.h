#pragma once

#include "reader/FileStream.h"
#include "reader/Protocol.h"

#include <libraw.h>

#include <atomic>
#include <optional>

namespace reader {

/// LibRaw, and what it does not tell of a file by itself. Every step may throw `std::bad_alloc`.
class CDecoder : private LibRaw
{
public:
    CDecoder(std::streambuf& file, INT64 length);

    using LibRaw::dcraw_clear_mem;
    using LibRaw::imgdata;

    /// False when it is no camera file.
    bool readHeader();
    SShot shot();

    /// For a file whose header has been read and nothing else.
    bool adjustSizes() { return isDone(adjust_sizes_info_only()); }

    /// How many bytes of the preview the file lacks; nothing when it has no preview.
    std::optional<size_t> readPreview();
    libraw_processed_image_t* makePreview() { return dcraw_make_mem_thumb(); }

    bool decodeSensor() { return isDone(unpack()); }
    bool develop();
    using LibRaw::copy_mem_image;
    using LibRaw::get_mem_image_format;

    bool hasMetEnd() const { return m_bEndMet; }
    bool hasMetDamage() const { return m_bDamageMet; }

private:
    static bool isDone(int result);
    static void onExifTag(void* decoder, int tag, int, int, unsigned, void* file, INT64);

    void mendExposure();
    void limitPlanarPreview();
    bool hasPlainPreview() const;

    // LibRaw reads these two makers' files with several threads.
    void crxLoadDecodeLoop(void* image, int planes) override;
#if LIBRAW_COMPILE_CHECK_VERSION_NOTLESS(0, 21)
    void fuji_decode_loop(fuji_compressed_params* common, int count, INT64* offsets, unsigned* sizes,
                          uchar* bases) override;
#else
    void fuji_decode_loop(const fuji_compressed_params* common, int count, INT64* offsets, unsigned* sizes) override;
#endif

    CFileStream m_stream;
    bool m_bStatesTime = false;
    bool m_bUnknownTime = false;
    bool m_bUnknownAperture = false;
    std::atomic<bool> m_bEndMet = false;
    std::atomic<bool> m_bDamageMet = false;
};

} // namespace reader
