#include "platform/Keyring.h"

#include <QHash>
#include <qt6keychain/keychain.h>

namespace platform {
namespace {

constexpr const char* kKeyringFolder = "Solvane";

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

void findSecret(const QString& key, const QObject* receiver, const std::function<void(const QString&)>& found)
{
    if (knownSecrets().contains(key)) {
        found(knownSecrets().value(key));
        return;
    }
    auto* job = newJob<QKeychain::ReadPasswordJob>(key);
    QObject::connect(job, &QKeychain::Job::finished, receiver, [job, key, found] {
        // A secret that was stored meanwhile is the newer one.
        if (!knownSecrets().contains(key) && job->error() == QKeychain::NoError && !job->textData().isEmpty())
            knownSecrets().insert(key, job->textData());
        if (knownSecrets().contains(key))
            found(knownSecrets().value(key));
    });
    job->start();
}

void forgetSecrets()
{
    knownSecrets().clear();
}

} // namespace platform
