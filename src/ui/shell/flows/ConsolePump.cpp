/*
 * Polls the command thread from a timer, so console lines run inside the event loop.
 */
#include "ui/shell/flows/ConsolePump.h"

#include "engine/Base.h"
#include "engine/console/Console.h"

#include <QCoreApplication>

CConsolePump::CConsolePump(ZOR::CBase& engine, QObject* parent) : QObject(parent), m_engine(engine)
{
    constexpr int kIntervalMs = 100;
    connect(&m_cmdTimer, &QTimer::timeout, this, &CConsolePump::cmdTimerLoop);
    m_cmdTimer.start(kIntervalMs);
    m_cmdThread.start();
}

void CConsolePump::cmdTimerLoop()
{
    QString line;
    // Each tick takes one line at most, so ten waiting lines need about a second at 100 ms.
    if (!m_cmdThread.popCmd(&line) || line.isEmpty())
        return;
    if (line == "exit") {
        m_cmdTimer.stop();
        QCoreApplication::exit(0);
    } else {
        m_engine.m_pConsole->exec(line);
    }
}
