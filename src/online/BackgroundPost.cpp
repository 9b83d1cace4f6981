/*
 * Runs a form post on a thread of its own. The finished signal is queued to the thread that the
 * job object belongs to, where the worker is joined, the job scheduled for deletion and the result
 * handed to the callback, unless a stop was requested.
 */
#include "online/BackgroundPost.h"

namespace online {

void CBackgroundPost::start(QObject* owner, SFormPost post, Done done, std::function<bool()> prepare)
{
    auto* job = new CBackgroundPost(owner);
    const auto deliver = [job, done = std::move(done)] {
        if (job->m_thread.joinable())
            job->m_thread.join();
        job->deleteLater();
        if (!job->m_thread.get_stop_token().stop_requested())
            done(SPostResult(job->m_result));
    };
    connect(job, &CBackgroundPost::finished, job, deliver, Qt::QueuedConnection);

    auto send = [job, post = std::move(post), prepare = std::move(prepare)](const std::stop_token& stop) {
        if (!prepare || prepare())
            job->m_result = post.send(stop);
        emit job->finished();
    };
    try {
        job->m_thread = std::jthread(std::move(send));
    } catch (const std::system_error&) {
        // Without a thread nothing is sent, and the empty result says so.
        emit job->finished();
    }
}

void CBackgroundPost::breakOff(const QObject* owner)
{
    // Does not wait: a running job still finishes and is then deleted, without its callback.
    for (CBackgroundPost* job : owner->findChildren<CBackgroundPost*>(Qt::FindDirectChildrenOnly))
        job->m_thread.request_stop();
}

} // namespace online
