/*
 * Keeps the place of a project file as a directory and a name and joins them again on request. The
 * object count has no field: it is an entry in the parameter map, so it is saved and loaded with
 * the parameters.
 */
#include "engine/project/ProjectOptions.h"

#include <QDir>
#include <QFileInfo>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

constexpr auto kObjectCount = "object_count"_L1;

} // namespace

SProjectOptions::SProjectOptions()
{
    for (int layer = 0; layer < kLayerLimit; ++layer)
        m_sLayerNames[layer] = u"Layer "_s + QString::number(layer);
    m_bLayerVisible.fill(true);
}

QString SProjectOptions::projectFile() const
{
    return QDir::cleanPath(QDir(m_sProjectDir).absoluteFilePath(m_sProjectName + ".zor"_L1));
}

void SProjectOptions::setProjectFile(const QString& path)
{
    // Only the last suffix is cut: "/work/demo.v2.zor" gives "/work" and "demo.v2", from which
    // projectFile() builds the same path.
    const QFileInfo file(path);
    m_sProjectDir = file.absolutePath();
    m_sProjectName = file.completeBaseName();
}

int SProjectOptions::objectCount() const
{
    return valueIn<int>(m_Parameters, kObjectCount);
}

void SProjectOptions::setObjectCount(int count)
{
    m_Parameters.insert(kObjectCount, count);
}

} // namespace ZOR
