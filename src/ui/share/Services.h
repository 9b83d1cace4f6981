#pragma once

#include "online/WebApi.h"

#include <array>

/// The pages of the share dialog, from the left.
enum EServiceTab : int { kTabQzone, kTabSina, kTabRenRen, kTabTencent, kTabFlickr, kTabFacebook, kTabTwitter };

/// All that one web service's tab has of its own. A limit of 0 means that there is no such field.
struct SService
{
    enum class EAlbums { None, List, ListAndCreate };

    online::E_SERVER_TYPE type;
    const char* pageName;
    const char* windowTitle;
    /// The service's word in the names of its tab and heading pictures, and in those of its login button.
    const char* picture;
    const char* loginPicture = picture;
    const char* uploadMessage = QT_TRANSLATE_NOOP("CServiceTab", "Uploading...");
    EAlbums albums = EAlbums::None;
    int titleLimit = 0;
    int descriptionLimit;
    /// A service with tags also lets the user choose who sees the picture.
    int tagsLimit = 0;
    bool needsDescription = false;
    bool explainsRepeats = true;

    [[nodiscard]] bool hasAlbums() const { return albums != EAlbums::None; }
    /// The name of its token in the keyring.
    [[nodiscard]] QString tokenKey() const { return online::serviceKey(type) + "Token"; }
};

// clang-format off
/// In the order of EServiceTab.
inline constexpr std::array kServices{
    SService{.type = online::kQzone, .pageName = "qzoneTab",
             .windowTitle = QT_TRANSLATE_NOOP("CServiceTab", "分享到QQ空间"), .picture = "qzone",
             .albums = SService::EAlbums::ListAndCreate, .titleLimit = 30, .descriptionLimit = 200},
    SService{.type = online::kSina, .pageName = "sinaTab",
             .windowTitle = QT_TRANSLATE_NOOP("CServiceTab", "分享到新浪微博"), .picture = "sina",
             .descriptionLimit = 120, .needsDescription = true},
    SService{.type = online::kRenRen, .pageName = "renrenTab",
             .windowTitle = QT_TRANSLATE_NOOP("CServiceTab", "分享到人人网"), .picture = "renren",
             .albums = SService::EAlbums::List, .descriptionLimit = 240},
    SService{.type = online::kTencent, .pageName = "qqTab",
             .windowTitle = QT_TRANSLATE_NOOP("CServiceTab", "分享到腾讯微博"), .picture = "tencnt",
             .loginPicture = "tencent", .uploadMessage = QT_TRANSLATE_NOOP("CServiceTab", "Upload..."),
             .descriptionLimit = 120},
    SService{.type = online::kFlickr, .pageName = "flickrTab",
             .windowTitle = QT_TRANSLATE_NOOP("CServiceTab", "分享到Flickr"), .picture = "flickr",
             .albums = SService::EAlbums::List, .titleLimit = 260, .descriptionLimit = 1000, .tagsLimit = 260},
    SService{.type = online::kFacebook, .pageName = "facebooktab",
             .windowTitle = QT_TRANSLATE_NOOP("CServiceTab", "分享到Facebook"), .picture = "facebook",
             .uploadMessage = "Upload...", .albums = SService::EAlbums::List, .descriptionLimit = 1000},
    SService{.type = online::kTwitter, .pageName = "twitterTab",
             .windowTitle = QT_TRANSLATE_NOOP("CServiceTab", "分享到Twitter"), .picture = "twitter",
             .uploadMessage = "Upload...", .descriptionLimit = 110, .explainsRepeats = false},
};
// clang-format on

/// How an upload ended.
enum EUploadResult : int { kUploadRepeated = -2, kUploadInsecure = -1, kUploadFailed = 0, kUploadDone = 1 };
