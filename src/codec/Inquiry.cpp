/*
 * Holds a conversation with the process that reads the file, one question at a time. `ask` starts
 * that process when there is no channel yet, sends the question, and receives an answer and then
 * the bytes that it announces. Both sides have to agree on what comes next in the channel, so a
 * failure at any step bars all later questions.
 */
#include "codec/Inquiry.h"

#include "codec/MessageHandler.h"
#include "codec/RawFile.h"
#include "codec/ReaderProgram.h"

#include <QFile>

#include <utility>

#include <fcntl.h>
#include <sys/stat.h>

namespace codec {

using reader::EOutcome;
using reader::SAnswer;

SAnswer CInquiry::ask(const reader::SQuestion& question, const Target& target, const std::function<void()>& onDecoded)
{
    // Whatever ends this early leaves an answer behind that belongs to no later question.
    if (std::exchange(m_bRefused, true))
        throw SReaderLost(bool(m_channel));
    if (!m_channel)
        start();
    if (!reader::send(m_channel, &question, sizeof question))
        refuse("The file has ended the process that read it");
    SAnswer answer = receiveAnswer();
    // This is only word that decoding is done; the answer that counts comes after it.
    if (answer.outcome == EOutcome::Decoded) {
        if (onDecoded)
            onDecoded();
        answer = receiveAnswer();
    }
    if (answer.bytes > 0)
        receiveBytes(answer, target);
    // Everything announced has been read by now, so the next answer starts cleanly. An exception
    // from `onDecoded` or `target` skips this line and bars later questions too.
    m_bRefused = false;
    if (answer.endMet)
        reportMessage(m_formatName, "Unexpected end of file");
    if (answer.damageMet)
        reportMessage(m_formatName, "Corrupt data");
    return answer;
}

void CInquiry::start()
{
    const reader::CDescriptor file(::open(QFile::encodeName(m_path).constData(), O_RDONLY | O_CLOEXEC));
    struct stat facts = {};
    if (!file || ::fstat(file.number(), &facts) != 0)
        refuse("The file cannot be opened");
    // Taken from the descriptor that the reader gets, not from the path, which might name another
    // file by now.
    m_length = uint64_t(facts.st_size);
    try {
        m_channel = startReading(file);
    } catch (const std::runtime_error& error) {
        refuse(error.what());
    }
}

SAnswer CInquiry::receiveAnswer()
{
    SAnswer answer;
    if (!reader::receive(m_channel, &answer, sizeof answer))
        refuse("The file has ended the process that read it");
    switch (answer.outcome) {
    case EOutcome::OutOfMemory:
        refuse("Reading the file takes too much memory");
    case EOutcome::TookTooLong:
        refuse("Reading the file takes too long");
    default:
        break;
    }
    // The other process may have sent these without a closing zero.
    for (auto* text : {&answer.shot.maker, &answer.shot.model, &answer.shot.artist})
        std::end(*text)[-1] = '\0';
    return answer;
}

void CInquiry::receiveBytes(const SAnswer& answer, const Target& target)
{
    // The limit is checked first, so that `target` is not asked to allocate for an impossible
    // number of bytes.
    const bool bPossible = target && answer.bytes <= reader::mostMemory(m_length);
    const cv::Mat memory = bPossible ? target(answer) : cv::Mat();
    if (memory.empty() || memory.total() * memory.elemSize() != answer.bytes)
        refuse("What the file's reader says cannot be true");
    // Rows may be padded here.
    const int pieces = memory.isContinuous() ? 1 : memory.rows;
    // The sizes agree, so the division is exact: 30 bytes for 3 padded rows come as 3 pieces of
    // 10.
    for (int piece = 0; piece < pieces; ++piece) {
        if (!reader::receive(m_channel, const_cast<uchar*>(memory.ptr(piece)), answer.bytes / size_t(pieces)))
            refuse("The file has ended the process that read it");
    }
}

void CInquiry::refuse(const QString& reason)
{
    reportMessage(m_formatName, reason);
    throw SReaderLost(bool(m_channel));
}

} // namespace codec
