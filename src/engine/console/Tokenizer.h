#pragma once

#include <QStringView>

#include <optional>

namespace ZOR {

/// Splits a line into words without copying it. A word that starts with a double quote runs to the next one.
class CTokenizer
{
public:
    explicit CTokenizer(QStringView line, QStringView delimiters = u" \t\n\r") : m_Rest(line), m_Delimiters(delimiters)
    {}

    /// Nothing once the line is used up. A token may be empty (`""`).
    std::optional<QStringView> GetNextToken();

private:
    QStringView m_Rest;
    QStringView m_Delimiters;
};

} // namespace ZOR
