#pragma once

#include "online/FormPost.h"

namespace online {

enum E_SERVER_TYPE : int { kRenRen, kTencent, kQzone, kSina, kFlickr, kFacebook, kTwitter };

/// The word that names the service in paths; empty for a number that is no service.
QString serviceKey(E_SERVER_TYPE service);

bool isWebAddress(const QUrl& address);

/// What goes with an uploaded picture. A service leaves empty what it has no use for.
struct SShareParam
{
    QString description;
    QString albumId;
    QString albumName;
    QString title;
    QString tags;
    QString isPublic;
    QString isFamily;
    QString isFriend;
};

/// The requests of the web API, for the servers that config/version.cfg names when this is made.
/// A request whose server or access key is not set has an empty address.
class CWebApi
{
public:
    CWebApi();

    [[nodiscard]] bool serves(E_SERVER_TYPE service) const;
    [[nodiscard]] std::chrono::seconds timeout() const { return m_timeout; }

    [[nodiscard]] QUrl loginPageRequest(E_SERVER_TYPE service) const;
    [[nodiscard]] QUrl albumListRequest(E_SERVER_TYPE service, const QString& token) const;

    [[nodiscard]] SFormPost postToServer(E_SERVER_TYPE service, const QString& picturePath, const QString& token,
                                         const SShareParam& fields) const;
    [[nodiscard]] SFormPost creatAlbum(E_SERVER_TYPE service, const QString& token, const QString& name,
                                       const QString& description) const;
    [[nodiscard]] SFormPost reportSuggest(const QString& content, const QString& contact) const;

    /// Whether the page comes from the server of that service: only such a page may hand over a token.
    [[nodiscard]] bool isOwnPage(E_SERVER_TYPE service, const QUrl& page) const;
    /// The pages on which a Tencent user signs in, and the one with which that login ends.
    [[nodiscard]] bool isTencentLoginPage(const QUrl& page) const;
    [[nodiscard]] bool isTencentCallback(const QUrl& page) const;

private:
    [[nodiscard]] const QUrl& serverOf(E_SERVER_TYPE service) const;
    [[nodiscard]] QUrl addressOf(const char* request, E_SERVER_TYPE service, const QString& query = {}) const;

    QUrl m_firstServer;
    QUrl m_secondServer;
    QUrl m_loginServer;
    QString m_accessKey;
    std::chrono::seconds m_timeout;
};

} // namespace online
