#pragma once

// FIRST CUT

#include <QImage>
#include <QWidget>

class CRenderViewWidget;
class IShellHost;

/// The panel of the HDR page: tone mapping and adjustments of a merged picture.
class CHdrTab : public QWidget
{
    Q_OBJECT

public:
    CHdrTab(QWidget* parent, IShellHost* host, CRenderViewWidget* view);

    void initHdrTabWidget();
    void setToneMappingEnabled(bool enabled);
    void setImageParamChanged(bool changed);
    bool undo();
    bool redo();

public slots:
    void onSetRGB(QRgb rgb);
    void onUpdateBackgroundImg(int cmdId, const QImage& image);
    void setMousePickerEnabled();
    void onSetTempAndTint(int temp, int tint);
};
