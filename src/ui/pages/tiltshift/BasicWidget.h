#pragma once

// FIRST CUT

#include <QWidget>

class CRenderViewWidget;
class IShellHost;

/// The panel of the tilt-shift page.
class CBasicWidget : public QWidget
{
    Q_OBJECT

public:
    CBasicWidget(QWidget* parent, IShellHost* host, CRenderViewWidget* view);

    void initBasicWidget();
    void setTiltShiftButtonUnchecked();
    int getStrengthValue() const;
};
