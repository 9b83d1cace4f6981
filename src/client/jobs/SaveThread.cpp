/*
 * Loads a picture, its metadata and the options into the chain of save.cfg, which work() then
 * runs. The run is entered at the merge node, not at the save node, so init() has to set up both.
 */
#include "client/jobs/SaveThread.h"

#include "client/FileKinds.h"
#include "nodes/hdr/AlgorithmMerge.h"
#include "nodes/io/AlgorithmSave.h"

namespace ZOR {
namespace {

constexpr const char* kMergeNode = "AlgorithmMerge";
constexpr const char* kSaveNode = "Algorithm_Save";

} // namespace

void CSaveThread::init(E_TOOL_PAGE page, const SSaveOptions& options, const pixel::SharedImage& picture,
                       const SRadiance& merged, int iCmdId)
{
    setCurrentRequest(page, iCmdId);
    CImageEntity& source = engine().entity(kSourceName);
    source.storeImage(picture);
    source.setMetadata(options.metadata);
    source.setColorSpace(options.colorSpace);
    // Without ratios nothing is stored, and a Radiance file then has only the source picture to be
    // merged from.
    if (merged.ratios)
        engine().entity(kMergeName).storeRadiance(merged);

    auto& save = engine().object<CAlgorithmSave>(kSaveNode);
    setQuietly(save, "save_path", options.path);
    setQuietly(save, "quality_type", options.quality);
    save.m_b16Bit = options.sixteenBits;

    auto& merge = engine().object<CAlgorithmMerge>(kMergeNode);
    merge.m_bDone = true;
    // Set by the suffix of the target alone: a Radiance file needs the merge even for a single
    // picture.
    merge.m_bForce = hasRadianceSuffix(options.path);
}

void CSaveThread::work(SWorkerResult& result)
{
    result.outcome = engine().run(engine().object(kMergeNode));
}

} // namespace ZOR
