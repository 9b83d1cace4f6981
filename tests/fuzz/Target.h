#pragma once

#include <QByteArrayList>
#include <QString>

#include <functional>
#include <map>

/// A fuzz target hands any bytes to one parser. It reports a fault by crashing, throwing or failing SOLVANE_ASSERT.
/// It runs no command, loads no plug-in, writes only through `write` and talks to nobody but itself.
namespace fuzz {

struct STarget
{
    void (*run)(const QByteArray& input);
    /// A few small inputs that the parser accepts.
    std::function<QByteArrayList()> seeds;
};

const std::map<std::string, STarget>& targets();

/// A constant of this type adds a target.
class CRegistration
{
public:
    CRegistration(const char* name, const STarget& target);
};

/// Moves the process into a temporary installation, with its home, temporary and current folders. Call it first.
void enterSandbox();

/// Writes a file below the sandbox's root and returns its path.
QString write(const QString& name, const QByteArray& bytes);

} // namespace fuzz
