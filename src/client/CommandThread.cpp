/*
 * Reads a descriptor byte by byte in its own event loop and queues each finished line until popCmd
 * fetches it. The mutex guards the queue, which the reading thread fills and the caller empties.
 */
#include "client/CommandThread.h"

#include <QFile>
#include <QSocketNotifier>

#include <utility>

namespace ZOR {

CCommandThread::CCommandThread(QObject* parent, int descriptor) : QThread(parent), m_iDescriptor(descriptor) {}

CCommandThread::~CCommandThread()
{
    quit();
    wait();
}

bool CCommandThread::popCmd(QString* line)
{
    const std::scoped_lock lock(m_CmdMutex);
    if (m_CmdList.empty())
        return false;
    if (line)
        *line = m_CmdList.front();
    m_CmdList.pop_front();
    return true;
}

void CCommandThread::run()
{
    QFile input;
    if (!input.open(m_iDescriptor, QIODevice::ReadOnly | QIODevice::Unbuffered))
        return;

    QByteArray line;
    // Made inside run, so that it belongs to this thread and its handler runs in this event loop,
    // where `line` needs no lock.
    QSocketNotifier notifier(m_iDescriptor, QSocketNotifier::Read);
    // One byte for each notice: a longer read could block, and the thread could not be stopped.
    connect(&notifier, &QSocketNotifier::activated, &notifier, [&] {
        char byte = 0;
        // At the end of the input, a last line without a newline is still queued.
        const bool atEnd = input.read(&byte, 1) != 1;
        if (atEnd || byte == '\n')
            pushCmd(std::exchange(line, {}));
        else if (line.size() < kMaxLineLength)
            line += byte;
        if (atEnd)
            quit();
    });
    exec();
}

void CCommandThread::pushCmd(QByteArray line)
{
    if (line.endsWith('\r'))
        line.chop(1);
    if (line.isEmpty())
        return;
    const std::scoped_lock lock(m_CmdMutex);
    m_CmdList.push_back(QString::fromLatin1(line));
}

} // namespace ZOR
