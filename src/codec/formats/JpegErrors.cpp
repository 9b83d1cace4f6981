/*
 * Connects libjpeg's callbacks with `attempt`: a fatal error leaves its text in the object and
 * jumps back there to be thrown, while warnings are counted and the first one's text is kept for a
 * report after the work.
 */
#include "codec/formats/JpegErrors.h"

#include "codec/MessageHandler.h"

namespace codec {

CJpegErrors::CJpegErrors() : jpeg_error_mgr()
{
    // Fills in all the handlers, so ours have to be set afterwards.
    jpeg_std_error(this);
    error_exit = onError;
    emit_message = onMessage;
}

void CJpegErrors::onError(j_common_ptr codec)
{
    // The decoder skips such a marker when it is let go on.
    if (codec->err->msg_code == JERR_UNKNOWN_MARKER)
        return onMessage(codec, -1);
    auto* errors = static_cast<CJpegErrors*>(codec->err);
    errors->format_message(codec, errors->m_text);
    std::longjmp(errors->m_start, 1);
}

void CJpegErrors::onMessage(j_common_ptr codec, int level)
{
    // Levels from 0 up are mere traces; warnings come as -1.
    if (level >= 0)
        return;
    auto* errors = static_cast<CJpegErrors*>(codec->err);
    errors->m_hasMetBadData |= errors->msg_code == JWRN_HIT_MARKER || errors->msg_code == JWRN_EXTRANEOUS_DATA;
    if (errors->num_warnings++ == 0)
        errors->format_message(codec, errors->m_text);
}

void CJpegErrors::reportWarning()
{
    if (num_warnings > 0 && !m_isReported)
        reportMessage("JPEG", QString::fromLocal8Bit(m_text));
    // Once the count is back at 0, the next warning is reported again.
    m_isReported = num_warnings > 0;
}

} // namespace codec
