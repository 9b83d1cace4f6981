/*
 * Produces the target's 8-bit picture in one of two ways, chosen by the tone-mapping type. NONE
 * converts the first source picture with the help of the RAW file's preview; types 1 to 3 ignore
 * the source's pixels and map the radiance stored on the merge result entity, which therefore has
 * to be filled beforehand. `step()` checks the input and may correct the type, then `toneMap()`
 * translates the sliders into a job. The three operators share one entry point and differ in their
 * tables and in how the job's parameters are derived.
 */
#include "nodes/hdr/AlgorithmToneMapping.h"

#include "codec/PictureReader.h"
#include "engine/image/ImageEntity.h"
#include "hdr/tone/ToneMapping.h"
#include "nodes/hdr/PreviewTonality.h"
#include "nodes/hdr/RadianceViews.h"
#include "pixel/Fit.h"

namespace ZOR {
namespace {

// Scaling keeps the proportions, so radiance of 6000 x 4000 is previewed at 1500 x 1000.
const cv::Size kPreviewBox(1500, 1500);

/// From 0 to 1.
float shareOf(const TProperty<int>* slider)
{
    // Values beyond the slider's ends are clamped first: 25 gives 0.25 and 150 gives 1.
    return float(std::clamp(slider->get(), 0, 100)) / 100;
}

} // namespace

const SNodeDescription& CAlgorithmToneMapping::description()
{
    using Node = CAlgorithmToneMapping;
    // Builds the row of an integer setting that reruns the node when it changes; it starts at 0
    // unless told otherwise.
    const auto value = [](TProperty<int>* Node::*member, const char* key, const char* name, const char* text,
                          int initial = 0) { return row(member, key, name, text, initial).onChange(EOnChange::Run); };
    const char* strength = "Image Tmo strength value";
    static const SNodeDescription kind{
        .typeName = "AlgorithmToneMapping",
        .displayName = "AGTOM",
        .objectType = 26,
        .icon = "images/tsm.svg",
        .instanceName = "AlgorithmToneMapping",
        .properties = {
            row(&Node::m_psSourceEntityName, "source_name", "Source Name", "source(origional) image entity name")
                .entity(EEntityRole::Input)
                .onChange(EOnChange::Run),
            row(&Node::m_psMergeResultEntityName, "merge_result_name", "Merge Result Name",
                "merge result image entity name")
                .entity(EEntityRole::Offered)
                .onChange(EOnChange::Run),
            targetRow().onChange(EOnChange::Run),
            value(&Node::m_piTOMType, "tom_type", "TOM Type", "tone mapping type")
                .choices({{"NONE", CAny(int(ETOM_NONE))},
                          {"LTB", CAny(int(ETOM_LTB))},
                          {"LTE", CAny(int(ETOM_LTE))},
                          {"FTC", CAny(int(ETOM_FTC))},
                          {"GTM", CAny(int(ETOM_GTM))}}),
            value(&Node::m_pfLTBStrength, "ltb_strength_value", "LTB Strenth Value", strength),
            value(&Node::m_pfLTEStrength, "lte_strength_value", "LTE Strenth Value", strength),
            value(&Node::m_pfFTCStrength, "ftc_strength_value", "FTC Strenth Value", strength),
            value(&Node::m_pfGTMStrength, "gtm_strength_value", "GTM Strenth Value", strength),
            value(&Node::m_pfLTBLocalLighting, "ltb_locallighting_value", "LTB Local Lighting",
                  "LTB local lighting value"),
            value(&Node::m_pfLTEFillLight, "lte_filllight_value", "LTE Fill Light", "LTE fill light value"),
            value(&Node::m_pfGTMCompress, "gtm_compress_value", "GTM Compress value", "GTM compress value", 100),
            value(&Node::m_pfGTMDetails, "gtm_details_value", "GTM Details value", "GTM details value", 50),
            value(&Node::m_pfGTMSmooth, "gtm_smooth_value", "GTM Smoooth Light", "GTM smooth value", 100),
            value(&Node::m_pfGTMBright, "gtm_bright_value", "GTM Bright value", "GTM bright value", 60),
            value(&Node::m_pfGTMContrast, "gtm_contrast_value", "GTM Contrast", "GTM contrast value", 30),
            value(&Node::m_pfGTMSaturate, "gtm_saturate_value", "GTM Saturate", "GTM saturate value", 100),
            value(&Node::m_pfGTMThickness, "gtm_thickness_value", "GTM Thickness", "GTM thickness value", 25),
        }};
    return kind;
}

EChain CAlgorithmToneMapping::step()
{
    // An error of an earlier run must not outlast this one, even if the run ends early for want of
    // an entity.
    m_psLastError->set({});
    const CImageEntity* source = sourceEntity();
    CImageEntity* target = targetEntity();
    if (!source || !target)
        return EChain::Continue;
    const std::vector<pixel::SharedImage> pictures = source->pictures();
    if (pictures.empty())
        return failWithoutSource("Can not execute tone mapping algorithm with none image source:%1");
    const IplImage* first = pictures[0].get();
    // Refused whatever the type, and even if a merge result exists.
    if (pictures.size() == 1 && first->depth == IPL_DEPTH_8U)
        return failWithoutSource("Can not execute tone mapping algorithm with 8bit single image source:%1");

    // Several brackets or a float picture cannot be shown by NONE, so the property itself is
    // switched to the Balancer. Three brackets with type 0 thus run as type 1, and the setting
    // stays there afterwards.
    if ((pictures.size() > 1 || first->depth == IPL_DEPTH_32F) && m_piTOMType->get() == ETOM_NONE)
        m_piTOMType->initAndSignal(ETOM_LTB);
    // Read only after the correction above.
    const int type = m_piTOMType->get();
    // A missing merge entity is no error yet. It leaves the radiance empty, which NONE can do
    // without and the operators reject below.
    const CImageEntity* merged = findEntity(m_psMergeResultEntityName->get());
    const SRadiance radiance = merged ? merged->radiance() : SRadiance();

    if (type == ETOM_NONE) {
        // A source of one pixel beside existing radiance means that the merge node has given up
        // the real pixels. Converting it would replace the target's picture with a black dot, so
        // the target is left as it is. A picture of one pixel without radiance is still converted.
        const bool isStandIn = pixel::sizeOf(first) == cv::Size(1, 1) && radiance.ratios;
        if (!isStandIn)
            target->storeImage(withPreviewTonality(first, codec::readRawPreview(m_sSourceFileName).get()));
        return EChain::Continue;
    }
    // Type 4 ends here, as do numbers outside the enumeration; -1 on the progress channel goes out
    // before the error.
    if (type < ETOM_LTB || type > ETOM_FTC) {
        ProgressPercent(-1);
        return fail(QStringLiteral("Can not execute tone mapping algorithm of type:%1").arg(type));
    }
    // Both planes must exist and agree in size, because the job views them side by side.
    if (!isWhole(radiance))
        return fail(QStringLiteral("Can not execute tone mapping algorithm with none merge result:%1")
                        .arg(m_psMergeResultEntityName->get()));
    target->storeImage(toneMap(m_bPreview ? resizeMergeImage(radiance) : radiance, type));
    return EChain::Continue;
}

pixel::UniqueImage CAlgorithmToneMapping::toneMap(const SRadiance& radiance, int type) const
{
    // The job holds only views of this picture and of the radiance, so both must live until the
    // operator returns.
    pixel::UniqueImage result = pixel::createImage(pixel::sizeOf(radiance.ratios.get()), IPL_DEPTH_8U, 3);
    hdr::SToneJob job;
    job.planes = planesOf(radiance);
    job.lum = luminanceOf(radiance);
    job.extremes = {radiance.record.maxLum, radiance.record.minLum};
    job.out8 = pixel::viewOf(result.get());
    job.progress = [this](int percent) { ProgressPercent(percent); };

    if (type == ETOM_LTB) {
        // The strength is inverted for all three operators: a slider at 0 gives 1, at 30 gives 0.7
        // and at 100 gives 0.
        job.strengthF = 1 - shareOf(m_pfLTBStrength);
        // For the Balancer `d` comes from a slider, whereas the other two operators get the log
        // curve's offset in the same field.
        job.d = 1 - shareOf(m_pfLTBLocalLighting);
        hdr::XDll(job, hdr::SToneTables::forBalancer());
    } else if (type == ETOM_LTE) {
        job.strengthF = 1 - shareOf(m_pfLTEStrength);
        job.d = getLumoffset(radiance);
        job.fill = shareOf(m_pfLTEFillLight);
        job.progress(1);
        hdr::XDll(job, hdr::SToneTables::forEnhancer());
    } else {
        // Only the Compressor is left, since `step()` lets no type but 1 to 3 through.
        job.strengthF = 1 - shareOf(m_pfFTCStrength);
        job.d = getLumoffset(radiance);
        hdr::XDll(job, hdr::SToneTables::forCompressor());
    }
    return result;
}

void CAlgorithmToneMapping::ProgressPercent(int percent) const
{
    reportProgress(kToneMappingChannel, percent);
}

float CAlgorithmToneMapping::getLumoffset(const SRadiance& radiance)
{
    // The offset is estimated anew from the given luminance plane instead of being read from
    // `record.lumOffset`. The extremes do come from the record, so for a preview they are still
    // those of the full-sized radiance. The factor of 50 to the power 3/32 is about 1.44, so an
    // estimate of 0.02 becomes roughly 0.029.
    const hdr::SLuminanceRange extremes{radiance.record.maxLum, radiance.record.minLum};
    // The estimate is always positive.
    return float(hdr::bestGuessOffset(hdr::kToneRange, extremes, luminanceOf(radiance)).offset *
                 std::pow(50, 3.0 / 32));
}

SRadiance CAlgorithmToneMapping::resizeMergeImage(const SRadiance& radiance)
{
    const cv::Size size = pixel::fitInside(pixel::sizeOf(radiance.ratios.get()), kPreviewBox);
    // Copies the numbers of the record; both planes are then replaced by ones of the same new
    // size, as `isWhole()` demands, and the caller's radiance keeps its own.
    SRadiance fitted = radiance;
    fitted.ratios = pixel::resizedImage(radiance.ratios.get(), size);
    fitted.record.lumPlane = pixel::resizedImage(radiance.record.lumPlane.get(), size);
    return fitted;
}

} // namespace ZOR
