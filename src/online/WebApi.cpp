/*
 * Turns the configured servers, access key and timeout into addresses and forms, without sending
 * anything itself. The constructor reads the settings once; a server that is no http or https
 * address becomes an empty QUrl. That emptiness passes through `below` and `addressOf` into the
 * request, where `SFormPost::send` reports it as a failure. The page checks compare a given page
 * with the same servers, and an empty server matches no page.
 */
#include "online/WebApi.h"

#include "net/VersionFile.h"

#include <array>

namespace online {
namespace {

// In the order of E_SERVER_TYPE.
constexpr std::array kServiceKeys{"renren", "qq", "qzone", "sina", "flickr", "facebook", "twitter"};
constexpr const char* kRand = "&Rand=22222";
constexpr const char* kFeedbackPlatform = "Mac_v.1.0";
constexpr int kDefaultTimeoutSeconds = 20;

QString setting(const char* key)
{
    return QString::fromStdString(net::get_setting(key)).trimmed();
}

QUrl serverSetting(const char* key)
{
    const QUrl server(setting(key));
    return isWebAddress(server) ? server : QUrl();
}

QUrl below(QUrl server, const QString& path)
{
    if (server.isEmpty())
        return {};
    QString folder = server.path();
    // A server written with or without a final slash must yield a single one: "/api/" and "/api"
    // both lead to "/api/index.php".
    if (folder.endsWith(u'/'))
        folder.chop(1);
    server.setPath(folder + path);
    return server;
}

QString escaped(const QString& value)
{
    // A raw "&" or "+" in a key or token could change the meaning of the query, so "a+b" goes in
    // as "a%2Bb".
    return QString::fromLatin1(QUrl::toPercentEncoding(value));
}

bool haveSameOrigin(const QUrl& first, const QUrl& second)
{
    // `port` returns this fallback when the address names none, so an https address without a port
    // equals one with 443. Checking `first` alone also rules out an empty `second`, whose host
    // could not be equal.
    const int usualPort = first.scheme() == "https" ? 443 : 80;
    return isWebAddress(first) && first.scheme() == second.scheme() && first.host() == second.host() &&
           first.port(usualPort) == second.port(usualPort);
}

bool beginsWith(const QUrl& page, const QUrl& start)
{
    return haveSameOrigin(page, start) && page.path().startsWith(start.path());
}

} // namespace

QString serviceKey(E_SERVER_TYPE service)
{
    // A number outside the list gives an empty key, which makes `serves` false and leaves the
    // address of the request empty.
    return service >= 0 && service < std::ssize(kServiceKeys) ? kServiceKeys[service] : "";
}

bool isWebAddress(const QUrl& address)
{
    return address.isValid() && !address.host().isEmpty() &&
           (address.scheme() == "http" || address.scheme() == "https");
}

CWebApi::CWebApi()
    : m_firstServer(serverSetting("ApiURL")), m_secondServer(serverSetting("SecondApiURL")),
      m_loginServer(serverSetting("LoginURL")), m_accessKey(setting("AuthKey")),
      m_timeout(setting("ApiTimeout").toInt())
{
    // `toInt` gives 0 for a missing or unreadable setting, so these get the default as negative
    // numbers do.
    if (m_timeout.count() <= 0)
        m_timeout = std::chrono::seconds(kDefaultTimeoutSeconds);
}

bool CWebApi::serves(E_SERVER_TYPE service) const
{
    return !serviceKey(service).isEmpty() && !serverOf(service).isEmpty() && !m_accessKey.isEmpty();
}

QUrl CWebApi::loginPageRequest(E_SERVER_TYPE service) const
{
    return addressOf("getlogin", service, "AuthKey=" + escaped(m_accessKey) + kRand);
}

QUrl CWebApi::albumListRequest(E_SERVER_TYPE service, const QString& token) const
{
    const char* const rand = service == kFacebook ? "" : kRand;
    return addressOf("getalbums", service, "AuthKey=" + escaped(m_accessKey) + rand + "&AccessToken=" + escaped(token));
}

SFormPost CWebApi::postToServer(E_SERVER_TYPE service, const QString& picturePath, const QString& token,
                                const SShareParam& fields) const
{
    // Each field holds a string, if perhaps an empty one, so all twelve parts are sent.
    return {addressOf("uploadphoto", service),
            {{"AuthKey", m_accessKey},
             {"AccessToken", token},
             {"Description", fields.description},
             {.name = "Pic", .value = picturePath, .isPicture = true},
             {"AlbumID", fields.albumId},
             {"AlbumName", fields.albumName},
             {"AlbumDes", "NULL"},
             {"Title", fields.title},
             {"Tags", fields.tags},
             {"IsPublic", fields.isPublic},
             {"IsFamily", fields.isFamily},
             {"IsFriend", fields.isFriend}},
            m_timeout};
}

SFormPost CWebApi::creatAlbum(E_SERVER_TYPE service, const QString& token, const QString& name,
                              const QString& description) const
{
    return {addressOf("creatalbum", service),
            {{"AuthKey", m_accessKey}, {"AccessToken", token}, {"AlbumName", name}, {"AlbumDes", description}},
            m_timeout};
}

SFormPost CWebApi::reportSuggest(const QString& content, const QString& contact) const
{
    // Goes to the first server whatever the service, and does not depend on the access key.
    return {below(m_firstServer, "/index.php/contactus/suggest"),
            {{"content", content}, {"email", contact}, {"platform", kFeedbackPlatform}},
            m_timeout};
}

bool CWebApi::isOwnPage(E_SERVER_TYPE service, const QUrl& page) const
{
    return haveSameOrigin(page, serverOf(service));
}

bool CWebApi::isTencentLoginPage(const QUrl& page) const
{
    return beginsWith(page, below(m_loginServer, "/cgi-bin/"));
}

bool CWebApi::isTencentCallback(const QUrl& page) const
{
    return beginsWith(page, below(m_firstServer, "/index.php/desktopcallback"));
}

const QUrl& CWebApi::serverOf(E_SERVER_TYPE service) const
{
    return service == kFacebook || service == kTwitter ? m_secondServer : m_firstServer;
}

QUrl CWebApi::addressOf(const char* request, E_SERVER_TYPE service, const QString& query) const
{
    if (!serves(service))
        return {};
    QUrl address = below(serverOf(service), QString("/index.php/%1/%2").arg(request, serviceKey(service)));
    // The default query is null, which leaves the address without a question mark.
    address.setQuery(query);
    return address;
}

} // namespace online
