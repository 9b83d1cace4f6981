/*
 * Takes a set of photos from listing to merging. addImages hands the paths to the grid and starts
 * a timer, each tick of which may ask the client for one thumbnail, and the reply fills the cell
 * that m_pRequested remembers. Once no cell waits, the timer stops and the page unlocks. Starting
 * a merge sends all the paths in one import and locks the page until merHdrEnd. Whether the page
 * is at rest is derived from m_bMerging and the waiting cells, so the controls are refreshed after
 * these change.
 */
#include "ui/pages/hdr/MergeHDRWidget.h"

#include "client/IPClient.h"
#include "platform/Settings.h"
#include "ui/common/InformationDlg.h"
#include "ui/common/ShellHost.h"
#include "ui/pages/hdr/MergeHdrImageLabelWidget.h"
#include "ui/pages/hdr/MergePhotoGrid.h"
#include "ui/pages/hdr/MergeStartPanel.h"

#include <QBoxLayout>
#include <QTimer>

#include <algorithm>

using namespace std::chrono_literals;

namespace {

constexpr auto kLoaderPeriod = 100ms;
constexpr int kThumbnailSide = 500;
constexpr int kSmallestSet = 2;
// The width passed for an import in full size, where the limit of the precision is not asked for.
constexpr int kFullSizeImportWidth = 2000;
constexpr int kImportHeight = 900;
/// Joins the paths of a set for the import.
constexpr QChar kPathSeparator = u';';

} // namespace

CMergeHDRWidget::CMergeHDRWidget(QWidget* parent, IShellHost* host)
    : CMergePage(parent), m_pMainWindow(host), m_pGrid(new CMergePhotoGrid(this)),
      m_pStartPanel(new CMergeStartPanel(this)), m_pLoadIconTimer(new QTimer(this))
{
    setObjectName("MergeHdrWidget");
    setAttribute(Qt::WA_StyledBackground);
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins({});
    column->setSpacing(0);
    column->addWidget(m_pGrid, 1);
    column->addWidget(m_pStartPanel);

    connect(m_pGrid, &CMergePhotoGrid::photoDeselected, this, &CMergeHDRWidget::changePhotoSelectState);
    connect(m_pStartPanel, &CMergeStartPanel::startClicked, this, &CMergeHDRWidget::startMergeToHDR);
    connect(m_pLoadIconTimer, &QTimer::timeout, this, &CMergeHDRWidget::onWaitLoadImagesIcon);
    connect(g_pClient, &ZOR::CIPClient::updateHDRIcon, this, &CMergeHDRWidget::onIPClientUpdateHDRIcon);
    updateControls();
}

void CMergeHDRWidget::addImages(const QStringList& paths, EListMode mode)
{
    if (m_bMerging)
        return;
    // Emptying the grid first drops all its cells, so a path that was listed before gets a new
    // cell and has its thumbnail read again. The other modes go straight to the new list and keep
    // the cells they can.
    if (mode == kReplacePhotos)
        m_pGrid->setPhotos({});
    m_pGrid->setPhotos(paths);
    updateControls();
    updateClearAll();
    if (isLoadingImage() && !m_pLoadIconTimer->isActive()) {
        // From now, not from the first request: a list that is being read cannot be emptied on the way out.
        m_pMainWindow->setSwitchingToolBar(true);
        m_pLoadIconTimer->start(kLoaderPeriod);
    }
}

void CMergeHDRWidget::addImagesLayout(const QStringList& paths)
{
    addImages(paths, kAppendPhotos);
    // Has to follow addImages, which starts the timer with the full period and would undo this.
    // The 50 ms then last until the timer is next started; if nothing is waiting, this line does
    // not start it.
    m_pLoadIconTimer->setInterval(kLoaderPeriod / 2);
}

void CMergeHDRWidget::addDropPhoto(const QStringList& paths)
{
    if (paths.isEmpty() || isTheImageFileAlreadyAddedIn(paths))
        return;
    QStringList all = m_pGrid->paths() + paths;
    // Drops repeats within the dropped paths themselves, so that one path gets one cell. Repeats
    // of listed photos were turned away above.
    all.removeDuplicates();
    addImages(all, kAppendPhotos);
}

bool CMergeHDRWidget::isTheImageFileAlreadyAddedIn(const QStringList& paths) const
{
    return std::ranges::any_of(m_pGrid->paths(), [&](const QString& listed) { return paths.contains(listed); });
}

void CMergeHDRWidget::deleteAImageLabel(const QString& path)
{
    QStringList rest = m_pGrid->paths();
    // The order matters little for the result, but a path that is not listed, or a page that is
    // busy, leaves the grid untouched.
    if (isAtRest() && rest.removeOne(path))
        addImages(rest, kAfterRemoval);
}

void CMergeHDRWidget::changePhotoSelectState(const QString& path)
{
    m_pMainWindow->cancelSingleGouGou(path);
    deleteAImageLabel(path);
}

void CMergeHDRWidget::onclearAllImages()
{
    if (!isAtRest() || isFileListEmpty())
        return;
    addImages({}, kReplacePhotos);
    m_pMainWindow->clearGouGouList();
}

void CMergeHDRWidget::updateLayoutAndImageLabelSize()
{
    m_pGrid->placeCells();
    m_pGrid->scrollToEnd();
}

bool CMergeHDRWidget::switchHDRInfo()
{
    // An empty list has nothing to lose, so the question is skipped. False tells the caller that
    // the user wants to stay.
    if (!isFileListEmpty() && !CInformationDlg::ask(window(), kNoteLeaveHdr))
        return false;
    onclearAllImages();
    return true;
}

void CMergeHDRWidget::onWaitLoadImagesIcon()
{
    // Keeps to one request at a time. Returning before m_pRequested is touched also protects the
    // cell that the running request belongs to.
    if (g_pClient->isLoadingHDRIcon())
        return;
    m_pRequested = nextWithoutThumbnail();
    if (!m_pRequested) {
        m_pLoadIconTimer->stop();
        return;
    }
    // The id follows the position of the cell: the third photo is asked for with kCmdFirstHdrIcon
    // + 2.
    const int cmdId = ZOR::kCmdFirstHdrIcon + static_cast<int>(m_pGrid->cells().indexOf(m_pRequested));
    m_pMainWindow->setSwitchingToolBar(true);
    g_pClient->importHDRIcon(m_pRequested->photo().path, kThumbnailSide, kThumbnailSide, cmdId, false);
}

void CMergeHDRWidget::onIPClientUpdateHDRIcon(int, const QImage& image, int error, int sourceWidth, int sourceHeight)
{
    // The reply is matched by the remembered cell and not by its id. If that cell was deleted
    // meanwhile, the QPointer is null and the image is dropped. A failed read still dresses the
    // cell, with a null image, because a cell left waiting would be requested again and again.
    if (CMergeHdrImageLabelWidget* cell = std::exchange(m_pRequested, nullptr))
        cell->setThumbnail(error < 0 ? QImage() : image, {sourceWidth, sourceHeight});
    // More cells are waiting, so the timer keeps running and its next tick asks for the next one.
    if (isLoadingImage())
        return;

    m_pLoadIconTimer->stop();
    m_pMainWindow->setSwitchingToolBar(false);
    m_pMainWindow->enableRightTabWidge();
    updateControls();
    updateClearAll();
    m_pGrid->scrollToEnd();
}

void CMergeHDRWidget::startMergeToHDR()
{
    const QStringList paths = m_pGrid->paths();
    if (!isAtRest() || paths.size() < kSmallestSet)
        return;
    // Stored before the check of the photos, so the getters report the options of the last
    // attempt, even one that is turned down below.
    m_bAlign = m_pStartPanel->aligns();
    m_bRemoveGhost = m_pStartPanel->removesGhosts();
    if (!isSameTypeImage()) {
        CInformationDlg::ask(window(), kNoteSizesDiffer);
        return;
    }

    // Set before updateControls and updateClearAll, which read it through isAtRest and lock the
    // page. From here on addImages returns at once, so the set cannot change under the merge.
    m_bMerging = true;
    m_pStartPanel->showMerging(true);
    m_pMainWindow->showWaitMsg(ZOR::kCmdMerge);
    updateControls();
    updateClearAll();

    const int precision = m_pMainWindow->getCurrentPrecsize();
    const bool fullSize = precision == platform::kPrecisionFullSize;
    // Outside full size the width comes from the limit of the chosen precision; the height is the
    // same in both cases.
    const int width = fullSize ? kFullSizeImportWidth : platform::importLimitOf(precision);
    g_pClient->import(ZOR::kPageHdr, paths.join(kPathSeparator), m_bAlign, m_bRemoveGhost, width, kImportHeight,
                      ZOR::kCmdMerge, false, fullSize, false);
    m_pMainWindow->setMainWindowModified(true);
}

void CMergeHDRWidget::setMsgAndProcessValue(const QString& message, int channel)
{
    // The message is a number in text form, and words that are no number count as 0. A merge needs
    // at least two photos, so the count handed on is never zero here.
    if (m_bMerging)
        m_pStartPanel->showProgress(channel, message.toInt(), static_cast<int>(m_pGrid->cells().size()));
}

void CMergeHDRWidget::merHdrEnd()
{
    // Cleared first, since updateControls below unlocks the page only if it finds it at rest.
    m_bMerging = false;
    m_pMainWindow->changeActionIcon(true);
    m_pMainWindow->disableToolBar(false);
    m_pMainWindow->initAdjust();
    m_pStartPanel->showMerging(false);
    updateControls();
}

bool CMergeHDRWidget::isFileListEmpty() const
{
    return m_pGrid->cells().isEmpty();
}

bool CMergeHDRWidget::getTheFlashImageIconTimerState_isActive() const
{
    return m_pLoadIconTimer->isActive();
}

CMergeHdrImageLabelWidget* CMergeHDRWidget::nextWithoutThumbnail() const
{
    const auto found = std::ranges::find_if(m_pGrid->cells(), &CMergeHdrImageLabelWidget::isWaiting);
    return found == m_pGrid->cells().end() ? nullptr : *found;
}

bool CMergeHDRWidget::isSameTypeImage() const
{
    QList<SBracket> set;
    for (const CMergeHdrImageLabelWidget* cell : m_pGrid->cells())
        set << cell->photo();
    return canBeMerged(set);
}

void CMergeHDRWidget::updateControls()
{
    const bool atRest = isAtRest();
    m_pGrid->setAllImageLabel_IsLoadImageFinished(atRest);
    // The button needs both a page at rest and at least two photos; startMergeToHDR checks the
    // same again.
    m_pStartPanel->setStartEnabled(atRest && m_pGrid->cells().size() >= kSmallestSet);
}

void CMergeHDRWidget::updateClearAll()
{
    m_pMainWindow->setClearHDRAllActEnabled(isAtRest() && !isFileListEmpty());
}
