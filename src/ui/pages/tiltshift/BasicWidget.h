#pragma once

#include <QWidget>

class CRenderViewWidget;
class CTiltShiftOverlay;
class IShellHost;
class QButtonGroup;
class QLayout;
class QPushButton;

/// The panel of the tilt-shift page: four presets, of which at most one is on, and eight strengths. The shape over the
/// picture, and everything that is sent, is the work of the overlay that it gives to the view. GUI thread only.
class CBasicWidget : public QWidget
{
    Q_OBJECT

public:
    CBasicWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view);

    /// For a picture without blur. Sends nothing.
    void initBasicWidget();
    /// Puts the shape away, as a zoom or a turn needs. The blur stays, and Reset still removes it.
    void setTiltShiftButtonUnchecked();
    int getStrengthValue() const { return m_iShiftStrength; }
    /// Shows a preset and a strength that are in force already, and sends nothing. `mode` counts the presets from 1,
    /// in reading order; 0 is none.
    void setButtonUndo(int mode, int strength);
    /// Turns every preset off, and sends nothing.
    void initTiltShiftButton();
    /// Of the strength buttons and their title.
    void setBtnEnalbed(bool enabled);

public slots:
    /// Takes any strength, also one between those of the buttons, and sends it with the shape that is shown.
    void onTiltShiftStrengthSliderValueChanged(int strength);

private:
    static constexpr int kNoPreset = -1;

    QLayout* createPresets();
    QLayout* createStrengths();
    void createTiltleButtonConncet();

    void onShowTiltShift(int preset, bool on);
    void onChangeShiftStrenth(int step);
    void onModeReset();
    void checkPreset(int preset);
    /// A strength that is no button's leaves the buttons as they are.
    void showStrength(int strength);

    CRenderViewWidget* m_pRenderViewWidget;
    /// Owned by the view.
    CTiltShiftOverlay* m_pOverlay;
    QPushButton* m_pModeReset;
    QPushButton* m_pApertureTitle;
    QButtonGroup* m_pPresetGroup;
    QButtonGroup* m_pStrengthGroup;
    /// The preset whose blur is in force, shown or not.
    int m_iPresetInForce = kNoPreset;
    int m_iShiftStrength = 0;
};
