#pragma once

#include "ResourcePack.h"
#include "Table.h"

namespace artwork {

/// The interface's pictures, style sheets and translations.
class CBundle : public CResourcePack
{
public:
    /// The picture and its "@2x" twin.
    void addPicture(const SPicture& picture);
    /// Joins the folder's sheets in name order; each sheet of "themes/" makes a variant of the result.
    void addStyleSheets(const QDir& folder);
    /// Merges the folder's "<area>_<language>.ts" files into one translation for each language.
    void addTranslations(const QDir& folder, const QString& lrelease);
};

[[nodiscard]] QString readText(const QString& path);

} // namespace artwork
