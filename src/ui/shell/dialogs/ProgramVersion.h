#pragma once

#include <QString>

/// `pattern` with the program's three version numbers in place of %1, %2 and %3.
inline QString withProgramVersion(const QString& pattern)
{
    return pattern.arg(1).arg(0).arg(0);
}
