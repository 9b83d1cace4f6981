/*
 * Keeps each member as finished text in the order of the calls, and joins them with commas, line
 * breaks and tabs only in `print`, which leaves the members as they are.
 */
#include "online/JsonWriter.h"

#include <algorithm>

namespace online {
namespace {

std::string inQuotes(const std::string& text)
{
    return '"' + text + '"';
}

std::string newLine(size_t level)
{
    return "\r\n" + std::string(level, '\t');
}

std::string linesOf(const std::vector<std::string>& items, size_t level)
{
    std::string text;
    // Only the first item finds `text` empty, so no comma leads or trails; no items give an empty
    // string.
    for (const std::string& item : items)
        text += (text.empty() ? "" : ",") + newLine(level) + item;
    return text;
}

} // namespace

void CJsonWriter::AddMemString(const std::string& name, const std::string& value)
{
    m_members.push_back(inQuotes(name) + ':' + inQuotes(value));
}

void CJsonWriter::AddMemVector(const std::string& name, const std::vector<std::string>& values)
{
    std::vector<std::string> items(values.size());
    std::ranges::transform(values, items.begin(), inQuotes);
    m_members.push_back(inQuotes(name) + ':' + newLine(1) + '[' + linesOf(items, 2) + newLine(1) + ']');
}

std::string CJsonWriter::print() const
{
    return newLine(0) + '{' + linesOf(m_members, 1) + newLine(0) + "};";
}

} // namespace online
