#pragma once

#include "client/flows/FlowContext.h"
#include "client/jobs/IEThread.h"

namespace ZOR {

/// What changes the source of the quick-adjust threads: the automatic enhancement and the resize tool. Whatever the
/// order of the requests, the picture is cropped and resized first and enhanced afterwards.
class CQuickAdjustFlow
{
public:
    /// The id of a command whose answer is not for the window, because a better one follows.
    static constexpr int kUnansweredCmd = std::numeric_limits<int>::min();

    explicit CQuickAdjustFlow(const SFlowContext& context) : m_context(context) {}

    /// Of the levels that arrive during a job, only the latest is used afterwards. A job that fails leaves the
    /// picture unenhanced, and a null preview says so before the view is answered.
    void _doIE(int level, int iCmdId);
    /// Tells of a crop command that has gone to the threads; a null rectangle removes the crop.
    void noteCrop(const QRect& crop) { m_newCrop = crop; }

    bool resize(QSize size, const QVector<double>& roi, int iCmdId);
    /// Restores the working picture as the page received it.
    void undoResize();

    bool isBusy() const { return m_pJob != nullptr; }

    /// Discards the running job, and takes the working picture as it is now for the page's own.
    void reset();

private:
    void discardJob();
    void onEnhanced(const SWorkerResult& result);
    pixel::SharedImage resizedBase(QSize size);

    const SFlowContext& m_context;

    int m_iLevel = 0;
    WorkerPtr<CIEThread> m_pJob;
    std::optional<int> m_waitingCmdId;

    /// The working picture before the first resize.
    pixel::SharedImage m_pReceived;
    /// What resizes start from, so that they do not compound: a part of an earlier working picture.
    pixel::SharedImage m_pBase;
    QRect m_basePart;
    /// Set when the crop has changed since the base was taken.
    std::optional<QRect> m_newCrop;
};

} // namespace ZOR
