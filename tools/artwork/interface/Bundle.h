#pragma once

#include "Table.h"

#include <QDir>
#include <QStringList>
#include <QTemporaryDir>

namespace artwork {

/// Collects the interface's files in a scratch folder and packs them into one binary resource file.
class CBundle
{
public:
    /// The picture and its "@2x" twin.
    void addPicture(const SPicture& picture);
    /// Joins the folder's sheets in name order; each sheet of "themes/" makes a variant of the result.
    void addStyleSheets(const QDir& folder);
    /// Merges the folder's "<area>_<language>.ts" files into one translation for each language.
    void addTranslations(const QDir& folder, const QString& lrelease);
    void write(const QString& path, const QString& rcc) const;

private:
    /// Lists a file for the bundle and returns where to write it.
    QString reserve(const QString& name);

    QTemporaryDir m_folder;
    QStringList m_names;
};

[[nodiscard]] QString readText(const QString& path);

} // namespace artwork
