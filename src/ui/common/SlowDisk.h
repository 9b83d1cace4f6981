#pragma once

#include <QCoreApplication>
#include <QPointer>

#include <chrono>
#include <future>
#include <optional>
#include <thread>

/// The window's thread asks no disk directly, because a network folder that has stopped answering keeps whoever looks
/// at it. Each question runs on a thread of its own, which is left behind when the answer does not come. So a question
/// must own everything that it uses.
namespace slow_disk {

/// Waits for the answer, but not for long.
template <class Question>
auto ask(Question question, std::chrono::milliseconds patience = std::chrono::seconds(1))
    -> std::optional<std::invoke_result_t<Question>>
{
    std::packaged_task<std::invoke_result_t<Question>()> task(std::move(question));
    auto answer = task.get_future();
    std::thread(std::move(task)).detach();
    if (answer.wait_for(patience) != std::future_status::ready)
        return {};
    return answer.get();
}

/// Returns at once. `take` gets the answer on the window's thread, unless `receiver` is gone by then.
template <class Question, class Take>
void askAside(Question question, QObject* receiver, Take take)
{
    std::thread([question = std::move(question), receiver = QPointer(receiver), take = std::move(take)]() mutable {
        auto answer = question();
        QMetaObject::invokeMethod(qApp, [answer = std::move(answer), receiver, take = std::move(take)] {
            if (receiver)
                take(answer);
        });
    }).detach();
}

} // namespace slow_disk
