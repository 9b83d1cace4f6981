#include "online/BackgroundPost.h"

namespace online {

void CBackgroundPost::start(QObject* owner, SFormPost post, Done done, std::function<bool()> prepare)
{
    auto* job = new CBackgroundPost(owner);
    const auto deliver = [job, done = std::move(done)] {
        job->m_thread.join();
        job->deleteLater();
        if (!job->m_thread.get_stop_token().stop_requested())
            done(SPostResult(job->m_result));
    };
    connect(job, &CBackgroundPost::finished, job, deliver, Qt::QueuedConnection);

    job->m_thread =
        std::jthread([job, post = std::move(post), prepare = std::move(prepare)](const std::stop_token& stop) {
            if (!prepare || prepare())
                job->m_result = post.send(stop);
            emit job->finished();
        });
}

void CBackgroundPost::breakOff(const QObject* owner)
{
    for (CBackgroundPost* job : owner->findChildren<CBackgroundPost*>(Qt::FindDirectChildrenOnly))
        job->m_thread.request_stop();
}

} // namespace online
