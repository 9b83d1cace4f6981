#include "Bundle.h"

#include "Canvas.h"

#include <QMap>
#include <QProcess>
#include <QRegularExpression>

namespace artwork {
namespace {

void writeText(const QString& path, const QString& text)
{
    QFile file(path);
    const QByteArray bytes = text.toUtf8();
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.flush())
        throw CArtworkError("cannot write " + path);
}

void run(const QString& program, const QStringList& arguments)
{
    if (QProcess::execute(program, arguments) != 0)
        throw CArtworkError(program + " failed");
}

/// The sheet with each "@name" replaced by that colour of the theme.
QString readSheet(const QFileInfo& file)
{
    static const QRegularExpression kColour("@([a-zA-Z]+)");
    QString sheet = readText(file.filePath());
    try {
        for (auto match = kColour.match(sheet); match.hasMatch(); match = kColour.match(sheet, match.capturedStart()))
            sheet.replace(match.capturedStart(), match.capturedLength(), colourNamed(match.captured(1)).name());
    } catch (const CArtworkError& error) {
        throw CArtworkError(file.fileName() + ": " + error.what());
    }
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

QString CBundle::reserve(const QString& name)
{
    m_names << name;
    const QString path = m_folder.filePath(name);
    QDir().mkpath(QFileInfo(path).path());
    return path;
}

void CBundle::addPicture(const SPicture& picture)
{
    QString name = picture.path.startsWith(u'/') ? picture.path.mid(1) : "kestrine/Images/" + picture.path;
    if (m_names.contains(name))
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
    for (const QFileInfo& file : QDir(folder.filePath("themes")).entryInfoList({"*.qss"}, QDir::Files, QDir::Name))
        writeText(reserve("kestrine/StyleSheets/" + file.fileName()), sheet + readSheet(file));
}

void CBundle::addTranslations(const QDir& folder, const QString& lrelease)
{
    QMap<QString, QStringList> filesOfLanguage;
    for (const QFileInfo& file : folder.entryInfoList({"*_*.ts"}, QDir::Files, QDir::Name))
        filesOfLanguage[file.baseName().section(u'_', 1)] << file.filePath();
    for (const auto& [language, files] : filesOfLanguage.asKeyValueRange())
        run(lrelease,
            files + QStringList{"-silent", "-qm", reserve("kestrine/Translations/kestrine_" + language + ".qm")});
}

void CBundle::write(const QString& path, const QString& rcc) const
{
    QString list = "<RCC><qresource prefix=\"/res\">\n";
    for (const QString& name : m_names)
        list += "<file>" + name.toHtmlEscaped() + "</file>\n";
    const QString listPath = m_folder.filePath("bundle.qrc");
    writeText(listPath, list + "</qresource></RCC>\n");

    // A running program has the old bundle mapped, so it is replaced and not rewritten.
    const QString fresh = path + ".new";
    run(rcc, {"--binary", "--no-compress", listPath, "--output", fresh});
    QFile::remove(path);
    if (!QFile::rename(fresh, path))
        throw CArtworkError("cannot write " + path);
}

} // namespace artwork
