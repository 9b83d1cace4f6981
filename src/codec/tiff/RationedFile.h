#pragma once

#include <QFile>

namespace codec {

/// A file for libtiff, open for reading if it can be. Thousands of tags, strips or tiles may name the same bytes, which
/// libtiff reads, keeps or decodes once for each. So this hands out no more than a few times what the file holds, and
/// then pretends to have ended.
class CRationedFile : public QFile
{
public:
    explicit CRationedFile(const QString& path);

private:
    qint64 readData(char* bytes, qint64 count) override;

    qint64 m_left = 0;
};

} // namespace codec
