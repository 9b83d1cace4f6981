#pragma once

#include "ui/adjust/SliderGroup.h"

class QButtonGroup;

/// The controls that choose and tune the tone-mapping operator.
struct SToneMappingControls
{
    /// A button's id is its ZOR::EToneMethod.
    QButtonGroup* buttons = nullptr;
    /// The sliders of each operator that has any, by its ZOR::EToneMethod.
    std::map<int, QWidget*> subPanels = {};
    /// The rows whose values the user can reach. A row's algorithm is its place in ZOR::ToneValues.
    std::vector<CSliderRow*> rows = {};
    QPushButton* reset = nullptr;
};

/// Sends and records the choice of the operator and its values. Tone mapping is slow, so nothing is sent during a
/// drag, and the window waits for every answer. GUI thread only.
class CToneMappingGroup : public CSliderGroup
{
    Q_OBJECT

public:
    /// What enables the reset button.
    enum class EResetEnabling {
        WhenSent,
        WhenMoved,
    };

    static constexpr int kGroupNumber = 0;

    CToneMappingGroup(const SAdjustContext& context, const SToneMappingControls& controls, EResetEnabling enabling,
                      QObject* parent);

    /// Checks an operator's button and shows its sliders. Nothing is sent or recorded.
    void showMethod(ZOR::EToneMethod method);
    bool isAtDefaultsOf(ZOR::EToneMethod method) const { return m_method == method && rowsAtDefaults(); }
    void sendAll() override;

protected:
    void onMoved(CSliderRow& row) override;
    void onReleased(CSliderRow& row) override;
    void onTyped(CSliderRow& row) override;
    void sendValue(CSliderRow& row) override;

private:
    void onTonemapping(ZOR::EToneMethod method);
    void sendMethod(ZOR::EToneMethod method);
    void onWaitValueChanged(CSliderRow& row);
    void awaitPicture();

    SToneMappingControls m_controls;
    EResetEnabling m_enabling;
    ZOR::EToneMethod m_method = ZOR::kToneNone;
};
