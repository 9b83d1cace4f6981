#pragma once

// FIRST CUT

#include <QImage>
#include <QWidget>

class CRenderViewWidget;
class IShellHost;

/// The panel of the develop page, for RAW, Radiance and OpenEXR files.
class CRawTab : public QWidget
{
    Q_OBJECT

public:
    CRawTab(QWidget* parent, IShellHost* host, CRenderViewWidget* view);

    void initRawTabWidget();
    void formatFilter(bool isHdrFile);
    void setImageParamChanged(bool changed);
    bool undo();
    bool redo();

public slots:
    void onSetRGB(QRgb rgb);
    void onUpdateBackgroundImg(int cmdId, const QImage& image);
    void setMousePickerEnabled();
    void onSetTempAndTint(int temp, int tint);
};
