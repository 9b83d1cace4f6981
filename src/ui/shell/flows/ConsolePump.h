#pragma once

#include "client/CommandThread.h"

#include <QTimer>

namespace ZOR {
class CBase;
}

/// Runs the lines typed on standard input on the engine's console, on the GUI thread. The line "exit" ends the
/// program.
class CConsolePump : public QObject
{
public:
    CConsolePump(ZOR::CBase& engine, QObject* parent);

private:
    void cmdTimerLoop();

    ZOR::CBase& m_engine;
    ZOR::CCommandThread m_cmdThread;
    QTimer m_cmdTimer;
};
