#pragma once

#include "engine/property/PropertyValue.h"

#include <QVector>

#include <array>

namespace ZOR {

/// The settings of a project, as the "Project" element of its file holds them.
struct SProjectOptions
{
    static constexpr int kLayerLimit = 31;
    /// A resource directory is a path behind one of these prefixes.
    static constexpr QLatin1StringView kFileSystemPrefix{"FS:"};
    static constexpr QLatin1StringView kZipPrefix{"ZP:"};
    static constexpr int kPrefixLength = 3;

    /// All layers are visible and named "Layer 0" to "Layer 30".
    SProjectOptions();

    static bool isLayer(int layer) { return layer >= 0 && layer < kLayerLimit; }
    /// The absolute path of directory/name.zor.
    QString projectFile() const;
    /// Takes the directory and the name from the path of a project file.
    void setProjectFile(const QString& path);
    /// The parameter "object_count"; 0 when it is missing or no int.
    int objectCount() const;
    void setObjectCount(int count);

    bool m_bNewScene = false;
    QString m_sText;
    QString m_sProjectDir;
    QString m_sProjectName;
    /// Folders by type name.
    QMap<QString, QString> m_ObjectDirectories;
    PropertyMap m_Parameters;
    QVector<QString> m_ResourceDirectories;
    std::array<QString, kLayerLimit> m_sLayerNames;
    std::array<bool, kLayerLimit> m_bLayerVisible;
    int m_iLayerCount = 1;
};

} // namespace ZOR
