#pragma once

#include "online/FormPost.h"

#include <QObject>

#include <thread>

namespace online {

/// Sends a form on a thread of its own, so that the window stays alive, and then deletes itself.
/// The end of its owner breaks the transfer off.
class CBackgroundPost : public QObject
{
    Q_OBJECT

public:
    using Done = std::function<void(const SPostResult&)>;

    /// `prepare` runs on the new thread before the post, which fails unsent when that returns false. `done` runs on the
    /// owner's thread after it.
    static void start(QObject* owner, SFormPost post, Done done, std::function<bool()> prepare = {});

    /// Ends the owner's transfers without waiting for them. Their `done` is not called.
    static void breakOff(const QObject* owner);

signals:
    void finished();

private:
    using QObject::QObject;

    SPostResult m_result;
    std::jthread m_thread;
};

} // namespace online
