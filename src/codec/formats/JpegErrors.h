#pragma once

#include <csetjmp>
#include <cstdio>
#include <jpeglib.h>
#include <stdexcept>

// Its numbers depend on the settings in the header above.
#include <jerror.h>

namespace codec {

/// Makes exceptions of libjpeg's errors, for one decoder or encoder, and passes on the first of its warnings.
class CJpegErrors : private jpeg_error_mgr
{
public:
    CJpegErrors();

    jpeg_error_mgr* manager() { return this; }

    /// Calls `work()` and throws what went wrong in it. An error jumps out of `work`, so nothing in there may need a
    /// destructor.
    template <typename Work>
    void attempt(Work work)
    {
        if (setjmp(m_start) != 0)
            throw std::runtime_error(m_text);
        work();
        reportWarning();
    }

    /// Whether a warning told of coded data that ended too early or did not fit.
    bool hasMetBadData() const { return m_hasMetBadData; }

private:
    static void onError(j_common_ptr codec);
    static void onMessage(j_common_ptr codec, int level);
    void reportWarning();

    std::jmp_buf m_start = {};
    char m_text[JMSG_LENGTH_MAX] = {};
    bool m_hasMetBadData = false;
    bool m_isReported = false;
};

} // namespace codec
