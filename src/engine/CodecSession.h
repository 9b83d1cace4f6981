#pragma once

#include <QtGlobal>

namespace ZOR {

class CLog;

/// Sends what the picture files' libraries have to say to the log of the oldest living session. Sessions may begin and
/// end on any thread, in any order.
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
