#include "platform/Keyring.h"

#include <QHash>
#include <qt6keychain/keychain.h>

namespace platform {
namespace {

constexpr const char* kKeyringFolder = "Solvane";

/// An empty one was deleted.
QHash<QString, QString>& knownSecrets()
{
    static QHash<QString, QString> secrets;
    return secrets;
}

/// A job deletes itself when it has finished.
template <class Job>
Job* newJob(const QString& key)
{
    auto* job = new Job(kKeyringFolder);
    job->setInsecureFallback(false);
    job->setKey(key);
    return job;
}

} // namespace

void storeSecret(const QString& key, const QString& secret)
{
    knownSecrets().insert(key, secret);
    auto* job = newJob<QKeychain::WritePasswordJob>(key);
    job->setTextData(secret);
    job->start();
}

void deleteSecret(const QString& key)
{
    knownSecrets().insert(key, {});
    newJob<QKeychain::DeletePasswordJob>(key)->start();
}

void findSecret(const QString& key, const QObject* receiver, const std::function<void(const QString&)>& found)
{
    const auto giveKnown = [key, found] {
        if (const QString secret = knownSecrets().value(key); !secret.isEmpty())
            found(secret);
    };
    if (knownSecrets().contains(key)) {
        giveKnown();
        return;
    }
    auto* job = newJob<QKeychain::ReadPasswordJob>(key);
    QObject::connect(job, &QKeychain::Job::finished, receiver, [job, key, giveKnown] {
        // What was stored or deleted meanwhile is newer.
        if (!knownSecrets().contains(key) && job->error() == QKeychain::NoError && !job->textData().isEmpty())
            knownSecrets().insert(key, job->textData());
        giveKnown();
    });
    job->start();
}

void forgetSecrets()
{
    knownSecrets().clear();
}

} // namespace platform
