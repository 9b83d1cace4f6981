#pragma once

#include <QString>

#include <functional>

class QObject;

/// Secrets in the system keyring. Where there is none they last for the run: they never reach a file of ours.
/// GUI thread only.
namespace platform {

void storeSecret(const QString& key, const QString& secret);

void deleteSecret(const QString& key);

/// Calls `found` if there is such a secret: at once when this run knows it, otherwise when the keyring has answered,
/// which may take as long as the user needs to unlock it. Not after `receiver` has gone.
void findSecret(const QString& key, const QObject* receiver, const std::function<void(const QString&)>& found);

/// Drops what this run knows, as a new start does. The keyring keeps its own.
void forgetSecrets();

} // namespace platform
