#pragma once

#include <QString>

/// Words for a label that wraps. Chinese has no spaces, so a line could end within a word. With these it ends only at
/// punctuation and where there is a space.
QString keptInPhrases(const QString& words);
