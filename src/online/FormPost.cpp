/*
 * Builds a multipart form with libcurl and sends it on the calling thread until a reply, a failure
 * or a stop request ends it. `send` keeps the form and the reply in one STransfer, which libcurl
 * hands back to both callbacks: `upload_response_data` fills the reply, `onProgress` reports the
 * bytes sent. `run` drives the transfer through a multi handle, whose poll can be woken from
 * another thread.
 */
#include "online/FormPost.h"

#include "online/ApiReply.h"

#include <QFile>
#include <QLoggingCategory>
#include <curl/curl.h>

#include <memory>

Q_LOGGING_CATEGORY(lcPost, "solvane.post", QtWarningMsg)

namespace online {
namespace {

template <class Handle>
using TOwned = std::unique_ptr<Handle, void (*)(Handle*)>;

struct STransfer
{
    const SFormPost& post;
    curl_off_t sent = 0;
    QByteArray reply = {};
};

size_t upload_response_data(char* data, size_t size, size_t count, void* context)
{
    const size_t length = size * count;
    QByteArray& reply = static_cast<STransfer*>(context)->reply;
    reply.append(data, static_cast<qsizetype>(length));
    // Returning anything but `length` makes libcurl abort the transfer, so a reply that outgrows
    // the limit ends as a failed upload and not as a shortened text.
    return reply.size() <= kLargestReply ? length : CURL_WRITEFUNC_ERROR;
}

int onProgress(void* context, curl_off_t, curl_off_t, curl_off_t, curl_off_t sent)
{
    auto& transfer = *static_cast<STransfer*>(context);
    // libcurl calls this often, even while nothing moves, so the listener hears a number only when
    // it differs from the last one. A first call with 0 bytes is therefore silent.
    if (std::exchange(transfer.sent, sent) != sent && transfer.post.progress)
        transfer.post.progress(static_cast<double>(sent));
    return 0;
}

bool addPart(curl_mime* form, const SFormPart& part)
{
    curl_mimepart* added = curl_mime_addpart(form);
    if (curl_mime_name(added, part.name) != CURLE_OK)
        return false;
    if (part.isPicture) {
        return curl_mime_filedata(added, QFile::encodeName(*part.value).constData()) == CURLE_OK &&
               curl_mime_type(added, "image/jpeg") == CURLE_OK;
    }
    // libcurl copies the bytes, so this array need not outlive the call. The explicit length keeps
    // an embedded zero from ending the text early.
    const QByteArray bytes = part.value->toUtf8();
    return curl_mime_data(added, bytes.constData(), static_cast<size_t>(bytes.size())) == CURLE_OK;
}

/// As `curl_easy_perform`, which only the progress function can end; and libcurl 8.22 does not call that while it looks
/// up the host.
bool run(CURL* curl, const std::stop_token& stop)
{
    const TOwned<CURLM> transfers(curl_multi_init(), [](CURLM* owned) { curl_multi_cleanup(owned); });
    if (!transfers || curl_multi_add_handle(transfers.get(), curl) != CURLM_OK)
        return false;
#if CURL_AT_LEAST_VERSION(8, 20, 0)
    // Here the option of the single transfer is not heeded.
    curl_multi_setopt(transfers.get(), CURLMOPT_QUICK_EXIT, 1L);
#endif
    // A stop may come from another thread during the poll, which would otherwise sleep for up to a
    // second. Declared after `transfers`, the callback is gone before the handle it wakes is
    // freed.
    const std::stop_callback wake(stop, [&] { curl_multi_wakeup(transfers.get()); });
    int running = 1;
    while (!stop.stop_requested() && curl_multi_perform(transfers.get(), &running) == CURLM_OK && running > 0)
        curl_multi_poll(transfers.get(), nullptr, 0, /*timeout_ms=*/1000, nullptr);
    int left = 0;
    // A transfer that was stopped before its end has left no message, so `end` is null and it
    // counts as not completed.
    const CURLMsg* end = curl_multi_info_read(transfers.get(), &left);
    const bool completed = end && end->data.result == CURLE_OK;
    curl_multi_remove_handle(transfers.get(), curl);
    return completed;
}

bool perform(STransfer& transfer, const std::stop_token& stop)
{
    static const bool started = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    const TOwned<CURL> curl(started ? curl_easy_init() : nullptr, curl_easy_cleanup);
    if (!curl)
        return false;
    const TOwned<curl_mime> form(curl_mime_init(curl.get()), curl_mime_free);
    for (const SFormPart& part : transfer.post.parts) {
        if (part.value && !addPart(form.get(), part))
            return false;
    }

    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    // A long, because curl_easy_setopt is variadic and reads these options as that type. The whole
    // transfer has no limit as long as data keeps moving.
    const long seconds = transfer.post.timeout.count();
    set(CURLOPT_URL, transfer.post.address.toEncoded().constData());
    set(CURLOPT_MIMEPOST, form.get());
    set(CURLOPT_NOSIGNAL, 1L);
    // Otherwise a broken-off transfer waits for the look-up of the host.
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_CONNECTTIMEOUT, seconds);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, seconds);
    // The trace shows headers only; the key and the token travel in the body.
    set(CURLOPT_VERBOSE, lcPost().isDebugEnabled() ? 1L : 0L);
    set(CURLOPT_WRITEFUNCTION, upload_response_data);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, onProgress);
    set(CURLOPT_XFERINFODATA, &transfer);
    return run(curl.get(), stop);
}

} // namespace

SPostResult SFormPost::send(const std::stop_token& stop) const
{
    if (address.isEmpty())
        return {false, "The URL is empty"};
    STransfer transfer{*this};
    return !stop.stop_requested() && perform(transfer, stop) ? SPostResult{true, transfer.reply}
                                                             : SPostResult{false, "upload failed"};
}

} // namespace online
