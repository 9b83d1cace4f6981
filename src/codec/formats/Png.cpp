/*
 * Keeps libpng's structures for one file, and offers two helpers that work on PNG chunks without
 * it. When libpng fails, onError() stores the text and jumps back into run(), which throws it.
 */
#include "codec/formats/Png.h"

#include "codec/MessageHandler.h"

#include <QIODevice>
#include <QtEndian>
#include <zlib.h>

#include <algorithm>
#include <cctype>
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
    // Copied before the jump, because the text may lie in a stack frame that the jump abandons.
    // Longer texts are cut to 199 characters.
    qstrncpy(static_cast<CPng*>(png_get_error_ptr(png))->m_error.data(), text, sizeof m_error);
    png_longjmp(png, 1);
}

void visitPngChunks(QIODevice& file, const std::function<bool(const QByteArray& type, qint64 length)>& visit)
{
    constexpr int kFirstChunk = 8;
    constexpr int kChecksumLength = 4;
    // Asked once, because there may be millions of chunks.
    const qint64 end = file.size();
    for (qint64 chunk = kFirstChunk; chunk < end && file.seek(chunk);) {
        const qint64 length = qFromBigEndian<quint32>(file.read(4).leftJustified(4, 0).constData());
        const QByteArray type = file.read(4);
        // Worked out before the visit, which may move the file. The header chunk at 8 has 13 bytes
        // of contents from 16 on, so the next chunk is at 16 + 13 + 4 = 33.
        chunk = file.pos() + length + kChecksumLength;
        const bool isNamed =
            type.size() == 4 && std::ranges::all_of(type, [](uint8_t letter) { return std::isalpha(letter); });
        if (!isNamed || length > end - file.pos() || !visit(type, length))
            break;
    }
}

QByteArray inflated(const QByteArray& packed)
{
    constexpr uLongf kLongest = 8'000'000;
    // Goes in as the room there is and comes out as the length used.
    uLongf length = kLongest;
    QByteArray bytes(length, Qt::Uninitialized);
    const int result = uncompress(reinterpret_cast<Bytef*>(bytes.data()), &length,
                                  reinterpret_cast<const Bytef*>(packed.constData()), packed.size());
    return result == Z_OK ? bytes.first(qsizetype(length)) : QByteArray();
}

} // namespace codec
