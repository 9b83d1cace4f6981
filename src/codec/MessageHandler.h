#pragma once

#include <QString>

#include <functional>

/// What the libraries behind the picture files have to say. Any thread may call these.
namespace codec {

/// Receives an error or a warning, on the thread that met it; `formatName` is empty when no format is to blame.
using MessageHandler = std::function<void(const QString& formatName, const QString& text)>;

/// Once this returns, the previous handler is not running and will not be called again.
void setMessageHandler(MessageHandler handler);

void reportMessage(const QString& formatName, const QString& text);

} // namespace codec
