#pragma once

#include "ui/adjust/AdjustPanel.h"

#include <QPolygon>

/// The fine-adjustment page: the histogram and the six slider sections, which fold independently.
/// It is disabled until it is opened for a picture. No button leads to it. GUI thread only.
class CAlgorithmWidget : public CAdjustPanel
{
    Q_OBJECT

public:
    CAlgorithmWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view);

    /// Starts afresh for a new picture: enabled, at its defaults, with the basic section open.
    void openLDRWorkflow();
    void setAlgorithmWidgetEnable(bool enable);
    /// The panel's share of resetting everything; the caller sees to the pipeline.
    void resetAllDeal();
    /// Keeps the next small preview as the unedited picture.
    void recordFirstSmallImage() { m_bRecordFirstSmallImage = true; }
    /// Shows the small preview in the histogram again.
    void originalComparison(bool = true);

    /// Takes a place in the history for a change of precision, which undo and redo step over.
    void insertPrecisionModeSwitch();

    /// Every slider's value and whether it is enabled, from top to bottom, and the curve with its scale.
    void getPostProcessAlgorithmParams(QList<int>& values, QPolygon& curvePoints, QList<bool>& enabled) const;
    /// The values of the sliders whose "group" is `group`.
    void getMainAlgorithmParams(int group, QList<int>& values) const;

public slots:
    void onUpdateBackgroundImg(int cmdId, const QImage& image) override;

protected:
    void markChanged() override;

private:
    void resetOtherParams();

    QImage m_firstSmallImage;
    bool m_bRecordFirstSmallImage = false;
    bool m_bChangedSinceReset = false;
};
