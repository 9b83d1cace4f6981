/*
 * Keeps a cut copy of the source and uses it as the input of the adjustment chain. Crop, cut and
 * resize commands all end in cut(), which fills that copy again from the source, drops the stages
 * made from the old one and renders the view. The other commands leave the copy alone and start
 * further down the chain.
 */
#include "client/pages/FastProcessThread.h"

#include "nodes/io/ROIMaker.h"

#include <QVector4D>

namespace ZOR {
namespace {

constexpr const char* kCutEntity = "cutResultImageEntity";
constexpr const char* kCutNode = "cutROIMaker";

QSize viewSizeOf(const QVector<double>& values)
{
    return {static_cast<int>(values[4]), static_cast<int>(values[5])};
}

} // namespace

CFastProcessThread::CFastProcessThread(bool bSmall)
    : CAdjustThread({.config = "fastprocess.cfg",
                     .ids = {kFastPreview, kFastEnable, kFastApply, kFastFullScreen, kFastSave},
                     .input = kCutEntity,
                     .stages = {"RotateImageEntity", "AdjustImageEntity", "EffectImageEntity", "BlendImageEntity"}},
                    EFamily::Quick, bSmall)
{
    CBaseObject& blend = engine().object(kBlendNode);
    // Without a node here, an enable command for this id is refused.
    define(kFastEffect, nullptr, effectStep());
    define(kFastBlend, &blend, valueStepOn(blend, kBlendKey, blend));
    define(kFastFrame, nullptr, indexStepOn(engine().object(kFrameNode)));
    define(kFastCrop, &engine().object(kCutNode), std::bind_front(&CFastProcessThread::cropStep, this));
    define(kFastCut, nullptr, [this](const SOperateParam&) { return cut(); });
    define(kFastAfterResize, nullptr, std::bind_front(&CFastProcessThread::resizeStep, this));
}

void CFastProcessThread::init(CImageEntity& source)
{
    CAdjustThread::init(source);
    // Gives the chain an input before any crop has been made.
    engine().entity(kCutEntity).storeImage(source.picture());
}

QRect CFastProcessThread::cropOf(const QVector<double>& values)
{
    // Too few values and a size of zero or less both mean no crop.
    if (values.size() < kRegionValues || values[2] <= 0 || values[3] <= 0)
        return {};
    // A width of 0.4 passes the check above but truncates to 0, so it is raised to 1.
    return {static_cast<int>(values[0]), static_cast<int>(values[1]), std::max(static_cast<int>(values[2]), 1),
            std::max(static_cast<int>(values[3]), 1)};
}

void CFastProcessThread::setApplyTransParam(const SViewport& view)
{
    CAdjustThread::setApplyTransParam(view);
    // A placed effect takes its automatic levels from the source, which is neither cropped nor adjusted.
    const QSize whole = inputSize();
    // The size is rounded first: a region of 3999.6 x 3000.2 counts as all of a 4000 x 3000
    // picture.
    const bool showsAll = view.regionIn(whole).size().toSize() == whole;
    placeNodes({kEffectNode, kFrameNode}, showsAll ? QRect() : placementOf(view, whole));
}

void CFastProcessThread::resetApplyTransParam(QSize whole)
{
    CAdjustThread::resetApplyTransParam(whole);
    placeNodes({kEffectNode, kFrameNode}, {});
}

CFastProcessThread::StepOutcome CFastProcessThread::cropStep(const SOperateParam& param)
{
    if (param.vecDouble.size() < kRegionValues)
        return malformed();

    m_crop = cropOf(param.vecDouble);
    // Removing a crop does not switch the maker on. If it is off, cut() returns success without a
    // render.
    if (!m_crop.isNull())
        engine().object(kCutNode).enableWork(true);
    // The former region was in pixels of the former cut, so it is replaced by an empty one.
    setRegion(viewSizeOf(param.vecDouble), {});
    return cut();
}

CFastProcessThread::StepOutcome CFastProcessThread::resizeStep(const SOperateParam& param)
{
    const QVector<double>& values = param.vecDouble;
    if (values.size() < kRegionValues)
        return malformed();

    // The client has resized the cropped picture into the source.
    m_crop = {};
    engine().object(kCutNode).enableWork(true);
    setRegion(viewSizeOf(values), {values[0], values[1], values[2], values[3]});
    return cut();
}

SOutcome CFastProcessThread::cut()
{
    auto& maker = engine().object<CROIMaker>(kCutNode);
    if (!maker.canWork())
        return {};

    // The maker would stretch what lies inside the picture over the whole rectangle.
    const QRect crop = m_crop & QRect({0, 0}, sizeOf(engine().entity(kSourceName)));
    // A crop at x 900 with width 200 in a picture 1000 wide is clipped to width 100. One that lies
    // wholly outside becomes empty, and the maker then runs without a region.
    maker.m_bUseROI = !crop.isEmpty();
    if (maker.m_bUseROI) {
        // The target takes the clipped size, so the pixels are copied one to one.
        prepareTarget(engine().entity(kCutEntity), crop.size());
        setQuietly(maker, "roi", QVector4D(crop.x(), crop.y(), crop.width(), crop.height()));
    }

    // Every stage stems from the old cut, so none may be reused, even if the maker fails below.
    dropStages();
    const SOutcome outcome = engine().run(maker);
    return outcome.ok() ? renderView() : outcome;
}

} // namespace ZOR
