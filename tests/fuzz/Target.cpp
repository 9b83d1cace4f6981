/*
 * Keeps the table of fuzz targets and the temporary folder they work in.
 */
#include "Target.h"

#include "platform/Folders.h"
#include "support/Files.h"
#include "support/Sandbox.h"

#include <QDir>
#include <opencv2/core/utility.hpp>

namespace fuzz {
namespace {

std::map<std::string, STarget>& table()
{
    // Registrations in other files run in no fixed order during static initialization; a local
    // static exists as soon as the first one asks.
    static std::map<std::string, STarget> targets;
    return targets;
}

const test::CTemporaryFolder& sandbox()
{
    static const test::CTemporaryFolder folder;
    return folder;
}

} // namespace

const std::map<std::string, STarget>& targets()
{
    return table();
}

CRegistration::CRegistration(const char* name, const STarget& target)
{
    // A name that is already taken keeps its first target.
    table().emplace(name, target);
}

void enterSandbox()
{
    // The render server's socket and the key of its shared memory lie in the temporary folder.
    qputenv("TMPDIR", QFile::encodeName(sandbox().path()));
    static const test::CTemporaryHome home;
    platform::setProgramFolder(sandbox().path("bin"));
    QDir().mkpath(platform::programPath());
    QDir::setCurrent(platform::programPath());
    // Zero makes OpenCV run its parallel loops in the calling thread.
    cv::setNumThreads(0);
}

QString write(const QString& name, const QByteArray& bytes)
{
    return sandbox().write(name, bytes);
}

} // namespace fuzz
