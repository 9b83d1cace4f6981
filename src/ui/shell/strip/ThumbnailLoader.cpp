/*
 * Moves strip items from a queue to the processing client and brings the answers back by command
 * id. A view change refills the queue, each timer tick sends at most one item, and an answer fills
 * the item, puts it on a retry list or reports its icon as lost. The table of open requests links
 * these steps: it prevents double requests and shows which folders are overdue. A second, slower
 * timer watches the files of unreadable items and puts them back at the front of the queue once
 * they change.
 */
#include "ui/shell/strip/ThumbnailLoader.h"

#include "client/IPClient.h"
#include "ui/common/SlowDisk.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"

#include <QFileInfo>

namespace {

constexpr int kPaceMs = 50;
constexpr int kRetryMs = 1000;
constexpr int kIconSide = 1000;
constexpr int kFirstIconId = 1000;
constexpr int kLastIconId = 10999;
constexpr int kStripfulsPerPass = 2;

QString folderOf(const ActionLabel& item)
{
    return QFileInfo(item.path()).path();
}

} // namespace

CThumbnailLoader::CThumbnailLoader(CThumbnailStrip* strip)
    : QObject(strip), m_pStrip(strip), m_iNextIconId(kFirstIconId)
{
    m_iconTimer.setInterval(kPaceMs);
    connect(&m_iconTimer, &QTimer::timeout, this, &CThumbnailLoader::iconTimerLoop);
    m_retryTimer.setInterval(kRetryMs);
    connect(&m_retryTimer, &QTimer::timeout, this, &CThumbnailLoader::retryUnreadable);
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
    // Finding the canonical path touches the disk, so it goes through slow_disk. Without an answer
    // only the literal path is compared. An empty answer means the file does not exist, and it
    // must not match items whose own canonical path is empty.
    const auto written = slow_disk::ask([path] { return QFileInfo(path).canonicalFilePath(); });
    for (ActionLabel* item : m_pStrip->items()) {
        if (item->path() == path || (written && !written->isEmpty() && item->file().canonicalPath == written))
            readAgain(item);
    }
}

void CThumbnailLoader::readAgain(ActionLabel* item)
{
    item->forgetIcon();
    m_unreadable.removeAll(item);
    // An answer that is on its way may still show the old file, but it tells that the folder answers.
    for (SRequest& request : m_requests) {
        // The request itself stays in the table with its folder and deadline, so hasStopped still
        // counts it. With its item cleared, isRequested no longer finds the item, and a new
        // request can go out at once.
        if (request.item == item)
            request.item.clear();
    }
    m_listIconQueue.prepend(item);
    if (!m_bPaused)
        m_iconTimer.start();
}

void CThumbnailLoader::fetchIcon(ActionLabel* item)
{
    if (!item->lacksIcon())
        return;
    // There is one slot, so a later call replaces an item that has not been sent yet. While paused
    // the item waits here until setPaused starts the timer again.
    m_pFetched = item;
    if (!m_bPaused) {
        m_iconTimer.start();
        // Tries at once instead of waiting for the first tick. If the client is busy, the item
        // stays in its slot and the running timer tries again.
        iconTimerLoop();
    }
}

int CThumbnailLoader::quota() const
{
    // The division drops a partly visible item: with room for 10.5 items the quota is 20.
    return kStripfulsPerPass * (m_pStrip->width() / ActionLabel::kWidth);
}

void CThumbnailLoader::onScroolBarChange()
{
    m_listIconQueue.clear();
    for (ActionLabel* item : m_pStrip->shownItemsFromView()) {
        // The quota limits the items queued, not those looked at. With a quota of 20 and the first
        // 15 items already loaded, the 20 unloaded ones after them are queued.
        if (!item->isIconLoaded() && m_listIconQueue.size() < quota())
            m_listIconQueue << item;
    }
    // Starting a running timer would begin its interval anew, so a stream of view changes could
    // keep putting off the tick.
    if (!m_bPaused && !m_iconTimer.isActive())
        m_iconTimer.start();
}

void CThumbnailLoader::iconTimerLoop()
{
    // This must be asked before takeNextWanted, which removes the item it returns. The timer keeps
    // running, so the next tick asks again.
    if (g_pClient->isAllLoadingIcon())
        return;
    ActionLabel* item = takeNextWanted();
    if (!item) {
        m_iconTimer.stop();
        return;
    }
    const int id = m_iNextIconId;
    // Ids run from 1000 to 10999 and then start over, so an id comes back only after 10000
    // requests.
    m_iNextIconId = id == kLastIconId ? kFirstIconId : id + 1;
    m_requests.insert(id, {item, folderOf(*item), QDeadlineTimer(ZOR::CIPClient::kIconPatienceMs)});
    g_pClient->importIcon(item->path(), kIconSide, kIconSide, id, false, ZOR::kPageBrowse);
}

ActionLabel* CThumbnailLoader::takeNextWanted()
{
    const QPointer<ActionLabel> fetched = std::exchange(m_pFetched, nullptr);
    // The slot is emptied whatever the outcome, so a fetched item is tried once. It is not held
    // back by hasStopped, unlike the queued items below.
    if (fetched && fetched->lacksIcon() && !isRequested(fetched))
        return fetched;
    while (!m_listIconQueue.isEmpty()) {
        const QPointer<ActionLabel> item = m_listIconQueue.takeFirst();
        // Items that fail these tests leave the queue for good. Those of a silent folder return
        // when its late answer rebuilds the queue.
        if (item && !item->isIconLoaded() && !isRequested(item) && !hasStopped(folderOf(*item)))
            return item;
    }
    return nullptr;
}

bool CThumbnailLoader::isRequested(const ActionLabel* item) const
{
    return std::ranges::any_of(m_requests, [item](const SRequest& request) { return request.item == item; });
}

bool CThumbnailLoader::hasStopped(const QString& folder) const
{
    // One overdue request is enough to hold back its whole folder, and the hold ends when that
    // request is answered and leaves the table.
    return std::ranges::any_of(
        m_requests, [&](const SRequest& request) { return request.folder == folder && request.deadline.hasExpired(); });
}

void CThumbnailLoader::onIPClientUpdateIcon(int cmdId, const QImage& image, int error, int sourceWidth,
                                            int sourceHeight)
{
    // An unknown id yields an empty request with a null item, and the answer is ignored. Its
    // default deadline counts as expired, which is why the folder is tested as well.
    const SRequest request = m_requests.take(cmdId);
    // The rest of the folder was passed over.
    if (!request.folder.isEmpty() && request.deadline.hasExpired())
        onScroolBarChange();
    ActionLabel* item = request.item;
    if (!item)
        return;
    const bool failed = error < 0 || image.isNull();
    // A thumbnail outlives a file that is gone when its icon is fetched again.
    if (failed && item->lacksIcon()) {
        // Leaving here keeps the item's file facts and picture as they were, and the item does not
        // join the retry list.
        item->cancelDrag();
        emit iconLost(item);
        return;
    }
    // These facts are what readChanged later compares with, so they are stored for a failed read
    // too.
    item->setFile(g_pClient->iconFile());
    item->updateImg(failed ? QImage() : image, {sourceWidth, sourceHeight});
    if (failed) {
        m_unreadable << item;
        m_retryTimer.start();
    } else {
        emit iconLoaded(item);
        dropFarIcons();
    }
}

void CThumbnailLoader::dropFarIcons()
{
    // The list begins at the first item in view and wraps round. With 100 shown items and a quota
    // of 20, indexes 20 to 99 lose their icons, including the item just left of the view, which is
    // at 99.
    const QList<ActionLabel*> shown = m_pStrip->shownItemsFromView();
    for (qsizetype index = quota(); index < shown.size(); ++index)
        shown[index]->dropIcon();
}

void CThumbnailLoader::retryUnreadable()
{
    // Removed items go first, because the loop below dereferences every pointer. Grouping by
    // folder then makes one lookup for each folder.
    m_unreadable.removeIf([](const QPointer<ActionLabel>& item) { return !item; });
    QHash<QString, QStringList> pathsOf;
    for (const ActionLabel* item : std::as_const(m_unreadable))
        pathsOf[folderOf(*item)] << item->path();
    for (const auto& [folder, paths] : pathsOf.asKeyValueRange()) {
        // A folder that has not answered the last lookup is not asked again, so lookups do not
        // pile up with each tick.
        if (m_askedFolders.contains(folder))
            continue;
        m_askedFolders << folder;
        using Files = QHash<QString, ZOR::SFileFacts>;
        // The lookup carries its own copy of the paths and touches no item, so items may be
        // deleted while it runs.
        const auto look = [paths = paths] {
            Files files;
            for (const QString& path : paths)
                files[path] = ZOR::SFileFacts::of(path);
            return files;
        };
        slow_disk::askAside(look, this, [this, folder = folder](const std::optional<Files>& files) {
            // The folder is freed even without an answer, so that a later tick can ask again.
            m_askedFolders.remove(folder);
            if (files)
                readChanged(*files);
        });
    }
    if (m_unreadable.isEmpty())
        m_retryTimer.stop();
}

void CThumbnailLoader::readChanged(const QHash<QString, ZOR::SFileFacts>& files)
{
    // The list is emptied before the loop because readAgain removes from it and unchanged items
    // are added back to it.
    for (const QPointer<ActionLabel>& item : std::exchange(m_unreadable, {})) {
        // Items from other folders are not in the answer and simply stay on the list. Null
        // pointers fall out.
        const auto file = item ? files.find(item->path()) : files.end();
        if (file != files.end() && *file != item->file())
            readAgain(item);
        else if (item)
            m_unreadable << item;
    }
}
