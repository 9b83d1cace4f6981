#pragma once

#include "ui/adjust/SliderGroup.h"

class CCurveWidget;

/// The tone sliders together with the tone curve, which has a reset button of its own as well.
class CToneGroup : public CSliderGroup
{
public:
    CToneGroup(const SAdjustContext& context, int number, const std::vector<CSliderRow*>& rows,
               QPushButton* resetButton, CCurveWidget* curve, QPushButton* curveResetButton, QObject* parent);

    /// The control points in whole editor pixels, followed by the editor's size as their scale.
    QPolygon curveMessage() const;

protected:
    void showRecorded() override;
    void showResetState() override;
    std::vector<int> algorithms() const override;
    void storeValues() override;

private:
    void onCurveStateChange(bool record);
    /// False, and no step, when the curve is the one last recorded.
    bool insertCurveStatusChange();
    void resetCurve();
    void restoreCurve();
    void showRecordedCurve();
    void sendCurve(bool droppable);

    CCurveWidget* m_pCurveWidget;
    QPushButton* m_pCurveResetButton;
};
