#pragma once

#include <QTemporaryDir>

#include <iosfwd>

QT_BEGIN_NAMESPACE
void PrintTo(const QString& text, std::ostream* out);
void PrintTo(const QByteArray& bytes, std::ostream* out);
QT_END_NAMESPACE

namespace test {

/// A folder that is removed with everything in it.
class CTemporaryFolder
{
public:
    QString path(const QString& name = {}) const;
    /// Writes a file, with any folders in its name, and returns its path.
    QString write(const QString& name, const QByteArray& bytes) const;

private:
    QTemporaryDir m_folder;
};

/// Empty when the file cannot be read.
QByteArray contentsOf(const QString& path);

} // namespace test
