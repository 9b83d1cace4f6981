#pragma once

#include "support/Files.h"

namespace test {

/// A throw-away installation in which this process runs for as long as the object lives. It has a "bin" and a
/// "config" of its own and shares the staged "Resources".
class CInstallation : public CTemporaryFolder
{
public:
    CInstallation();
    ~CInstallation();

    /// Writes config/version.cfg with these lines in its section.
    void configure(const QByteArray& lines) const;

private:
    QString m_stagedPrograms;
};

} // namespace test
