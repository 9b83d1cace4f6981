/*
 * Builds a quiet engine for tests, fills its scene and records its log. Standard output is dropped
 * while the constructor runs, and the recorder is added last, so messages from the start-up do not
 * reach it. CLogRecorder keeps messages and progress in one list under a mutex and tells them
 * apart by channel when they are read.
 */
#include "support/engine/TestEngine.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <stdexcept>

namespace test {

void CLogRecorder::messageLogged(const QString& message, ZOR::ELogMessageLevel level, int channel, const QString&)
{
    const std::scoped_lock lock(m_mutex);
    m_entries.append({message, level, channel});
}

QStringList CLogRecorder::messages(ZOR::ELogMessageLevel least) const
{
    const std::scoped_lock lock(m_mutex);
    QStringList texts;
    for (const SEntry& entry : m_entries) {
        if (entry.channel == ZOR::kMessageChannel && entry.level >= least)
            texts.append(entry.text);
    }
    return texts;
}

// Text that is not a number comes out as 0.
QList<int> CLogRecorder::progress(int channel) const
{
    const std::scoped_lock lock(m_mutex);
    QList<int> percentages;
    for (const SEntry& entry : m_entries) {
        if (entry.channel == channel)
            percentages.append(entry.text.toInt());
    }
    return percentages;
}

void CLogRecorder::clear()
{
    const std::scoped_lock lock(m_mutex);
    m_entries.clear();
}

CSilentOutput::CSilentOutput() : m_savedOutput(dup(STDOUT_FILENO))
{
    // Text buffered so far belongs to the real output and would otherwise be flushed into
    // /dev/null later.
    std::fflush(stdout);
    const int nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDOUT_FILENO);
    // Standard output now has its own descriptor for /dev/null, so this one is no longer needed.
    close(nowhere);
}

CSilentOutput::~CSilentOutput()
{
    // Must come before the switch back, or text printed in the meantime would still appear.
    std::fflush(stdout);
    dup2(m_savedOutput, STDOUT_FILENO);
    close(m_savedOutput);
}

CTestEngine::CTestEngine(std::span<const ZOR::FactoryMaker> types, const QString& configFile)
{
    const CSilentOutput silence;
    m_base = std::make_unique<ZOR::CBase>(configFile.isEmpty() ? folder.path("none.cfg") : configFile,
                                          QMap<QString, QString>(), types);
    m_base->m_pLog->m_bEnabled = false;
    // The shell is made from the engine and the engine is initialised with the shell, which fixes
    // the order of these steps.
    m_shell = std::make_unique<ZOR::CDummyShellSystem>(m_base.get());
    m_base->initialise(m_shell.get());
    m_base->m_pLog->addListener(&log);
}

// Members are destroyed in reverse order, the engine before m_shell, so the shell set here is
// still there while the engine goes.
CTestEngine::~CTestEngine()
{
    // A test may have put in a shell of its own, which is gone by now.
    scene().setShellSystem(m_shell.get());
}

// Throws for a null result because add() needs an object to refer to.
ZOR::CBaseObject& CTestEngine::addObject(const QString& typeName, const QString& name, ZOR::PropertyMap values,
                                         ZOR::CBaseObject* parent)
{
    values.insert("name", name);
    ZOR::CBaseObject* object = scene().createObject(parent, typeName, values);
    if (!object)
        throw std::invalid_argument("No such object type: " + typeName.toStdString());
    return *object;
}

// The elements are inserted as they are, so they must be well-formed XML. Without any, the project
// is an empty root.
int CTestEngine::load(const QByteArray& elements)
{
    return scene().loadScene(folder.write("project.zor", "<ZOR_PROJECT>" + elements + "</ZOR_PROJECT>"));
}

} // namespace test
