/*
 * Turns the window's requests into work for page threads and flows, and their results into
 * signals. A request is first announced through requested(), then handed to the flow that owns it
 * or, through send() and route(), to a page's full-size and small threads. Thread results come
 * back through onThreadFinished(), which passes whole renders to the commits and emits pictures
 * for the screen. The flows share one set of pictures, so entering and clearing keep an order:
 * commits are given up first, then the threads end, and only then do the pictures change.
 */
#include "client/IPClient.h"

#include "client/flows/CollageFlow.h"
#include "client/flows/CommitFlow.h"
#include "client/flows/ImportFlow.h"
#include "client/flows/QuickAdjustFlow.h"
#include "client/flows/ThumbnailSlot.h"
#include "client/flows/ToneFlow.h"
#include "client/jobs/RenderServerLink.h"
#include "client/pages/FastProcessThread.h"
#include "client/pages/TwinGeometry.h"

#include <opencv2/core.hpp>

ZOR::CIPClient* g_pClient = nullptr;

namespace ZOR {
namespace {

constexpr double kSmallestPreviewSide = 3;

} // namespace

/// The workers come after the pictures and the inbox, so that they end first.
struct CIPClient::SParts
{
    explicit SParts(CIPClient& owner) : client(owner) {}

    void enterPage(E_TOOL_PAGE page);
    void leavePage(E_TOOL_PAGE page);
    void _clear();
    void route(E_TOOL_PAGE pairPage, const SThreadPair& pair, const SClientRequest& request);
    /// With `countsNone`, choosing no effect or no frame is counted too.
    void reportEffect(const QVector<int>& choice, bool countsNone);
    void onThreadFinished(const SWorkerResult& answer, bool fromSmall);
    void onThreadLog(const QString& sMsg, int lml, int channel, int iCmdId);

    // Members are built in this order and destroyed in reverse. Each is given only objects
    // declared above it, so none may move above what it is built from. The callbacks bound to
    // `this` reach members further down, and so must not run before all are built.
    CIPClient& client;
    SSharedPictures pictures;
    online::CReportInfo usage;
    _ExifInfo exif;
    CWorkerInbox inbox;

    CPagePairs pairs{pictures, inbox, std::bind_front(&SParts::onThreadFinished, this)};
    const SFlowContext context{client, pictures, inbox, pairs, usage};
    // Shared by the three thumbnail slots below and handed out by CIPClient::iconFile().
    SFileFacts iconFile;
    // Two slots let a second thumbnail load while the first is still on its way. importIcon()
    // tries them in this order.
    CThumbnailSlot firstIcon{context, "IconImageEntity", &CIPClient::updateIcon, iconFile, kIconPatienceMs};
    CThumbnailSlot secondIcon{context, "IconImageEntity#1", &CIPClient::updateIcon, iconFile, kIconPatienceMs};
    CThumbnailSlot hdrIcon{context, "HDRIconImageEntity", &CIPClient::updateHDRIcon, iconFile};
    CQuickAdjustFlow quick{context};
    CToneFlow tone{context};
    CCollageFlow collage{context};
    // Through the two callbacks an import can clear everything and enter its page.
    CImportFlow imports{
        context, tone, {std::bind_front(&SParts::_clear, this), std::bind_front(&SParts::enterPage, this)}};
    CCommitFlow commits{context, quick, tone, collage, imports};
};

// Starts a page afresh: gives up its commits, ends its threads, sets the pictures they start from,
// and creates new threads. The old threads must be gone before the pictures change.
void CIPClient::SParts::enterPage(E_TOOL_PAGE page)
{
    commits.abandon(page);
    pairs.destroy(page);
    if (page == kPageQuickAdjust) {
        quick.reset();
        // The quick-adjust threads start from `enhanced`, so it has to hold the working picture
        // before the pair is created.
        pictures.enhanced.store(pictures.working.picture());
    }
    pairs.create(page);
    // Until something is rendered, the page's result is the unchanged working picture. Its twin
    // serves as the first small preview, so no thread has to be waited for.
    pictures.result.store(pictures.working.picture());
    emit client.updateSmallPreview(kCmdRender, pictures.result.twin.getQImage(0));
}

void CIPClient::SParts::leavePage(E_TOOL_PAGE page)
{
    commits.abandon(page);
    pairs.destroy(page);
    // The develop page maps to the HDR pair, so leaving either of the two drops the tone changes.
    if (pairOfPage(page) == kPageHdr)
        tone.dropChanges();
}

// Serves both a new import and the destructor. Commits and pairs go first and the pictures last,
// since the threads were started from them.
void CIPClient::SParts::_clear()
{
    commits.abandon();
    commits.forgetPicture();
    pairs.clear();
    tone.reset();
    quick.reset();
    collage.reset();
    // A tone job shares the source and the merged picture until it ends.
    if (tone.isBusy())
        pictures.adopt(nullptr);
    else
        pictures.clear();
}

// Chooses among three ways. The enhancement value goes to the quick flow and the tone values to
// the tone flow; everything else is pushed to both threads, with coordinates converted for the
// small one where needed.
void CIPClient::SParts::route(E_TOOL_PAGE pairPage, const SThreadPair& pair, const SClientRequest& request)
{
    // An algorithm number counts only together with its page, so that equal numbers in two
    // families are not confused.
    const auto is = [&](auto algorithm) { return pairPage == pairOf(algorithm) && request.algorithm == algorithm; };
    if (is(kFastEnhance))
        return quick._doIE(request.value, request.cmdId);
    // Relies on the tone algorithms being numbered without a gap from kHdrToneMethod to
    // kHdrGtmThickness. A new one outside that range would go to the threads instead.
    if (pairPage == kPageHdr && request.algorithm >= kHdrToneMethod && request.algorithm <= kHdrGtmThickness)
        return tone.setValue(request.page, request.algorithm, request.value, request.cmdId);

    const SOperation operation{request.page,
                               request.algorithm,
                               {request.value, request.ints, request.doubles, request.points},
                               request.cmdId,
                               request.droppable};
    // The small thread works on the twin, so positions measured on the full picture must be
    // converted in its copy alone.
    SOperation forTwin = operation;
    if (is(kFastCrop)) {
        // Noted because a later resize starts from the picture inside the latest crop.
        quick.noteCrop(CFastProcessThread::cropOf(request.doubles));
        // Measured against `enhanced`, from which the quick-adjust threads start; the focus below
        // uses `working`, from which the tilt-shift threads start.
        forTwin.param.vecDouble =
            cropForTwin(request.doubles, sizeOf(pictures.enhanced.full), sizeOf(pictures.enhanced.twin));
    } else if (is(kApertureFocus)) {
        forTwin.param.vecInt = focusForTwin(request.ints, sizeOf(pictures.working.full), sizeOf(pictures.working.twin));
    } else if (is(kEffectChoice) || is(kFastEffect)) {
        // The quick-adjust page counts a choice of none as well; the effects page does not.
        reportEffect(request.ints, is(kFastEffect));
    }
    pair.full->pushPipelineCmd(operation);
    pair.small->pushPipelineCmd(forTwin);
}

// The choice holds the effect first and the frame second. {3, 0} reports effect 3 alone, and with
// `countsNone` also frame 0.
void CIPClient::SParts::reportEffect(const QVector<int>& choice, bool countsNone)
{
    // A shorter list lacks one of the two and is not counted at all.
    if (choice.size() < 2)
        return;
    if (countsNone || choice[0] != 0)
        usage.reportEffectID(choice[0]);
    if (countsNone || choice[1] != 0)
        usage.reportFrameID(choice[1]);
}

void CIPClient::SParts::onThreadFinished(const SWorkerResult& answer, bool fromSmall)
{
    // Has to come first: a command sent under this id gets no answer of any kind, not even as a
    // whole render.
    if (answer.cmdId == CQuickAdjustFlow::kUnansweredCmd)
        return;
    // A whole render belongs to an apply or a save, which the commit flow finishes and answers.
    if (answer.answer == EAnswer::Whole)
        return commits.onRendered(answer);
    if (answer.answer == EAnswer::FullScreen) {
        emit client.updateFullScreenImage(answer.page, answer.cmdId, answer.shown);
        return;
    }

    // A thread that has not rendered yet shows what it was given.
    const CImageEntity& unchanged = fromSmall ? pictures.working.twin : pictures.working.full;
    const QImage shown = answer.shown.isNull() ? unchanged.getQImage(0) : answer.shown;
    if (fromSmall)
        emit client.updateSmallPreview(answer.cmdId, shown);
    else
        emit client.updatePreview(answer.page, answer.cmdId, shown);
}

void CIPClient::SParts::onThreadLog(const QString& sMsg, int lml, int channel, int iCmdId)
{
    // A message goes both to the engine's log and to the window, which gets the channel but not
    // the level.
    pictures.engine.log().logMessage(sMsg, static_cast<ELogMessageLevel>(lml));
    emit client.pipelineInfo(iCmdId, channel, sMsg);
}

CIPClient::CIPClient(QObject* parent) : QObject(parent), m_pParts(std::make_unique<SParts>(*this))
{
    // Points into the parts, so it is valid exactly as long as they are.
    m_pBase = &m_pParts->pictures.engine.base();
    connect(&m_pParts->inbox, &CWorkerInbox::logged, this,
            [this](const QString& sMsg, int lml, int channel, int iCmdId) {
                m_pParts->onThreadLog(sMsg, lml, channel, iCmdId);
            });
    // A delivery may be what a flow was waiting for, so both get the chance to go on, the imports
    // before the commits.
    connect(&m_pParts->inbox, &CWorkerInbox::delivered, this, [this] {
        m_pParts->imports.advance();
        m_pParts->commits.advance();
    });
}

// The order matters. Imports and the tone job are given up before _clear(), which asks whether the
// tone flow is still busy. The parts themselves are destroyed only after this body, so the last
// answers can still be emitted from it.
CIPClient::~CIPClient()
{
    m_pParts->imports.abandon();
    m_pParts->tone.discardJob();
    m_pParts->_clear();
    m_pParts->commits.awaitFile();
    // Gives the applies and saves their answers.
    m_pParts->inbox.flush();
    renderserver::removeCaches();
}

void CIPClient::import(E_TOOL_PAGE page, const QString& path, bool bAlign, bool bAntiGhost, int width, int height,
                       int iCmdId, bool, bool bFullSize, bool bRawPreview)
{
    // Receivers read `ints` by position. Aligning without anti-ghosting, 1920 x 1080, not full
    // size, with the RAW preview, gives {1, 0, 1920, 1080, 0, 1}.
    emit requested({.kind = ERequest::Import,
                    .page = page,
                    .ints = {bAlign, bAntiGhost, width, height, bFullSize, bRawPreview},
                    .path = path,
                    .cmdId = iCmdId});
    m_pParts->imports.import({page, path, {width, height}, iCmdId, bFullSize, bRawPreview, bAlign, bAntiGhost});
}

void CIPClient::stopImport()
{
    emit requested({.kind = ERequest::StopImport});
    m_pParts->imports.cancel();
}

void CIPClient::importIcon(const QString& path, int width, int height, int iCmdId, bool, E_TOOL_PAGE page)
{
    emit requested({.kind = ERequest::Icon, .page = page, .ints = {width, height}, .path = path, .cmdId = iCmdId});
    const SImportRequest request{page, path, {width, height}, iCmdId};
    // A slot that returns false has not taken the request. The second slot's refusal is ignored,
    // which is how a request is dropped while both are busy.
    if (!m_pParts->firstIcon.read(request))
        m_pParts->secondIcon.read(request);
}

void CIPClient::importHDRIcon(const QString& path, int width, int height, int iCmdId, bool)
{
    emit requested(
        {.kind = ERequest::HdrIcon, .page = kPageHdr, .ints = {width, height}, .path = path, .cmdId = iCmdId});
    m_pParts->hdrIcon.read({kPageHdr, path, {width, height}, iCmdId});
}

const SFileFacts& CIPClient::iconFile() const
{
    return m_pParts->iconFile;
}

bool CIPClient::isImportWorking() const
{
    return m_pParts->imports.isWorking();
}

bool CIPClient::isLoadingIcon() const
{
    return m_pParts->firstIcon.isBusy() || m_pParts->secondIcon.isBusy();
}

bool CIPClient::isAllLoadingIcon() const
{
    return m_pParts->firstIcon.isBusy() && m_pParts->secondIcon.isBusy();
}

bool CIPClient::isLoadingHDRIcon() const
{
    return m_pParts->hdrIcon.isBusy();
}

// All readers share one deadline. With 3000 ms, an import that needs 2000 leaves 1000 for the
// thumbnails together. The first reader to overrun settles the answer, and those after it are not
// asked.
bool CIPClient::stopsReading(int patienceMs)
{
    const QDeadlineTimer deadline(patienceMs);
    const SParts& parts = *m_pParts;
    return parts.imports.endsBy(deadline) && parts.firstIcon.endsBy(deadline) && parts.secondIcon.endsBy(deadline) &&
           parts.hdrIcon.endsBy(deadline);
}

void CIPClient::CreatPipeline(E_TOOL_PAGE page)
{
    emit requested({.kind = ERequest::CreatePipeline, .page = page});
    m_pParts->enterPage(page);
}

void CIPClient::destroyPipeline(E_TOOL_PAGE page)
{
    emit requested({.kind = ERequest::DestroyPipeline, .page = page});
    m_pParts->leavePage(page);
}

void CIPClient::send(E_TOOL_PAGE pairPage, const SClientRequest& request)
{
    emit requested(request);
    // The request has been announced by now, but without threads it goes no further.
    const SThreadPair* pair = m_pParts->pairs.find(pairPage);
    if (!pair)
        return;
    // Enabling goes straight to both threads, even for the algorithms whose values route() gives
    // to a flow.
    if (request.kind == ERequest::Enable) {
        pair->full->pushEnableCmd(request.page, request.algorithm, request.value != 0);
        pair->small->pushEnableCmd(request.page, request.algorithm, request.value != 0);
    } else {
        m_pParts->route(pairPage, *pair, request);
    }
}

void CIPClient::_doTOM(E_TOOL_PAGE page, const int* values, int iCmdId)
{
    // `values` must point to at least as many ints as kDefaultToneValues has. They are copied here
    // and again into the block, so the caller may release them after the call.
    emit requested({.kind = ERequest::ToneMap,
                    .page = page,
                    .ints = QList<int>(values, values + kDefaultToneValues.size()),
                    .cmdId = iCmdId});
    ToneValues block{};
    std::copy_n(values, block.size(), block.begin());
    m_pParts->tone._doTOM(page, block, iCmdId);
}

bool CIPClient::doResizeImage(bool bFromCut, int width, int height, const QVector<double>& roi, int iCmdId)
{
    emit requested({.kind = ERequest::Resize,
                    .page = kPageQuickAdjust,
                    .ints = {bFromCut, width, height},
                    .doubles = roi,
                    .cmdId = iCmdId});
    // The length is checked first, so a short `roi` starts nothing and returns false.
    return roi.size() >= CFastProcessThread::kRegionValues && m_pParts->quick.resize({width, height}, roi, iCmdId);
}

void CIPClient::resetResizeImage()
{
    emit requested({.kind = ERequest::ResetResize, .page = kPageQuickAdjust});
    m_pParts->quick.undoResize();
}

void CIPClient::doSplice(const QList<spliceParam>& layout, int iCmdId)
{
    // Only the number of pictures is announced, not the layout.
    emit requested(
        {.kind = ERequest::Collage, .page = kPageCollage, .value = static_cast<int>(layout.size()), .cmdId = iCmdId});
    m_pParts->collage.compose(layout, iCmdId);
}

void CIPClient::finishSplice()
{
    m_pParts->collage.finish();
}

void CIPClient::getPreview(E_TOOL_PAGE page, double outWidth, double outHeight, double x, double y, double width,
                           double height, double scale, int rotation, int iCmdId, bool bDropIfBusy)
{
    // Announces the size as it was asked for, before the limit below is applied.
    emit requested({.kind = ERequest::Preview,
                    .page = page,
                    .value = rotation,
                    .doubles = {outWidth, outHeight, x, y, width, height, scale},
                    .cmdId = iCmdId,
                    .droppable = bDropIfBusy});
    if (outWidth <= kSmallestPreviewSide)
        outWidth = kSmallestPreviewSide;
    else if (outHeight <= kSmallestPreviewSide)
        outHeight = kSmallestPreviewSide;
    // Only the full-size thread renders regions; the small one is not told.
    if (const SThreadPair* pair = m_pParts->pairs.find(page))
        pair->full->pushGetPreviewCmd(page, {outWidth, outHeight, x, y, width, height, scale}, rotation, iCmdId,
                                      bDropIfBusy);
}

void CIPClient::doFullScreen(E_TOOL_PAGE page, int iCmdId)
{
    emit requested({.kind = ERequest::FullScreen, .page = page, .cmdId = iCmdId});
    // The command number is asked of the thread itself, as it differs with the page's algorithms.
    // The result returns to onThreadFinished() as EAnswer::FullScreen.
    if (const SThreadPair* pair = m_pParts->pairs.find(page))
        pair->full->pushPipelineCmd({.page = page, .algorithm = pair->full->ids().fullScreen, .iCmdId = iCmdId});
}

// The HDR pair prefers the comparison picture when there is one. It is fitted into the working
// size and keeps its shape: 4000 x 3000 against a working 1500 x 1000 gives 1333 x 1000.
QImage CIPClient::getOriginalImage(E_TOOL_PAGE page) const
{
    const SSharedPictures& pictures = m_pParts->pictures;
    if (pairOfPage(page) != kPageHdr || !pictures.compare.picture())
        return pictures.working.full.getQImage(0);
    return pictures.compare.getQImage(0).scaled(sizeOf(pictures.working.full), Qt::KeepAspectRatio,
                                                Qt::SmoothTransformation);
}

const _ExifInfo* CIPClient::getImageExif() const
{
    // Refills the one record kept in the parts, so a pointer from an earlier call now shows the
    // new values. A source without EXIF data gives a default record.
    m_pParts->exif = m_pParts->pictures.source.full.getExifInfo().value_or(_ExifInfo{});
    return &m_pParts->exif;
}

void CIPClient::getLDRCacheImageInfo(int& width, int& height) const
{
    width = m_pParts->pictures.working.full.getWidth();
    height = m_pParts->pictures.working.full.getHeight();
}

QSize CIPClient::toneMappedSize() const
{
    return m_pParts->tone.needsFullSizeMapping() ? m_pParts->tone.mappedSize()
                                                 : sizeOf(m_pParts->pictures.working.full);
}

std::optional<QRgb> CIPClient::getWorkingColor(E_TOOL_PAGE page, const QRect& part) const
{
    const pixel::SharedImage picture = m_pParts->pairs.sourceOf(page).picture();
    // OpenCV refuses a region that reaches outside the picture, so the part is clipped first. In a
    // picture of 100 x 80, a 20 x 20 part at (90, 70) becomes 10 x 10.
    const QRect inside = picture ? part & QRect(0, 0, picture->width, picture->height) : QRect();
    // Only pictures of 8 bits a channel are averaged, because the mean is used directly as a
    // colour value from 0 to 255.
    if (inside.isEmpty() || picture->depth != IPL_DEPTH_8U)
        return {};
    const cv::Scalar bgr =
        cv::mean(pixel::viewOf(picture.get())({inside.x(), inside.y(), inside.width(), inside.height()}));
    // OpenCV's order is blue, green, red, so the channels are swapped for qRgb.
    return qRgb(qRound(bgr[2]), qRound(bgr[1]), qRound(bgr[0]));
}

void CIPClient::getOrgImageSize(int& width, int& height) const
{
    width = m_pParts->imports.originalSize().width();
    height = m_pParts->imports.originalSize().height();
}

void CIPClient::applyPipeline(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, int iCmdId)
{
    emit requested({.kind = ERequest::Apply, .page = page, .value = nextToolPage, .cmdId = iCmdId});
    // The collage page has no threads, but its flow holds a result that can be applied. Requests
    // for other pages without threads end here.
    if (CPagePairs::hasThreads(page) || page == kPageCollage)
        m_pParts->commits.request({page, nextToolPage, iCmdId});
}

void CIPClient::applyColorSpleshImg(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, const QImage& img, int iCmdId)
{
    emit requested({.kind = ERequest::ApplyPainting, .page = page, .value = nextToolPage, .cmdId = iCmdId});
    // The picture arrives finished, so no threads are needed.
    m_pParts->commits.applyPainting({page, nextToolPage, iCmdId}, img);
}

void CIPClient::save(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, const QString& filePath, int colorSpace, int quality,
                     bool bTiff16, int iCmdId, bool)
{
    emit requested({.kind = ERequest::Save,
                    .page = page,
                    .value = nextToolPage,
                    .ints = {colorSpace, quality, bTiff16},
                    .path = filePath,
                    .cmdId = iCmdId});
    const SSaveOptions options{filePath, colorSpace, quality, bTiff16};
    // The same request as an apply, except that it carries options. The collage page is not let
    // through here, unlike in applyPipeline().
    if (CPagePairs::hasThreads(page))
        m_pParts->commits.request({page, nextToolPage, iCmdId, options});
}

bool CIPClient::lastSaveLeftOutEdits() const
{
    return m_pParts->commits.lastSaveLeftOutEdits();
}

} // namespace ZOR
