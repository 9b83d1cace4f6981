/*
 * Turns the pictures of a source entity into floating-point radiance, that is three ratio planes
 * and a luminance plane, and stores it on the target entity. The depth of the first picture
 * chooses the road in `step()`: a float picture is split directly, anything else goes through a
 * merger that can align and de-ghost the brackets first. Both roads fill in the luminance extremes
 * of the record, which the node copies for itself before the target takes over the radiance. The
 * source's pixels are then given up, except those of a single 8-bit picture.
 */
#include "nodes/hdr/AlgorithmMerge.h"

#include "engine/image/ImageEntity.h"
#include "engine/scene/ObjectManager.h"
#include "hdr/merge/Merge.h"
#include "nodes/hdr/AlgorithmToneMapping.h"
#include "nodes/hdr/RadianceViews.h"

#include <opencv2/core.hpp>

namespace ZOR {
namespace {

bool isInterleavedColour(const pixel::SharedImage& picture)
{
    return picture->nChannels == 3 && !pixel::isPlanar(picture.get());
}

SRadiance convertFloatPicture(const IplImage* picture)
{
    SRadiance radiance = createRadiance(pixel::sizeOf(picture));
    hdr::Planes planes = planesOf(radiance);
    cv::Mat1f luminance = luminanceOf(radiance);
    // These headers share the memory of the radiance's planes. `cv::split` reuses an output that
    // already has the right size and type, so the samples land in the radiance itself.
    std::array<cv::Mat, 3> channels{planes[0], planes[1], planes[2]};
    cv::split(pixel::viewOf(picture), channels.data());
    const hdr::SLuminanceRange extremes = hdr::splitLuminance(planes, luminance);
    radiance.record.maxLum = extremes.maxL;
    radiance.record.minLum = extremes.minL;
    return radiance;
}

/// Frees the pixels but keeps their number and depth, by which the tone-mapping node chooses its road.
void leaveStandIns(CImageEntity& source, size_t count, int depth)
{
    // One picture of a single pixel is shared by all entries, so three brackets become three
    // references to it.
    const pixel::SharedImage standIn = pixel::createImage({1, 1}, depth, 3);
    pixel::viewOf(standIn.get()) = cv::Scalar::all(0);
    // Held from the clearing to the last addition, so that code taking the same lock does not find
    // the source half filled.
    const auto lock = source.lock();
    source.clearImages();
    for (size_t index = 0; index < count; ++index)
        source.addImage(standIn);
}

} // namespace

const SNodeDescription& CAlgorithmMerge::description()
{
    static const SNodeDescription kind{
        .typeName = "AlgorithmMerge",
        .displayName = "Merge",
        .objectType = 29,
        .icon = "images/billboardset.svg",
        .instanceName = "AlgorithmMerge",
        .properties = {sourceRow().onChange(EOnChange::Run), targetRow().onChange(EOnChange::Run)}};
    return kind;
}

EChain CAlgorithmMerge::step()
{
    CImageEntity* source = sourceEntity();
    CImageEntity* target = targetEntity();
    // `m_bForce` overrides `m_bDone` only; a target with a picture is skipped even then.
    if ((m_bDone && !m_bForce) || !source || !target || target->picture())
        return EChain::Continue;
    std::vector<pixel::SharedImage> pictures = source->pictures();
    if (pictures.empty())
        return failWithoutSource("Can not execute merge algorithm with none image source:%1");

    // Taken now, because the list may be moved into `mergeBrackets()` and the source cleared
    // before they are needed again.
    const size_t count = pictures.size();
    const int depth = pictures[0]->depth;
    // A lone integer picture needs no radiance when the tone-mapping type is NONE, since that type
    // works on the picture itself.
    if (depth != IPL_DEPTH_32F && count == 1 && !isToneMappingAsked() && !m_bForce)
        return EChain::Continue;

    std::optional<SRadiance> radiance;
    // On the float road only the first picture is converted.
    if (std::ranges::all_of(pictures, isInterleavedColour))
        radiance = depth == IPL_DEPTH_32F ? convertFloatPicture(pictures[0].get())
                                          : mergeBrackets(*source, std::move(pictures));
    if (!radiance)
        return failWithoutSource("Can not merge images that are not all 8bit or all 16bit colour images:%1");

    // Must come before the move in the next statement, which hands the record over with the
    // planes.
    m_TomParam = radiance->record;
    target->storeRadiance(std::move(*radiance));
    if (depth != IPL_DEPTH_8U || count > 1)
        leaveStandIns(*source, count, depth);
    return EChain::Continue;
}

bool CAlgorithmMerge::isToneMappingAsked() const
{
    // Without a tone-mapping node the answer is yes, so a single picture is merged.
    const auto* toneMapping = m_pObjectMgr->find<CAlgorithmToneMapping>("AlgorithmToneMapping");
    return !toneMapping || toneMapping->m_piTOMType->get() != ETOM_NONE;
}

std::optional<SRadiance> CAlgorithmMerge::mergeBrackets(CImageEntity& source,
                                                        std::vector<pixel::SharedImage> pictures) const
{
    // These are views that own no pixels; `pictures` has to keep alive whatever the merger still
    // reads.
    std::vector<cv::Mat> brackets;
    brackets.reserve(pictures.size());
    for (const pixel::SharedImage& picture : pictures)
        brackets.push_back(pixel::viewOf(picture.get()));
    const hdr::Merger merger = hdr::hmCreateMerger(brackets);
    // Nothing has been cleared yet, so the source keeps its brackets after this failure.
    if (!merger)
        return {};

    const auto reportAlignProgress = [this](int percent) { reportProgress(kAlignmentChannel, percent); };
    const auto reportmergeProgress = [this](int percent) { reportProgress(kMergeChannel, percent); };
    // Alignment may change the size, so the planes are created only afterwards.
    cv::Size size = brackets[0].size();
    const int aligned =
        m_bAlign && brackets.size() > 1 ? hdr::hmAlign(merger.get(), &size, reportAlignProgress) : hdr::kMergeOk;
    if (aligned != hdr::kMergeOk) {
        warn(aligned == hdr::kPartlyAligned ? "Can not align all of the images"
                                            : "Can not align the images, merging them as they are");
        reportAlignProgress(kAlignmentIncomplete);
    }
    // Pictures that the merger no longer reads are dropped here. The source holds references to
    // the same pixels, so it must let go too before memory is freed; those still being read
    // survive through `pictures`.
    const auto isCopied = [&](const auto& picture) { return !hmReads(merger.get(), pixel::viewOf(picture.get())); };
    if (std::erase_if(pictures, isCopied) > 0)
        source.clearImages();
    hdr::hmSetCurve(merger.get(), hdr::kSrgbResponse);

    SRadiance radiance = createRadiance(size);
    tomParam& record = radiance.record;
    hdr::Planes planes = planesOf(radiance);
    cv::Mat1f luminance = luminanceOf(radiance);
    reportmergeProgress(30);
    if (m_bAntiGhost)
        hdr::hmAntiGhost(merger.get());
    hdr::hmMergeN(merger.get(), planes, &record.evRange, reportmergeProgress);
    reportmergeProgress(50);

    // Needs the merged planes and the `evRange` that `hmMergeN` has just written, so it cannot
    // move up.
    const hdr::SMergeFactors factors = hdr::hmCalculateFactor(record.evRange, planes, luminance);
    record.maxLum = factors.extremes.maxL;
    record.minLum = factors.extremes.minL;
    record.floorLum = factors.estimate.floor;
    record.lumOffset = factors.estimate.offset;
    reportmergeProgress(90);
    return radiance;
}

} // namespace ZOR
