/*
 * Splits a command line into a name and dash parameters and hands them to the targets registered
 * under that name. exec takes the name from the tokenizer, has readParameters gather the rest,
 * then calls onCommand on the targets in turn and collects their valid answers. The console is
 * itself a target, registered by its constructor for help and loglevel. Messages go to the
 * engine's log, which must therefore exist until the destructor has run.
 */
#include "engine/console/Console.h"

#include "engine/Base.h"
#include "engine/console/Tokenizer.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

constexpr auto kHelp = "help"_L1;
constexpr auto kLogLevel = "loglevel"_L1;

// Expects a word that starts with a dash and looks at the character after it, so -5 counts as a
// number while -x, -.5 and a lone dash do not.
bool isNegativeNumber(QStringView word)
{
    return word.size() > 1 && word[1] >= u'0' && word[1] <= u'9';
}

/// Words before the first dash are dropped.
std::vector<SCommandParam> readParameters(CTokenizer& tokenizer)
{
    std::vector<SCommandParam> params;
    while (const auto word = tokenizer.GetNextToken()) {
        // A negative number continues a value once a parameter is open: -x 1 -2 gives x the value
        // "1 -2", but a leading -5 opens a parameter named 5.
        if (word->startsWith(u'-') && (params.empty() || !isNegativeNumber(*word))) {
            params.push_back({word->sliced(1).toString(), {}});
        } else if (!params.empty()) {
            QString& value = params.back().value;
            if (!value.isEmpty())
                value += u' ';
            value += *word;
        }
    }
    return params;
}

} // namespace

CConsole::CConsole(CBase* base) : CIPEElement(base)
{
    registerCommand(kHelp, {{}, this});
    registerCommand(kLogLevel, {{}, this});
}

CConsole::~CConsole()
{
    unregisterCommand(kHelp, this);
    unregisterCommand(kLogLevel, this);
    if (m_Commands.isEmpty())
        return;
    m_pBase->m_pLog->logMessage(u"Not Unregisted command(s):"_s);
    for (const QString& name : m_Commands.keys())
        m_pBase->m_pLog->logMessage(name);
}

bool CConsole::registerCommand(const QString& name, const SCommandDesc& desc)
{
    CLog& log = *m_pBase->m_pLog;
    if (!desc.target) {
        log.logMessage(u"Null command target!"_s);
        return false;
    }
    // The lookup creates an empty list for a new name. Such a list cannot hold a duplicate, so it
    // gets its first entry below and no empty list stays behind.
    QVector<SCommandDesc>& registrations = m_Commands[name];
    if (!registrations.isEmpty())
        log.logMessage(u"Command '%1' does already exist!"_s.arg(name));
    if (std::ranges::count(registrations, desc.target, &SCommandDesc::target) > 0) {
        log.logMessage(u"Command '%1' with same target does already exist!"_s.arg(name), ELogMessageLevel::Error);
        return false;
    }
    registrations.append(desc);
    return true;
}

bool CConsole::unregisterCommand(const QString& name, ICmdTarget* target)
{
    if (!target) {
        m_pBase->m_pLog->logMessage(u"Null command target!"_s);
        return false;
    }
    const auto command = m_Commands.find(name);
    if (command == m_Commands.end()) {
        m_pBase->m_pLog->logMessage(u"Command '%1' not found!"_s.arg(name));
        return false;
    }
    const bool removed = command->removeIf([target](const SCommandDesc& desc) { return desc.target == target; }) > 0;
    // Empty lists are erased because the destructor takes an entry in the map for a command that
    // is still registered.
    if (command->isEmpty())
        m_Commands.erase(command);
    return removed;
}

QHash<ICmdTarget*, QVariant> CConsole::exec(const QString& line, ICmdTarget* target, const QVariant& userData)
{
    CTokenizer tokenizer(line);
    const auto firstWord = tokenizer.GetNextToken();
    if (!firstWord)
        return {};
    const QString name = firstWord->toString();
    // Works on a copy, so a handler may register or unregister commands without disturbing the
    // loop. The copy keeps plain pointers, so a target must still be alive when its turn comes.
    const QVector<SCommandDesc> registrations = m_Commands.value(name);
    if (registrations.isEmpty()) {
        m_pBase->m_pLog->logMessage(u"Command '%1' not found!"_s.arg(name));
        return {};
    }

    const std::vector<SCommandParam> params = readParameters(tokenizer);
    m_pBase->m_pLog->logMessage(u"Executing(%1) '%2'..."_s.arg(QString::number(m_iDepth), line));
    // A handler may call exec again; its line is then logged with depth 1 instead of 0, and the
    // old depth returns however this call ends.
    const QScopedValueRollback nesting(m_iDepth, m_iDepth + 1);

    QHash<ICmdTarget*, QVariant> answers;
    bool goOn = true;
    for (const SCommandDesc& desc : registrations) {
        if (target && desc.target != target)
            continue;
        const QVariant answer = desc.target->onCommand(name, static_cast<int>(params.size()),
                                                       params.empty() ? nullptr : params.data(), &goOn, userData);
        if (answer.isValid())
            answers.insert(desc.target, answer);
        if (!goOn)
            break;
    }
    return answers;
}

bool CConsole::intelligentCommand(const QString& prefix, QStringList* names) const
{
    if (!names)
        return false;
    *names = m_Commands.keys();
    names->removeIf([&prefix](const QString& name) { return !name.startsWith(prefix); });
    return true;
}

QVariant CConsole::onCommand(const QString& command, int, const SCommandParam*, bool*, QVariant)
{
    m_pBase->m_pLog->logMessage(command == kHelp ? helpText() : u" loglevel has not implemented!"_s);
    return true;
}

QString CConsole::helpText() const
{
    QString text = u"\r\n====== Command List =======\r\n\r\n"_s;
    // The host handles "exit" before the console sees it.
    for (const QString& name : m_Commands.keys() + QStringList{u"exit"_s})
        text += u"  %1\r\n"_s.arg(name);
    return text + u"\r\n===========================\r\n"_s;
}

} // namespace ZOR
