#include "ui/shell/strip/ThumbnailLoader.h"

#include "client/IPClient.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"

#include <QFileInfo>

namespace {

constexpr int kPaceMs = 50;
constexpr int kIconSide = 1000;
constexpr int kFirstIconId = 1000;
constexpr int kLastIconId = 10999;
constexpr int kStripfulsPerPass = 2;

} // namespace

CThumbnailLoader::CThumbnailLoader(CThumbnailStrip* strip)
    : QObject(strip), m_pStrip(strip), m_iNextIconId(kFirstIconId)
{
    m_iconTimer.setInterval(kPaceMs);
    connect(&m_iconTimer, &QTimer::timeout, this, &CThumbnailLoader::iconTimerLoop);
    connect(strip, &CThumbnailStrip::viewChanged, this, &CThumbnailLoader::onScroolBarChange);
    connect(g_pClient, &ZOR::CIPClient::updateIcon, this, &CThumbnailLoader::onIPClientUpdateIcon);
}

void CThumbnailLoader::setPaused(bool paused)
{
    m_bPaused = paused;
    if (paused)
        m_iconTimer.stop();
    else
        m_iconTimer.start();
}

void CThumbnailLoader::reload(const QString& path)
{
    const QFileInfo written(path);
    for (ActionLabel* item : m_pStrip->items()) {
        if (QFileInfo(item->path()) != written)
            continue;
        item->forgetIcon();
        // An answer that is on its way may still show the old file.
        m_requests.removeIf([item](const auto& request) { return request.value() == item; });
        m_listIconQueue.prepend(item);
    }
    if (!m_bPaused)
        m_iconTimer.start();
}

void CThumbnailLoader::onScroolBarChange()
{
    const int quota = kStripfulsPerPass * (m_pStrip->width() / ActionLabel::kWidth);
    m_listIconQueue.clear();
    for (ActionLabel* item : m_pStrip->shownItemsFromView()) {
        if (!item->isIconLoaded() && m_listIconQueue.size() < quota)
            m_listIconQueue << item;
    }
    if (!m_bPaused && !m_iconTimer.isActive())
        m_iconTimer.start();
}

void CThumbnailLoader::iconTimerLoop()
{
    if (g_pClient->isAllLoadingIcon())
        return;
    ActionLabel* item = takeNextWanted();
    if (!item) {
        m_iconTimer.stop();
        return;
    }
    const int id = m_iNextIconId;
    m_iNextIconId = id == kLastIconId ? kFirstIconId : id + 1;
    m_requests.insert(id, item);
    g_pClient->importIcon(item->path(), kIconSide, kIconSide, id, false, ZOR::kPageBrowse);
}

ActionLabel* CThumbnailLoader::takeNextWanted()
{
    while (!m_listIconQueue.isEmpty()) {
        const QPointer<ActionLabel> item = m_listIconQueue.takeFirst();
        if (item && !item->isIconLoaded() && !m_requests.values().contains(item))
            return item;
    }
    return nullptr;
}

void CThumbnailLoader::onIPClientUpdateIcon(int cmdId, const QImage& image, int error, int sourceWidth,
                                            int sourceHeight)
{
    if (const QPointer<ActionLabel> item = m_requests.take(cmdId))
        item->updateImg(error >= 0 ? image : QImage(), {sourceWidth, sourceHeight});
}
