#pragma once

#include "support/net/FakeServer.h"
#include "support/net/Installation.h"

#include <QList>
#include <QMap>

namespace test {

/// The parts of a multipart request, in order.
using Form = QList<std::pair<QByteArray, QByteArray>>;
Form formOf(const SHttpRequest& request);
QByteArray fieldOf(const SHttpRequest& request, const QByteArray& name);

/// The web API's two servers and a third for the services' own pages, in an installation that is set up for them.
/// Unless told otherwise it grants every login at once, lists two albums and accepts every post.
class CFakeWebApi
{
public:
    /// Holds characters that a query must escape, as the tokens do.
    static constexpr const char* kAccessKey = "k&y 1";
    static QByteArray tokenOf(const QByteArray& service) { return "secret+&=" + service; }

    explicit CFakeWebApi(int timeoutSeconds = 60);

    /// From now on the reply to every request whose path holds `words`.
    void answer(const QByteArray& words, const SHttpReply& reply);
    void answer(const QByteArray& words, const char* body) { answer(words, httpReply(body)); }
    void answerAsUsual();

    /// What any of the servers was asked with these words in the target.
    std::vector<SHttpRequest> requests(const QByteArray& words) const;

private:
    SHttpReply reply(const SHttpRequest& request);

    std::mutex m_mutex;
    QMap<QByteArray, SHttpReply> m_answers;
    const QString m_stagedPrograms;
    CInstallation m_installation;

public:
    CFakeServer first;
    CFakeServer second;
    CFakeServer pages;
};

} // namespace test
