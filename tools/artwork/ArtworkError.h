#pragma once

#include <QString>

#include <stdexcept>

namespace artwork {

/// Anything that must stop the build: a malformed row, an unknown glyph, a clipped caption.
class CArtworkError : public std::runtime_error
{
public:
    explicit CArtworkError(const QString& message) : std::runtime_error(message.toStdString()) {}
};

} // namespace artwork
