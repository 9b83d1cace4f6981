/*
 * Takes one apply or save request at a time through waiting, rendering and answering. `advance`
 * starts it once its page's jobs are done; the picture then comes from the collage result or from
 * a page thread, for HDR pages after a full-size mapping if one is needed. `conclude` ends the
 * request and either adopts the picture, hands it to a save job or reports failure. The picture
 * from before the edits travels with the request, so that a save can tell whether anything was
 * edited.
 */
#include "client/flows/CommitFlow.h"

#include "client/FileKinds.h"
#include "client/flows/CollageFlow.h"
#include "client/flows/ImportFlow.h"
#include "client/flows/QuickAdjustFlow.h"
#include "client/flows/ToneFlow.h"

#include <opencv2/core.hpp>

namespace ZOR {
namespace {

// A null picture equals nothing, not even another null. Size and type are compared first because
// `cv::norm` needs them equal. The norm is the largest difference of any sample, so a single
// sample that is off by 1 gives 1 and the pictures differ.
bool haveSamePixels(const pixel::SharedImage& first, const pixel::SharedImage& second)
{
    if (!first || !second)
        return false;
    const cv::Mat one = pixel::viewOf(first.get());
    const cv::Mat other = pixel::viewOf(second.get());
    return one.size() == other.size() && one.type() == other.type() && cv::norm(one, other, cv::NORM_INF) == 0;
}

} // namespace

CCommitFlow::CCommitFlow(const SFlowContext& context, CQuickAdjustFlow& quick, CToneFlow& tone,
                         const CCollageFlow& collage, const CImportFlow& imports)
    : m_context(context), m_quick(quick), m_tone(tone), m_collage(collage), m_imports(imports)
{}

void CCommitFlow::request(const SCommit& commit)
{
    // A collage is already composed at full size in the result, so it needs neither page threads
    // nor a working picture.
    const bool canRender =
        commit.page == kPageCollage || (m_context.pairs.find(commit.page) && m_context.pictures.working.picture());
    // A running file job blocks another save but not an apply.
    if (!canRender || m_imports.isUnderWay() || m_commit || (commit.save && m_pSaveJob))
        return refuse(commit);

    m_commit = commit;
    m_bBegun = false;
    advance();
}

bool CCommitFlow::isHeldBack() const
{
    const E_TOOL_PAGE page = pairOfPage(m_commit->page);
    return (page == kPageQuickAdjust && m_quick.isBusy()) || (page == kPageHdr && m_tone.isBusy()) ||
           (page == kPageCollage && m_collage.isBusy());
}

// Until a tone mapping is applied, an HDR page starts from the working picture. Otherwise the
// picture kept by the last apply counts or, before any apply, the one that the import gave.
pixel::SharedImage CCommitFlow::uneditedPicture() const
{
    const SSharedPictures& pictures = m_context.pictures;
    if (pairOfPage(m_commit->page) == kPageHdr && !m_tone.isApplied())
        return pictures.working.picture();
    return m_pUnedited ? m_pUnedited : pictures.compare.picture();
}

void CCommitFlow::advance()
{
    // `m_bBegun` lets repeated calls through only once for each request.
    if (!m_commit || m_bBegun || isHeldBack())
        return;
    m_bBegun = true;
    m_commit->unedited = uneditedPicture();

    if (m_commit->page == kPageCollage) {
        conclude(m_context.pictures.result.picture());
    } else if (pairOfPage(m_commit->page) != kPageHdr) {
        render();
    } else if (m_tone.needsFullSizeMapping()) {
        m_tone.mapFullSize(m_commit->page, m_commit->cmdId, std::bind_front(&CCommitFlow::onMapped, this));
    } else {
        render();
        // No job will report its progress, and the view shows its wait from this report on.
        if (!m_commit->save)
            emit m_context.client.pipelineInfo(kCmdApply, kToneMappingChannel, QString());
    }
}

void CCommitFlow::onMapped(const SWorkerResult& result)
{
    // The edits are rendered on top of this mapping, so it replaces the picture noted in
    // `advance`.
    m_commit->unedited = result.picture;
    if (result.outcome.ok())
        render(result.picture);
    else
        conclude(nullptr);
}

void CCommitFlow::render(const pixel::SharedImage& source)
{
    CPipelineThread& thread = *m_context.pairs.find(m_commit->page)->full;
    const int algorithm = m_commit->save ? thread.ids().save : thread.ids().apply;
    thread.pushPipelineCmd({m_commit->page, algorithm, {.source = source}, m_commit->cmdId});
}

void CCommitFlow::onRendered(const SWorkerResult& result)
{
    // A render that was pushed for an abandoned request can still arrive; the page and the command
    // must both match the begun one.
    if (m_commit && m_bBegun && m_commit->page == result.page && m_commit->cmdId == result.cmdId)
        conclude(result.outcome.ok() ? result.picture : nullptr);
}

void CCommitFlow::conclude(const pixel::SharedImage& picture)
{
    // The request is taken out before anything is answered, so a receiver can already make the
    // next one.
    const SCommit commit = *std::exchange(m_commit, std::nullopt);
    if (!picture)
        answer(commit, false);
    else if (commit.save)
        _doSave(commit, picture);
    else
        _applyResultImage(commit, picture);
}

void CCommitFlow::_applyResultImage(const SCommit& commit, const pixel::SharedImage& picture)
{
    const SSharedPictures& pictures = m_context.pictures;
    // The quick-adjust job, level and resize base belong to the picture that is about to be
    // replaced.
    m_quick.reset();
    pictures.adopt(picture);
    // Kept for later commits: after two applies on ordinary pages, this is still the import's
    // picture and not the first apply's result.
    m_pUnedited = commit.unedited;
    if (commit.page == kPageCollage)
        m_bFromImport = false;
    if (pairOfPage(commit.page) == kPageHdr)
        m_tone.noteApplied();

    const bool toColor = commit.nextPage == kPageColorSplash;
    // Fetched before the first emit, since a receiver may change the result before the last one.
    const QImage applied = toColor ? pictures.result.full.getQImage(0) : QImage();
    emit m_context.client.updateSmallPreview(kCmdApply, pictures.result.twin.getQImage(0));
    answer(commit, true);
    if (toColor)
        emit m_context.client.applyToColor(commit.page, commit.nextPage, commit.cmdId, applied);
}

void CCommitFlow::applyPainting(const SCommit& commit, const QImage& painting)
{
    const SSharedPictures& pictures = m_context.pictures;
    const bool ok = !painting.isNull() && !m_imports.isUnderWay();
    if (ok) {
        m_quick.reset();
        // The result entity turns the painting into a shared image, which `adopt` then gives to
        // all three pairs.
        pictures.result.full.setQImage(&painting, 0);
        pictures.adopt(pictures.result.picture());
    }
    answer(commit, ok);
}

void CCommitFlow::_doSave(const SCommit& commit, const pixel::SharedImage& picture)
{
    SSaveOptions options = *commit.save;
    // A collage gets no metadata from the import, and neither does a shared picture.
    if (m_bFromImport && commit.cmdId != kCmdShare)
        options.metadata = m_context.pictures.source.full.metadata();

    // The pixels tell whether there is an edit, so one that was undone or discarded is none.
    SRadiance light = m_bFromImport ? m_context.pictures.merged.full.radiance() : SRadiance{};
    // Suppose there are ratios, the path has a radiance suffix and the pixels differ. On an HDR
    // page with a mapped picture the radiance is still passed on, and `m_bLeftOutEdits` records
    // that it lacks the edits. On another page, or with an unmapped picture, the radiance is
    // dropped and the flag stays false.
    const bool lightLacksEdits =
        light.ratios && hasRadianceSuffix(options.path) && !haveSamePixels(picture, commit.unedited);
    m_bLeftOutEdits = lightLacksEdits && pairOfPage(commit.page) == kPageHdr && !m_tone.isUnmapped();
    if (lightLacksEdits && !m_bLeftOutEdits)
        light = {};

    m_pSaveJob = makeWorker<CSaveThread>();
    m_pSaveJob->init(commit.page, options, picture, light, commit.cmdId);
    m_context.inbox.start(*m_pSaveJob, [this, commit](const SWorkerResult& result) {
        // Freed before the answer, or a save requested by the receiver would be refused.
        m_pSaveJob.reset();
        answer(commit, result.outcome.ok());
    });
}

void CCommitFlow::abandon(std::optional<E_TOOL_PAGE> page)
{
    // A given page matches when it shares its thread pair with the request's page; without a page,
    // any request is given up.
    if (!m_commit || (page && (!CPagePairs::hasThreads(*page) || pairOfPage(*page) != pairOfPage(m_commit->page))))
        return;
    if (m_bBegun && pairOfPage(m_commit->page) == kPageHdr)
        m_tone.dropChanges();
    refuse(*std::exchange(m_commit, std::nullopt));
}

void CCommitFlow::forgetPicture()
{
    m_bFromImport = true;
    // Without it, `uneditedPicture` falls back to the comparison picture, which the import sets
    // anew.
    m_pUnedited.reset();
}

void CCommitFlow::awaitFile()
{
    if (m_pSaveJob)
        m_pSaveJob->join();
}

void CCommitFlow::answer(const SCommit& commit, bool ok) const
{
    if (commit.save)
        emit m_context.client.saveOK(commit.page, commit.nextPage, commit.cmdId, ok);
    else
        emit m_context.client.applyPipelineFinished(commit.page, commit.nextPage, commit.cmdId, ok);
}

void CCommitFlow::refuse(const SCommit& commit) const
{
    // Not within the call, after which the window begins to wait.
    m_context.inbox.post([this, commit] { answer(commit, false); });
}

} // namespace ZOR
