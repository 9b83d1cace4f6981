/*
 * Lets tests write files into a temporary folder and read files back, and has GoogleTest print
 * Qt's strings and bytes legibly.
 */
#include "support/Files.h"

#include "platform/Assert.h"

#include <ostream>

// GoogleTest finds these by argument-dependent lookup, so they must stand in the namespace of Qt's
// types.
QT_BEGIN_NAMESPACE
void PrintTo(const QString& text, std::ostream* out)
{
    *out << '"' << text.toStdString() << '"';
}

void PrintTo(const QByteArray& bytes, std::ostream* out)
{
    *out << bytes.size() << " bytes: " << bytes.left(200).toPercentEncoding(" ").toStdString();
}
QT_END_NAMESPACE

namespace test {

QString CTemporaryFolder::path(const QString& name) const
{
    return name.isEmpty() ? m_folder.path() : m_folder.filePath(name);
}

QString CTemporaryFolder::write(const QString& name, const QByteArray& bytes) const
{
    QFile file(path(name));
    // QFile creates no folders when it opens a file, so they must exist first.
    QDir().mkpath(QFileInfo(file).path());
    const bool written = file.open(QIODevice::WriteOnly) && file.write(bytes) == bytes.size();
    SOLVANE_ASSERT(written);
    return file.fileName();
}

QByteArray contentsOf(const QString& path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

} // namespace test
