#include "codec/tiff/RationedFile.h"

#include "codec/MessageHandler.h"

namespace codec {

CRationedFile::CRationedFile(const QString& path) : QFile(path)
{
    // A damaged fax is read twice, and any other file once.
    constexpr int kMostReadings = 3;
    // Up to here, finding out costs less than a wrong refusal would.
    constexpr qint64 kAlwaysRead = 1'000'000;
    if (open(ReadOnly | Unbuffered))
        m_left = kMostReadings * size() + kAlwaysRead;
}

qint64 CRationedFile::readData(char* bytes, qint64 count)
{
    if (m_left < 0)
        return 0;
    const qint64 length = QFile::readData(bytes, count);
    m_left -= length;
    if (m_left < 0)
        reportMessage("TIFF", "The file names the same bytes too many times");
    return length;
}

} // namespace codec
