/*
 * Merges and tone-maps a source, on the render server or with the local nodes. The init call
 * shares the caller's two entities with the engine and copies the job's settings into the nodes,
 * so it has to come before work. When remote work is chosen and the job can be sent, the server's
 * reply fills the result; otherwise the local chain is run from the merge node.
 */
#include "client/jobs/TMOThread.h"

#include "client/jobs/RenderServerLink.h"
#include "nodes/hdr/AlgorithmMerge.h"
#include "nodes/hdr/AlgorithmToneMapping.h"
#include "platform/RowTable.h"

namespace ZOR {
namespace {

constexpr const char* kMergeNode = "AlgorithmMerge";

constexpr TRowTable<E_HDR_ALGORIGHTM_TYPE, kDefaultToneValues.size(), const char*> kToneKeys{
    {kHdrToneMethod, "tom_type"},
    {kHdrBalancerStrength, "ltb_strength_value"},
    {kHdrBalancerLocalLighting, "ltb_locallighting_value"},
    {kHdrEnhancerStrength, "lte_strength_value"},
    {kHdrEnhancerFillLight, "lte_filllight_value"},
    {kHdrCompressorStrength, "ftc_strength_value"},
    {kHdrGtmStrength, "gtm_strength_value"},
    {kHdrGtmCompress, "gtm_compress_value"},
    {kHdrGtmDetails, "gtm_details_value"},
    {kHdrGtmSmooth, "gtm_smooth_value"},
    {kHdrGtmBrightness, "gtm_bright_value"},
    {kHdrGtmContrast, "gtm_contrast_value"},
    {kHdrGtmSaturation, "gtm_saturate_value"},
    {kHdrGtmThickness, "gtm_thickness_value"},
};

} // namespace

CTMOThread::CTMOThread(bool bRemote) : CJobThread("tmo.cfg"), m_bRemote(bRemote) {}

void CTMOThread::init(const SToneJob& job, CImageEntity& source, CImageEntity& merged)
{
    setCurrentRequest(job.page, job.cmdId);
    m_job = job;
    engine().entity(kSourceName).setShareImageEntity(&source);
    engine().entity(kMergeName).setShareImageEntity(&merged);

    auto& merge = engine().object<CAlgorithmMerge>(kMergeNode);
    merge.m_bAlign = job.align;
    merge.m_bAntiGhost = job.antiGhost;

    auto& mapper = engine().object<CAlgorithmToneMapping>("AlgorithmToneMapping");
    // The index is cast to the enum that looks up the key, so the position of a value in the job
    // is its id.
    for (size_t index = 0; index < job.values.size(); ++index)
        setQuietly(mapper, kToneKeys[E_HDR_ALGORIGHTM_TYPE(index)], job.values[index]);
    mapper.m_sSourceFileName = job.path;
    // A reduced result is allowed only if this job has to merge first and the source is not
    // already 32-bit float.
    mapper.m_bPreview = !job.fullSize && !merged.picture() && source.getDepth() != IPL_DEPTH_32F;
}

void CTMOThread::work(SWorkerResult& result)
{
    // The local render is the fallback for a job that was not sent. A failure reported in the
    // server's reply counts as handled and is not tried again here.
    if (!m_bRemote || !workRemotely(result))
        renderOutput(kMergeNode, result);
}

bool CTMOThread::workRemotely(SWorkerResult& result)
{
    CImageEntity& merged = engine().entity(kMergeName);
    CRenderServerLink server(engine().log());
    if (!server.connect())
        return false;
    engine().log().logProgress(kToneMappingChannel, 1);
    if (!server.send(m_job, engine().entity(kSourceName).pictures(), merged.radiance()))
        return false;

    // Must follow the send, which still needs the real pictures. From here on the source holds
    // placeholders, even if the reply turns out to be a failure.
    const bool needsMerge = dropExposures();
    const SRenderReply reply = server.awaitReply(m_bStop);
    result.outcome = reply.outcome;
    if (!reply.outcome.ok())
        return true;

    if (reply.merged.ratios)
        merged.storeRadiance(reply.merged);
    if (needsMerge && !merged.picture())
        result.outcome = SOutcome::failure(QStringLiteral("The render server has sent no merged picture"));
    else
        result.picture = reply.picture;
    return true;
}

bool CTMOThread::dropExposures()
{
    CImageEntity& source = engine().entity(kSourceName);
    const auto lock = source.lock();
    const int count = source.getImageCount();
    const int depth = source.getDepth();
    // One 16-bit picture with a tone method is dropped, while one with kToneNone stays. Two or
    // more pictures, or a float one, are dropped whatever the method.
    const bool isMapped = depth == IPL_DEPTH_16U && m_job.values[kHdrToneMethod] != kToneNone;
    if (count < 2 && depth != IPL_DEPTH_32F && !isMapped)
        return false;

    // Their number and depth still tell the tone-mapping node which road to take.
    source.clearImages();
    // Three exposures become one 1x1 picture of the same depth plus two further entries, so the
    // count is still three.
    source.createImage(1, 1, depth, 3, 0);
    for (int index = 1; index < count; ++index)
        source.addImage(source.picture());
    return true;
}

} // namespace ZOR
