#pragma once

#include <QString>

#include <functional>

/// The process-wide set-up of the libraries behind the picture files. Any thread may call these.
namespace codec {

/// Receives an error or a warning, on the thread that met it; `formatName` is empty when no format is to blame.
using MessageHandler = std::function<void(const QString& formatName, const QString& text)>;

/// Calls come in pairs and may nest. Files can be read and written without them.
void startLibrary();
void stopLibrary();

/// Once this returns, the previous handler is not running and will not be called again.
void setMessageHandler(MessageHandler handler);

/// Switches off the readers that we do not use and takes over the libraries' messages, the first time it is
/// called. Everything in this folder that reaches a library calls it first.
void prepareLibrary();

void reportMessage(const QString& formatName, const QString& text);

} // namespace codec
