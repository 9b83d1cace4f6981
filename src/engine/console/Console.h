#pragma once

#include "engine/IPEElement.h"
#include "engine/console/CmdTarget.h"

#include <QHash>
#include <QMap>
#include <QStringList>

#include <vector>

namespace ZOR {

/// Describes a command's parameter to a host. The console only keeps it.
struct SCommandParamDesc
{
    QString name;
    int type = 0;
    int flags = 0;
};

struct SCommandDesc
{
    std::vector<SCommandParamDesc> params;
    ICmdTarget* target = nullptr;
};

/// Runs command lines such as `scale -x 1 2 -keep` on the targets registered for the first word.
/// Used by its engine's thread only.
class CConsole : public ICmdTarget, public CIPEElement
{
public:
    explicit CConsole(CBase* base);
    ~CConsole() override;

    /// Several targets may share a name. A target unregisters before it or the console ends.
    bool registerCommand(const QString& name, const SCommandDesc& desc);
    bool unregisterCommand(const QString& name, ICmdTarget* target);

    /// Delivers the line to one target, or to all in registration order, and returns the valid answers.
    QHash<ICmdTarget*, QVariant> exec(const QString& line, ICmdTarget* target = nullptr, const QVariant& userData = {});
    /// Lists the commands that begin with the prefix.
    bool intelligentCommand(const QString& prefix, QStringList* names) const;

    QVariant onCommand(const QString& command, int paramCount, const SCommandParam* params, bool* pContinue,
                       QVariant userData) override;

private:
    QString helpText() const;

    QMap<QString, QVector<SCommandDesc>> m_Commands;
    int m_iDepth = 0;
};

} // namespace ZOR
