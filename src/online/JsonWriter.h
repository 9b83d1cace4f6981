#pragma once

#include <string>
#include <vector>

namespace online {

/// Lays out one usage record. The statistics server depends on every byte of it: it resembles JSON, but ends in "};"
/// and escapes nothing.
class CJsonWriter
{
public:
    void AddMemString(const std::string& name, const std::string& value);
    void AddMemVector(const std::string& name, const std::vector<std::string>& values);

    [[nodiscard]] std::string print() const;

private:
    std::vector<std::string> m_members;
};

} // namespace online
