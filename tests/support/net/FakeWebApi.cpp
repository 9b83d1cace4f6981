/*
 * Plays the web API on three local servers that share reply(), and writes their addresses into the
 * configuration of a temporary installation. A request is first compared with the answers a test
 * has set, then with the built-in ones. A login passes through these in turn: getlogin names the
 * authorize page, whose script leads to desktopcallback, which hands out the token. The servers
 * run on different threads, so m_mutex guards the answers.
 */
#include "support/net/FakeWebApi.h"

#include "platform/Folders.h"

#include <QDir>

#ifdef __SANITIZE_ADDRESS__
// The web engine, which a login loads, frees some of its own objects with the wrong size.
extern "C" const char* __asan_default_options()
{
    return "new_delete_type_mismatch=0";
}
#endif

namespace test {

// Takes the boundary from the body's first line. With a line break before it, it marks the end of
// each part, the last one included, as the closing line starts with the same text. The name is the
// first quoted text of a part, the value all that follows its blank line. A body without line
// breaks gives an empty form.
Form formOf(const SHttpRequest& request)
{
    const QByteArray& body = request.body;
    const QByteArray boundary = "\r\n" + body.left(body.indexOf("\r\n"));
    Form form;
    for (qsizetype start = 0, end = 0; (end = body.indexOf(boundary, start)) >= 0; start = end + boundary.size()) {
        const QByteArray part = body.mid(start, end - start);
        form.append({part.split('"').value(1), part.mid(part.indexOf("\r\n\r\n") + 4)});
    }
    return form;
}

// The first part of that name wins. The text for a missing one tells it apart from an empty value.
QByteArray fieldOf(const SHttpRequest& request, const QByteArray& name)
{
    for (const auto& [partName, value] : formOf(request)) {
        if (partName == name)
            return value;
    }
    return "(missing)";
}

// The order of the members matters. m_stagedPrograms is read before m_installation moves the
// program folder, and the servers, declared last, are destroyed first, so their threads end while
// the answers and the mutex still exist.
CFakeWebApi::CFakeWebApi(int timeoutSeconds)
    : m_stagedPrograms(platform::programPath()), first(std::bind_front(&CFakeWebApi::reply, this)),
      second(std::bind_front(&CFakeWebApi::reply, this)), pages(std::bind_front(&CFakeWebApi::reply, this))
{
    // The program folder is now the installation's own "bin", so the staged libraries and profiles
    // are linked into it.
    for (const QFileInfo& file : QDir(m_stagedPrograms).entryInfoList({"*.so", "*.icc"}))
        QFile::link(file.filePath(), platform::programPath(file.fileName()));
    m_installation.configure("ApiURL=" + first.url("/") + "\nSecondApiURL=" + second.url("") +
                             "\nLoginURL=" + pages.url("") + "\nAuthKey=" + kAccessKey +
                             "\nApiTimeout=" + QByteArray::number(timeoutSeconds) + '\n');
}

void CFakeWebApi::answer(const QByteArray& words, const SHttpReply& reply)
{
    const std::lock_guard lock(m_mutex);
    m_answers.insert(words, reply);
}

void CFakeWebApi::answerAsUsual()
{
    const std::lock_guard lock(m_mutex);
    m_answers.clear();
}

// The result is grouped by server, not in order of time. Unlike answer(), this also finds words in
// the query.
std::vector<SHttpRequest> CFakeWebApi::requests(const QByteArray& words) const
{
    std::vector<SHttpRequest> found;
    for (const CFakeServer* server : {&first, &second, &pages}) {
        std::ranges::copy_if(server->requests(), std::back_inserter(found),
                             [&](const SHttpRequest& request) { return request.target.contains(words); });
    }
    return found;
}

SHttpReply CFakeWebApi::reply(const SHttpRequest& request)
{
    // Without its query, so words in a parameter do not select an answer.
    const QByteArray path = request.target.split('?').first();
    const std::lock_guard lock(m_mutex);
    // The map is sorted, so of several matching entries the first in byte order wins: "albums"
    // before "getalbums".
    for (const auto& [words, answer] : m_answers.asKeyValueRange()) {
        if (path.contains(words))
            return answer;
    }

    // The last part of the path names the service: "/getlogin/x" gives "x".
    const QByteArray service = path.split('/').last();
    if (path.contains("/getlogin/"))
        return httpReply(pages.url("/cgi-bin/authorize/" + service));
    if (path.contains("/authorize/")) {
        // Two services return to the second server, the others to the first.
        const CFakeServer& api = service == "facebook" || service == "twitter" ? second : first;
        return httpReply("<h1>Sign in</h1><script>onload = () => setTimeout(() => location = '" +
                             api.url("/index.php/desktopcallback/" + service) + "')</script>",
                         "200 OK", "Content-Type: text/html\r\n");
    }
    if (path.contains("/desktopcallback/"))
        return httpReply(R"({"result":"1","token":")" + tokenOf(service) + R"("})");
    if (path.contains("/getalbums/")) {
        // One album_id is a string and the other a number, and the keys change places, so a client
        // has to read both forms.
        return httpReply(R"({"result":"1","album_list":[{"album_name":"Trips","album_id":"20"},)"
                         R"({"album_id":10,"album_name":"Family"}]})");
    }
    if (path.contains("/creatalbum/"))
        return httpReply(R"({"result":"1","album_id":"30"})");
    return httpReply(R"({"result":"1"})");
}

} // namespace test
