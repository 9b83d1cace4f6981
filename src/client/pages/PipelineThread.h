#pragma once

#include "client/WorkerThread.h"
#include "client/pages/OperationQueue.h"
#include "client/pages/Viewport.h"

#include <map>
#include <vector>

namespace ZOR {

/// The ids that every family reserves, under numbers of its own.
struct SFamilyIds
{
    int preview;
    /// -1 for a family without nodes to switch.
    int enable;
    int apply;
    int fullScreen;
    int save;
};

/// How a page's project is laid out: input, region maker, working entity, "Rotate", the page's nodes, output.
struct SPipelineLayout
{
    const char* config;
    SFamilyIds ids;
    const char* input = kSourceName;
    const char* regionMaker = "ROIMaker";
    const char* working = "WorkImageEntity";
    /// The entities between the working one and the output.
    std::vector<const char*> stages = {};
};

/// Runs the commands of one tool page, one at a time, on its own engine. A page has two: the full-size thread
/// renders the view, applies and saves; the small one renders the whole small twin, for the histogram.
/// A derived class defines its algorithms in its constructor.
class CPipelineThread : public CWorkerThread
{
public:
    /// Binds the scene to the client's picture. Call it before start().
    virtual void init(CImageEntity& source);
    /// The full-size picture, in whose pixels a sharpening radius is given, and the size at which it was opened. On the
    /// HDR pages that size counts instead, because the picture can be a reduced copy. Call it before start().
    virtual void setSmoothScale(const CImageEntity& /*full*/, QSize /*opened*/) {}

    // The pushes never wait. They return false when the command went to the latest-only slot.
    bool pushPipelineCmd(const SOperation& operation);
    bool pushEnableCmd(E_TOOL_PAGE page, int algorithm, bool enable);
    /// `view` is {view width, view height, x, y, width, height, ...}.
    bool pushGetPreviewCmd(E_TOOL_PAGE page, const QVector<double>& view, int angle, int iCmdId, bool bDropIfBusy);

    const SFamilyIds& ids() const { return m_layout.ids; }
    bool isWorking() const { return m_queue.isWorking(); }
    void requestStop() override { m_queue.stop(); }
    /// From now on, each push carries out its command before it returns. So no adjustment is lost.
    void serveWithoutThread() override;

protected:
    /// Nothing stands for a command that has no answer.
    using StepOutcome = std::optional<SOutcome>;
    using Step = std::function<StepOutcome(const SOperateParam&)>;

    CPipelineThread(SPipelineLayout layout, bool bSmall);

    /// `node` is what an enable command for the id switches. Either it or the step may be missing.
    void define(int algorithm, CBaseObject* node, Step step);

    /// Tells the page's nodes which part of the input the next render shows.
    virtual void setApplyTransParam(const SViewport& /*view*/) {}
    /// Tells them that it shows a whole picture of this size.
    virtual void resetApplyTransParam(QSize /*whole*/) {}

    /// Renders the view again from `entry` on, or from the start when the stages do not hold it.
    SOutcome renderFrom(CBaseObject& entry);
    SOutcome renderView() { return renderFrom(m_regionMaker); }
    /// Shows another region from the next render on, turned as before. The small thread always shows everything.
    void setRegion(QSize size, const QRectF& region);
    /// For when the input has changed.
    void dropStages();

    /// Stores an adjustment and renders from `entry`. An unchanged value has no answer, and a disabled node only
    /// stores.
    StepOutcome valueStep(CBaseObject& node, bool changed, const std::function<void()>& store, CBaseObject& entry);
    Step valueStepOn(CBaseObject& node, const QString& key, CBaseObject& entry);

    // For the two pages that offer effects. A disabled node stores nothing, and an unchanged value renders again.
    static constexpr const char* kEffectNode = "AlgorithmGlobal_Effect";
    static constexpr const char* kBlendNode = "AlgorithmImage_Blend";
    static constexpr const char* kFrameNode = "AlgorithmGlobal_Frame";
    static constexpr const char* kBlendKey = "blend_value";
    /// Takes {effect id, frame id}. A new effect starts at full strength.
    Step effectStep();
    Step indexStepOn(CBaseObject& node);
    /// Tells viewport nodes where the next render lies in the whole picture; null when it is the whole.
    void placeNodes(std::initializer_list<const char*> names, const QRect& place);

    static SOutcome malformed() { return SOutcome::failure(QStringLiteral("The command has too few values")); }

    bool isSmall() const { return m_bSmall; }
    QSize inputSize() const { return sizeOf(m_input); }
    CBaseObject& rotation() const { return m_rotate; }

private:
    struct SAlgorithm
    {
        CBaseObject* node;
        Step step;
    };

    void serve() final;
    /// Carries out the next command. False when the thread is to end.
    bool serveNext();
    /// False when the command has no answer.
    bool execute(const SOperation& operation, SWorkerResult& result);
    StepOutcome _setPipeline(const SOperation& operation);
    StepOutcome enableStep(const SOperateParam& param);
    StepOutcome previewStep(const SOperateParam& param);
    void renderWhole(const SOperateParam& param, SWorkerResult& result);
    void useRegion(bool use);

    const SPipelineLayout m_layout;
    const bool m_bSmall;
    CImageEntity& m_input;
    CImageEntity& m_working;
    CImageEntity& m_output;
    CBaseObject& m_regionMaker;
    CBaseObject& m_rotate;

    COperationQueue m_queue;
    bool m_bWithoutThread = false;
    std::map<int, SAlgorithm> m_algorithms;

    /// Until the first preview, the view is the whole picture.
    std::optional<SViewport> m_view;
    bool m_bStagesHoldView = false;
    /// The last good render of the view. It also answers a command that fails or renders nothing.
    QImage m_shown;
};

} // namespace ZOR
