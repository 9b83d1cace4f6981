/*
 * Runs a page's commands against a chain of image nodes and repeats as little of the chain as it
 * can. Pushed operations pass through the queue to serveNext, which runs the step registered under
 * their id and emits a result if that step answers. A step that renders goes through renderFrom,
 * which begins at the given entry while the intermediate stages are valid, and at the region maker
 * otherwise. Apply, save and full-screen commands go to renderWhole instead, which drops the
 * stages before and after its work.
 */
#include "client/pages/PipelineThread.h"

#include "nodes/creative/ViewportNode.h"
#include "nodes/io/ROIMaker.h"

#include <QVector4D>

namespace ZOR {
namespace {

constexpr int kViewValues = 6;
constexpr int kFallbackSide = 2;
constexpr const char* kAngleKey = "angle_value";
constexpr const char* kIndexKey = "index_value";

} // namespace

// The base class is initialised first and reads the config name before the layout is moved; the
// entity names are then taken from m_layout.
CPipelineThread::CPipelineThread(SPipelineLayout layout, bool bSmall)
    : CWorkerThread(layout.config), m_layout(std::move(layout)), m_bSmall(bSmall),
      m_input(engine().entity(m_layout.input)), m_working(engine().entity(m_layout.working)),
      m_output(engine().entity(kOutputName)), m_regionMaker(engine().object(m_layout.regionMaker)),
      m_rotate(engine().object("Rotate"))
{
    useRegion(false);
    define(ids().preview, nullptr, std::bind_front(&CPipelineThread::previewStep, this));
    // A negative id, such as the browse page passes, leaves the page without an enable command.
    if (ids().enable >= 0)
        define(ids().enable, nullptr, std::bind_front(&CPipelineThread::enableStep, this));
}

void CPipelineThread::init(CImageEntity& source)
{
    engine().entity(kSourceName).setShareImageEntity(&source);
}

bool CPipelineThread::pushPipelineCmd(const SOperation& operation)
{
    const bool queued = m_queue.push(operation);
    if (m_bWithoutThread)
        serveWithoutThread();
    // False covers both a command in the slot, which may still run, and a repeat that was left
    // out.
    if (queued)
        return true;
    engine().log().logMessage(
        operation.algorithm == ids().preview
            ? QStringLiteral("thread is working, ignore GetPreview command: %1").arg(operation.iCmdId)
            : QStringLiteral("thread is working, ignore Pipeline command: %1").arg(operation.algorithm));
    return false;
}

bool CPipelineThread::pushEnableCmd(E_TOOL_PAGE page, int algorithm, bool enable)
{
    return pushPipelineCmd({.page = page, .algorithm = ids().enable, .param = {.iValue = algorithm, .bValue = enable}});
}

bool CPipelineThread::pushGetPreviewCmd(E_TOOL_PAGE page, const QVector<double>& view, int angle, int iCmdId,
                                        bool bDropIfBusy)
{
    return pushPipelineCmd({page, ids().preview, {.iValue = angle, .vecDouble = view}, iCmdId, bDropIfBusy});
}

void CPipelineThread::define(int algorithm, CBaseObject* node, Step step)
{
    m_algorithms[algorithm] = {node, std::move(step)};
}

void CPipelineThread::serve()
{
    while (serveNext()) {
    }
}

void CPipelineThread::serveWithoutThread()
{
    // Stays set, so later pushes are served at once in the caller's own thread.
    m_bWithoutThread = true;
    // The check comes first because take() would block for ever on an empty queue when no other
    // thread pushes.
    while (m_queue.isWorking() && serveNext()) {
    }
}

bool CPipelineThread::serveNext()
{
    const std::optional<SOperation> operation = m_queue.take();
    if (!operation)
        return false;
    setCurrentRequest(operation->page, operation->iCmdId);
    SWorkerResult result = newResult();
    const bool answers = execute(*operation, result);
    m_queue.finish();
    if (answers)
        emit finished(result);
    return true;
}

bool CPipelineThread::execute(const SOperation& operation, SWorkerResult& result)
{
    const int id = operation.algorithm;
    if (id == ids().apply || id == ids().save || id == ids().fullScreen) {
        result.answer = id == ids().fullScreen ? EAnswer::FullScreen : EAnswer::Whole;
        renderWhole(operation.param, result);
        return true;
    }

    // Starts as true so that a step that throws is answered too. Only a step that returns an empty
    // outcome stays silent.
    bool answers = true;
    guard(result, [&] {
        const StepOutcome outcome = _setPipeline(operation);
        answers = outcome.has_value();
        result.outcome = outcome.value_or(SOutcome{});
    });
    // After a failure this is still the picture of the last good render.
    result.shown = m_shown;
    return answers;
}

CPipelineThread::StepOutcome CPipelineThread::_setPipeline(const SOperation& operation)
{
    const auto found = m_algorithms.find(operation.algorithm);
    if (found != m_algorithms.end() && found->second.step)
        return found->second.step(operation.param);
    return SOutcome::failure(
        QStringLiteral("pid is invalid or not be supported by setPipeline: %1!").arg(operation.algorithm));
}

CPipelineThread::StepOutcome CPipelineThread::enableStep(const SOperateParam& param)
{
    const auto found = m_algorithms.find(param.iValue);
    if (found == m_algorithms.end() || !found->second.node)
        return SOutcome::failure(QStringLiteral("algorithm %1 not exist in enablePipeline()").arg(param.iValue));
    found->second.node->enableWork(param.bValue);
    return {};
}

CPipelineThread::StepOutcome CPipelineThread::previewStep(const SOperateParam& param)
{
    SOLVANE_ASSERT(!m_bSmall);
    const QVector<double>& view = param.vecDouble;
    if (view.size() < kViewValues)
        return malformed();

    // Must come before setRegion, which reads the angle back from this node into the viewport.
    setQuietly(m_rotate, kAngleKey, param.iValue);
    setRegion({static_cast<int>(view[0]), static_cast<int>(view[1])}, {view[2], view[3], view[4], view[5]});
    return renderView();
}

void CPipelineThread::setRegion(QSize size, const QRectF& region)
{
    // The stages show the old region, so the next render has to start at the region maker. The
    // small twin stops here: it never gets a view and always renders its whole input.
    m_bStagesHoldView = false;
    if (m_bSmall)
        return;

    const auto usable = [](int side) { return side < 1 ? kFallbackSide : side; };
    m_view =
        SViewport{{usable(size.width()), usable(size.height())}, region, propertyOf<int>(m_rotate, kAngleKey).get()};

    setQuietly(m_regionMaker, "roi", QVector4D(region.x(), region.y(), region.width(), region.height()));
    useRegion(true);
}

void CPipelineThread::useRegion(bool use)
{
    engine().object<CROIMaker>(m_layout.regionMaker).m_bUseROI = use;
}

void CPipelineThread::dropStages()
{
    // The flag goes with the pictures, or renderFrom would start in the middle of an emptied
    // chain. The image in m_shown is kept for later answers.
    m_bStagesHoldView = false;
    m_working.clearImages();
    for (const char* name : m_layout.stages)
        engine().entity(name).clearImages();
    m_output.clearImages();
}

SOutcome CPipelineThread::renderFrom(CBaseObject& entry)
{
    // The stages count as lost until this render has succeeded, also when it throws.
    const bool fromStart = !std::exchange(m_bStagesHoldView, false) || &entry == &m_regionMaker;
    if (fromStart && m_view) {
        prepareTarget(m_working, m_view->size);
        setApplyTransParam(*m_view);
    } else if (fromStart) {
        resetApplyTransParam(inputSize());
    }

    // Emptied before the run, so that a picture found afterwards can only come from this run.
    m_output.clearImages();
    const SOutcome outcome = engine().run(fromStart ? m_regionMaker : entry);
    if (outcome.ok() && m_output.picture()) {
        m_shown = m_output.getQImage(0);
        m_bStagesHoldView = true;
    }
    return outcome;
}

void CPipelineThread::renderWhole(const SOperateParam& param, SWorkerResult& result)
{
    guard(result, [&] {
        dropStages();
        // Fills the working entity directly, which is why the run below starts at the rotation and
        // passes over the region maker. The size is then taken from this entity, since a supplied
        // picture may differ from the input.
        m_working.storeImage(param.source ? param.source : m_input.picture());
        resetApplyTransParam(sizeOf(m_working));
        result.outcome = engine().run(m_rotate);
        if (!result.outcome.ok())
            return;
        if (result.answer == EAnswer::FullScreen)
            result.shown = m_output.getQImage(0);
        else
            result.picture = m_output.picture();
    });
    // Frees the full-size stages, and keeps the next value from being rendered on them.
    dropStages();
}

CPipelineThread::StepOutcome CPipelineThread::valueStep(CBaseObject& node, bool changed,
                                                        const std::function<void()>& store, CBaseObject& entry)
{
    // A disabled node still takes the value and answers with success, but nothing is rendered. The
    // value shows once the node is enabled and a render follows.
    if (!node.canWork()) {
        store();
        return SOutcome{};
    }
    // Sending 20 twice renders once; the second command gets no answer at all.
    if (!changed)
        return {};

    // The node is off while its values are written, so it cannot work on a half-written set.
    node.enableWork(false);
    store();
    node.enableWork(true);
    return renderFrom(entry);
}

CPipelineThread::Step CPipelineThread::valueStepOn(CBaseObject& node, const QString& key, CBaseObject& entry)
{
    // The property is looked up once and held by reference, so the node has to live as long as the
    // step.
    return [this, &node, &entry, &property = propertyOf<int>(node, key)](const SOperateParam& param) {
        const auto store = [&] { property.set(param.iValue); };
        return valueStep(node, property.get() != param.iValue, store, entry);
    };
}

CPipelineThread::Step CPipelineThread::effectStep()
{
    return [this, &effect = engine().object(kEffectNode)](const SOperateParam& param) {
        if (param.vecInt.size() < 2)
            return malformed();
        if (!effect.canWork())
            return SOutcome{};

        // Compared before the new index is stored. Going from effect 3 to 5 sets the blend back to
        // 0, while changing only the frame keeps it.
        if (propertyOf<int>(effect, kIndexKey).get() != param.vecInt[0])
            setQuietly(engine().object(kBlendNode), kBlendKey, 0);
        setQuietly(effect, kIndexKey, param.vecInt[0]);
        setQuietly(engine().object(kFrameNode), kIndexKey, param.vecInt[1]);
        return renderFrom(effect);
    };
}

CPipelineThread::Step CPipelineThread::indexStepOn(CBaseObject& node)
{
    return [this, &node](const SOperateParam& param) {
        // Unlike valueStep, this does not store the index while the node is off.
        if (!node.canWork())
            return SOutcome{};
        setQuietly(node, kIndexKey, param.iValue);
        return renderFrom(node);
    };
}

void CPipelineThread::placeNodes(std::initializer_list<const char*> names, const QRect& place)
{
    for (const char* name : names) {
        auto& node = engine().object<CViewportNode>(name);
        if (place.isNull())
            node.resetROIScale();
        else
            node.setROIScale(place.x(), place.y(), place.width(), place.height());
    }
}

} // namespace ZOR
