#pragma once

#include <QObject>

#include <chrono>
#include <future>
#include <memory>
#include <optional>
#include <system_error>
#include <thread>

/// The window's thread asks no disk directly, because a network folder that has stopped answering keeps whoever looks
/// at it. Each question runs on a thread of its own, which is left behind when the answer does not come. So a question
/// must own everything that it uses.
namespace slow_disk {

/// False when the system has no thread to give. `work` is then gone.
template <class Work>
bool startAside(Work work)
try {
    std::thread(std::move(work)).detach();
    return true;
} catch (const std::system_error&) {
    return false;
}

/// Waits for the answer, but not for long.
template <class Question>
auto ask(Question question, std::chrono::milliseconds patience = std::chrono::seconds(1))
    -> std::optional<std::invoke_result_t<Question>>
{
    std::packaged_task<std::invoke_result_t<Question>()> task(std::move(question));
    auto answer = task.get_future();
    if (!startAside(std::move(task)) || answer.wait_for(patience) != std::future_status::ready)
        return {};
    return answer.get();
}

/// Returns at once. `take` gets the answer later on the window's thread, unless `receiver` is gone by then. It gets
/// nothing when the question could not be asked.
template <class Question, class Take>
void askAside(Question question, QObject* receiver, Take take)
{
    using Answer = std::optional<std::invoke_result_t<Question>>;
    const auto answer = std::make_shared<std::promise<Answer>>();
    // It is deleted on the window's thread, which so gets the news.
    auto* news = new QObject;
    QObject::connect(news, &QObject::destroyed, receiver,
                     [taken = answer->get_future().share(), take = std::move(take)] { take(taken.get()); });
    auto look = [answer, news, question = std::move(question)] {
        answer->set_value(question());
        news->deleteLater();
    };
    if (!startAside(std::move(look))) {
        answer->set_value({});
        news->deleteLater();
    }
}

} // namespace slow_disk
