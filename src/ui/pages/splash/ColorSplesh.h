#pragma once

#include "ui/pages/splash/SplashBrush.h"
#include "ui/pages/splash/SplashTypes.h"

#include <QPixmap>
#include <QWidget>

class QBoxLayout;
class QButtonGroup;
class QSlider;

/// The panel of the colour-splash page: the view, the tool and the brush. It holds no picture; the canvas listens.
class CColorSplesh : public QWidget
{
    Q_OBJECT

public:
    explicit CColorSplesh(QWidget* parent);

    /// Back to the colour brush with its first settings, and to the auxiliary layer.
    void init();
    void enabled();
    void disabled();

    [[nodiscard]] SSplashBrush brush() const;
    [[nodiscard]] EPaintObject paintObject() const;
    /// A drag on the canvas paints rather than pans.
    [[nodiscard]] bool isBrushChosen() const { return paintObject() != kPaintPan; }
    [[nodiscard]] bool isSliderHeld() const;

signals:
    /// A slider was pressed, or with `bValueChange` moved.
    void sigUpdateBrushWidget(const QPixmap& brush, bool bValueChange);
    void sigSelectPaintObject(int paintObject);
    /// A slider was let go.
    void sigStopBrushWidget();
    void signalEllipseParaChange(int diameter, int softness, int opacity);
    void signalBeforOrNext(ColorVer ver);
    void signalClearBtnClicked();

private:
    struct SSliderRow;

    void addViewButtons(QBoxLayout& column);
    void addToolButtons(QBoxLayout& column);
    QSlider* addSlider(QBoxLayout& column, const SSliderRow& row);

    void spleshBtnGrpUpdate(int id);
    /// A slider was pressed, moved, let go.
    void spleshBrushWgtUpdate();
    void spleshBrushWgtUpdateforValue();
    void spleshBrushWgtStop();
    void announcePreview(bool valueChanged);
    void announceBrush();

    QButtonGroup* m_pViews;
    QButtonGroup* m_pTools;
    QSlider* m_pDiameterSlider = nullptr;
    QSlider* m_pSoftnessSlider = nullptr;
    QSlider* m_pOpacitySlider = nullptr;
};
