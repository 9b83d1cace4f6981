/*
 * Cuts one word off the front of the remaining text per call and returns a view of it, so the
 * caller's line must outlive the tokens.
 */
#include "engine/console/Tokenizer.h"

#include <algorithm>

namespace ZOR {

std::optional<QStringView> CTokenizer::GetNextToken()
{
    const auto isDelimiter = [this](QChar character) { return m_Delimiters.contains(character); };
    const auto lineEnd = m_Rest.end();
    auto start = std::find_if_not(m_Rest.begin(), lineEnd, isDelimiter);
    if (start == lineEnd)
        return std::nullopt;

    const bool isQuoted = *start == u'"';
    if (isQuoted)
        ++start;
    const auto end = isQuoted ? std::find(start, lineEnd, u'"') : std::find_if(start, lineEnd, isDelimiter);
    // Steps over the closing quote or delimiter, unless the word ran to the end.
    m_Rest = QStringView(end == lineEnd ? end : end + 1, lineEnd);
    return QStringView(start, end);
}

} // namespace ZOR
