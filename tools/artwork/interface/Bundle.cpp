/*
 * Fills the pack that ends up as the interface resource file. Pictures are rendered in two sizes,
 * style sheets get their colour names resolved and are joined, and translations go through the
 * lrelease program. Each output is written to the path that reserve returns for its name in the
 * pack.
 */
#include "Bundle.h"

#include "Canvas.h"

#include <QMap>
#include <QRegularExpression>

namespace artwork {
namespace {

/// The sheet with each "@name" replaced by that colour of the theme.
QString readSheet(const QFileInfo& file)
{
    static const QRegularExpression kColour("@([a-zA-Z]+)");
    QString sheet = readText(file.filePath());
    try {
        // The search resumes where the last name stood; the "#rrggbb" put there holds no "@", so
        // it is not matched again.
        for (auto match = kColour.match(sheet); match.hasMatch(); match = kColour.match(sheet, match.capturedStart()))
            sheet.replace(match.capturedStart(), match.capturedLength(), colourNamed(match.captured(1)).name());
    } catch (const CArtworkError& error) {
        throw CArtworkError(file.fileName() + ": " + error.what());
    }
    // The newline keeps the last line of one sheet apart from the first line of the next.
    return sheet + u'\n';
}

} // namespace

QString readText(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        throw CArtworkError("cannot read " + path);
    return QString::fromUtf8(file.readAll());
}

void CBundle::addPicture(const SPicture& picture)
{
    QString name = picture.path.startsWith(u'/') ? picture.path.mid(1) : "kestrine/Images/" + picture.path;
    if (contains(name))
        throw CArtworkError(QString("%1: %2 is drawn twice").arg(picture.origin, picture.path));
    for (const int scale : {1, 2}) {
        if (scale == 2)
            name.insert(name.lastIndexOf(u'.'), "@2x");
        if (!render(picture, scale).save(reserve(name)))
            throw CArtworkError(QString("%1: cannot write %2").arg(picture.origin, name));
    }
}

void CBundle::addStyleSheets(const QDir& folder)
{
    QString sheet;
    for (const QFileInfo& file : folder.entryInfoList({"*.qss"}, QDir::Files, QDir::Name))
        sheet += readSheet(file);
    writeText(reserve("kestrine/StyleSheets/kestrine.qss"), sheet);
    // A theme repeats the whole common sheet and puts its own rules last, where they win over
    // equally specific ones.
    for (const QFileInfo& file : QDir(folder.filePath("themes")).entryInfoList({"*.qss"}, QDir::Files, QDir::Name))
        writeText(reserve("kestrine/StyleSheets/" + file.fileName()), sheet + readSheet(file));
}

void CBundle::addTranslations(const QDir& folder, const QString& lrelease)
{
    // Only the first underscore parts area from language, so "editor_pt_BR.ts" is filed under
    // "pt_BR".
    QMap<QString, QStringList> filesOfLanguage;
    for (const QFileInfo& file : folder.entryInfoList({"*_*.ts"}, QDir::Files, QDir::Name))
        filesOfLanguage[file.baseName().section(u'_', 1)] << file.filePath();
    for (const auto& [language, files] : filesOfLanguage.asKeyValueRange())
        run(lrelease,
            files + QStringList{"-silent", "-qm", reserve("kestrine/Translations/kestrine_" + language + ".qm")});
}

} // namespace artwork
