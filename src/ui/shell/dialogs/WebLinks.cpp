/*
 * Turns a page or a tool number into a URL and hands it to the desktop. Both tables are indexed by
 * enum value, and addressOf joins the configured site with the row's path, or falls back to a
 * section of the local guide. isAvailable and open share that function, so they agree on what has
 * an address.
 */
#include "ui/shell/dialogs/WebLinks.h"

#include "platform/Folders.h"

#include <QDesktopServices>
#include <QSettings>
#include <QUrl>

#include <array>

namespace weblinks {
namespace {

struct SLink
{
    const char* siteKey;
    const char* path;
    /// Null when the guide has nothing in its place.
    const char* guideSection;
};

// In the order of EPage.
constexpr std::array kPages{
    SLink{"HomeURL", "", "about"},
    SLink{"HomeURL", "/mac/jiaocheng.html", "start"},
    SLink{"MicroBlogURL", "", nullptr},
    SLink{"MobileAppURL", "", nullptr},
};

// In the order of ZOR::E_TOOL_PAGE.
constexpr std::array kHelpPages{
    SLink{"BlogURL", "/photo/exif/", "start"},
    SLink{"HomeURL", "/mac/caijian-tiaozheng.html", "quick-adjust"},
    SLink{"BlogURL", "/guide/mac/fineedit-2/", "adjustments"},
    SLink{"HomeURL", "/mac/shiyongraw.html", "develop"},
    SLink{"HomeURL", "/mac/hecheng.html", "hdr"},
    SLink{"HomeURL", "/mac/lvjing-biankuang.html", "effects"},
    SLink{"HomeURL", "/mac/yizhou.html", "tilt-shift"},
    SLink{"HomeURL", "/mac/jubushangse.html", "color-splash"},
    SLink{"HomeURL", "/mac/pintu.html", "collage"},
};

QUrl addressOf(const SLink& link)
{
    const QSettings config(platform::configPath("version.cfg"), QSettings::IniFormat);
    QString site = config.value(QStringLiteral("Main/") + link.siteKey).toString();
    // A site "host/" and a path "/mac/pintu.html" would meet in a double slash, so one is dropped.
    // With an empty path the site stays as written.
    if (site.endsWith(u'/') && *link.path)
        site.chop(1);
    if (!site.isEmpty())
        return {site + link.path};
    if (!link.guideSection)
        return {};
    QUrl guide = QUrl::fromLocalFile(platform::resourcePath("guide.html"));
    // The fragment is set separately because fromLocalFile would take a '#' as part of the file
    // name.
    guide.setFragment(link.guideSection);
    return guide;
}

void open(const SLink& link)
{
    if (const QUrl address = addressOf(link); !address.isEmpty())
        QDesktopServices::openUrl(address);
}

} // namespace

bool isAvailable(EPage page)
{
    return !addressOf(kPages.at(static_cast<size_t>(page))).isEmpty();
}

void open(EPage page)
{
    open(kPages.at(static_cast<size_t>(page)));
}

void openHelp(int toolPage)
{
    // The signed size keeps -1 negative in the comparison. With nine rows, 0 to 8 pass; operator[]
    // itself checks nothing.
    if (toolPage >= 0 && toolPage < std::ssize(kHelpPages))
        open(kHelpPages[toolPage]);
}

} // namespace weblinks
