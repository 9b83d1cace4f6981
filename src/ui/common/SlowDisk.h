#pragma once

#include <QObject>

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
    std::packaged_task<std::invoke_result_t<Question>()> task(std::move(question));
    // It is deleted on the window's thread, which so gets the news.
    auto* news = new QObject;
    QObject::connect(news, &QObject::destroyed, receiver,
                     [answer = task.get_future().share(), take = std::move(take)] { take(answer.get()); });
    std::thread([task = std::move(task), news]() mutable {
        task();
        news->deleteLater();
    }).detach();
}

} // namespace slow_disk
