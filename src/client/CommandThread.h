#pragma once

#include <QString>
#include <QThread>

#include <deque>
#include <mutex>

namespace ZOR {

/// Collects the lines typed into the terminal that started the program, for the engine's console.
/// It ends at the end of the input, on exit(), or when it is destroyed.
class CCommandThread final : public QThread
{
public:
    static constexpr int kStandardInput = 0;
    /// The rest of a longer line is dropped, so that it cannot run as a command of its own.
    static constexpr int kMaxLineLength = 119;

    explicit CCommandThread(QObject* parent = nullptr, int descriptor = kStandardInput);
    ~CCommandThread() override;

    /// Takes the oldest line, into `line` unless that is null. False when none is waiting.
    bool popCmd(QString* line);

protected:
    void run() override;

private:
    void pushCmd(QByteArray line);

    const int m_iDescriptor;
    std::mutex m_CmdMutex;
    std::deque<QString> m_CmdList;
};

} // namespace ZOR
