#include "codec/formats/Png.h"

#include "codec/Library.h"

#include <zlib.h>

#include <new>

namespace codec {
namespace {

void onWarning(png_structp /*png*/, const char* text)
{
    reportMessage("PNG", QString::fromLatin1(text));
}

} // namespace

CPng::CPng(ETask task) : m_task(task)
{
    const auto create = task == ETask::Read ? png_create_read_struct : png_create_write_struct;
    png = create(PNG_LIBPNG_VER_STRING, this, onError, onWarning);
    info = png ? png_create_info_struct(png) : nullptr;
    if (!info)
        throw std::bad_alloc();
}

CPng::~CPng()
{
    if (m_task == ETask::Read)
        png_destroy_read_struct(&png, &info, nullptr);
    else
        png_destroy_write_struct(&png, &info);
}

void CPng::onError(png_structp png, const char* text)
{
    qstrncpy(static_cast<CPng*>(png_get_error_ptr(png))->m_error.data(), text, sizeof m_error);
    png_longjmp(png, 1);
}

QByteArray inflated(const QByteArray& packed)
{
    constexpr uLongf kLongest = 8'000'000;
    uLongf length = kLongest;
    QByteArray bytes(length, Qt::Uninitialized);
    const int result = uncompress(reinterpret_cast<Bytef*>(bytes.data()), &length,
                                  reinterpret_cast<const Bytef*>(packed.constData()), packed.size());
    return result == Z_OK ? bytes.first(qsizetype(length)) : QByteArray();
}

} // namespace codec
