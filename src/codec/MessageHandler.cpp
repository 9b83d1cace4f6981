/*
 * Hands messages to the one installed handler under a recursive mutex, so that a handler may
 * itself report something; without a handler, messages are dropped.
 */
#include "codec/MessageHandler.h"

#include <mutex>

namespace codec {
namespace {

std::recursive_mutex g_mutex;
MessageHandler g_handler;

} // namespace

void setMessageHandler(MessageHandler handler)
{
    const std::scoped_lock lock(g_mutex);
    g_handler = std::move(handler);
}

void reportMessage(const QString& formatName, const QString& text)
{
    const std::scoped_lock lock(g_mutex);
    if (g_handler)
        g_handler(formatName, text);
}

} // namespace codec
