/*
 * Puts a word joiner between neighbouring Han characters, so that a line cannot break there.
 */
#include "ui/common/Phrases.h"

#include <QRegularExpression>

QString keptInPhrases(const QString& words)
{
    static const QRegularExpression kBetweenIdeographs(R"((?<=\p{Han})(?=\p{Han}))");
    constexpr QChar kWordJoiner(0x2060);
    return QString(words).replace(kBetweenIdeographs, kWordJoiner);
}
