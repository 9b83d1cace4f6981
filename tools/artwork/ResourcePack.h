#pragma once

#include "ArtworkError.h"

#include <QDir>
#include <QProcess>
#include <QStringList>
#include <QTemporaryDir>

namespace artwork {

/// Collects files in a scratch folder and packs them into one binary resource file, below ":/res/".
class CResourcePack
{
public:
    [[nodiscard]] bool contains(const QString& name) const { return m_names.contains(name); }

    /// Lists a file for the pack and returns where to write it.
    QString reserve(const QString& name)
    {
        m_names << name;
        const QString path = m_folder.filePath(name);
        QDir().mkpath(QFileInfo(path).path());
        return path;
    }

    void write(const QString& path, const QString& rcc) const
    {
        QString list = "<RCC><qresource prefix=\"/res\">\n";
        for (const QString& name : m_names)
            list += "<file>" + name.toHtmlEscaped() + "</file>\n";
        const QString listPath = m_folder.filePath("bundle.qrc");
        writeText(listPath, list + "</qresource></RCC>\n");

        // A running program has the old file mapped, so it is replaced and not rewritten.
        const QString fresh = path + ".new";
        run(rcc, {"--binary", "--no-compress", listPath, "--output", fresh});
        QFile::remove(path);
        if (!QFile::rename(fresh, path))
            throw CArtworkError("cannot write " + path);
    }

protected:
    static void writeText(const QString& path, const QString& text)
    {
        QFile file(path);
        const QByteArray bytes = text.toUtf8();
        if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.flush())
            throw CArtworkError("cannot write " + path);
    }

    static void run(const QString& program, const QStringList& arguments)
    {
        if (QProcess::execute(program, arguments) != 0)
            throw CArtworkError(program + " failed");
    }

private:
    QTemporaryDir m_folder;
    QStringList m_names;
};

} // namespace artwork
