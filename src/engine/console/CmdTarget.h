#pragma once

#include <QString>
#include <QVariant>

namespace ZOR {

/// One `-name value words` of a command line.
struct SCommandParam
{
    QString name;
    QString value;
};

/// Answers the console commands that it has registered.
class ICmdTarget
{
public:
    virtual ~ICmdTarget() = default;

    /// An invalid result is no answer. Clearing `*pContinue` keeps the command from the later targets.
    virtual QVariant onCommand(const QString& command, int paramCount, const SCommandParam* params, bool* pContinue,
                               QVariant userData) = 0;
};

} // namespace ZOR
