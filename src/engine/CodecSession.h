#pragma once

#include <QtGlobal>

namespace ZOR {

class CLog;

/// Keeps the picture library set up for as long as any session lives, and sends the library's messages to the
/// log of the oldest one. Sessions may begin and end on any thread, in any order.
class CCodecSession
{
public:
    explicit CCodecSession(CLog& log);
    ~CCodecSession();
    Q_DISABLE_COPY_MOVE(CCodecSession)

private:
    CLog& m_Log;
};

} // namespace ZOR
