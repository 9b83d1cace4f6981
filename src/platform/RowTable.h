#pragma once

#include <array>
#include <initializer_list>

/// A table with one row for each value of an enumeration, which counts from 0. Each row names its value, so their order
/// is free, and a row that is missing or given twice does not compile.
template <class Key, std::size_t Count, class Row>
class TRowTable
{
public:
    struct SEntry
    {
        Key key;
        Row row;
    };

    /// Blank rows, where nobody reads them.
    constexpr TRowTable() = default;

    consteval TRowTable(std::initializer_list<SEntry> entries)
    {
        std::array<bool, Count> filled{};
        for (const SEntry& entry : entries) {
            const auto place = static_cast<std::size_t>(entry.key);
            if (place >= Count || filled[place])
                throw "A row is given twice, or its key is not counted.";
            filled[place] = true;
            m_rows[place] = entry.row;
        }
        if (entries.size() != Count)
            throw "A row is missing.";
    }

    constexpr const Row& operator[](Key key) const { return m_rows[static_cast<std::size_t>(key)]; }

private:
    std::array<Row, Count> m_rows{};
};
