#pragma once

#include "client/IPClient.h"

#include <QStringList>

#include <ostream>
#include <utility>

namespace ZOR {

/// A request in a line, for comparing and for failure messages:
/// "set 4=20 #4 drop", "set 15=4500,550 #4", "set 12=0:166,166:0 #4", "enable 4=0", "apply 5 #6".
inline QString describe(const SClientRequest& request)
{
    static const QStringList kinds{"set",    "enable",      "preview", "fullscreen", "apply",   "painting",
                                   "save",   "import",      "stop",    "icon",       "hdricon", "tonemap",
                                   "resize", "resetresize", "collage", "create",     "destroy"};
    QStringList payload;
    for (const int number : request.ints)
        payload << QString::number(number);
    for (const double number : request.doubles)
        payload << QString::number(number);
    for (const QPoint& point : request.points)
        payload << QStringLiteral("%1:%2").arg(point.x()).arg(point.y());

    QStringList words{kinds.at(static_cast<int>(request.kind))};
    if (request.kind == ERequest::Set || request.kind == ERequest::Enable) {
        words << QString::number(request.algorithm) + '=' +
                     (payload.isEmpty() ? QString::number(request.value) : payload.join(','));
    } else if (request.kind == ERequest::CreatePipeline || request.kind == ERequest::DestroyPipeline) {
        words << QString::number(request.page);
    } else {
        words << request.path << payload.join(',') << (request.value < 0 ? "" : QString::number(request.value));
    }
    if (request.cmdId != kCmdNone)
        words << '#' + QString::number(request.cmdId);
    if (request.droppable)
        words << "drop";
    words.removeAll(QString());
    return words.join(' ');
}

inline void PrintTo(const SClientRequest& request, std::ostream* stream)
{
    *stream << describe(request).toStdString();
}

} // namespace ZOR

namespace test {

/// A real client that is g_pClient while it lives, and that notes what it is asked.
///
/// Until a picture is imported or a page's threads are created, commands are only noted, so a page
/// can be tested alone. To play an answer, emit it: `emit spy.client.updatePreview(...)`.
class CClientSpy
{
public:
    CClientSpy()
    {
        g_pClient = &client;
        QObject::connect(&client, &ZOR::CIPClient::requested, &client,
                         [this](const ZOR::SClientRequest& request) { requests << request; });
    }

    ~CClientSpy() { g_pClient = nullptr; }

    /// The requests since the last take.
    QList<ZOR::SClientRequest> take() { return std::exchange(requests, {}); }

    /// The requests of one kind since the last take; the others are forgotten.
    QList<ZOR::SClientRequest> take(ZOR::ERequest kind)
    {
        requests.removeIf([kind](const ZOR::SClientRequest& request) { return request.kind != kind; });
        return take();
    }

    /// The requests since the last take, described and joined by "; ".
    std::string takeText()
    {
        QStringList lines;
        for (const ZOR::SClientRequest& request : take())
            lines << ZOR::describe(request);
        return lines.join("; ").toStdString();
    }

    QList<ZOR::SClientRequest> requests;
    ZOR::CIPClient client;
};

} // namespace test
