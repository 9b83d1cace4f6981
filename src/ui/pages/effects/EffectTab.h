#pragma once

// FIRST CUT

#include <QWidget>

class IShellHost;

/// The panel of the effects page.
class CEffectTab : public QWidget
{
    Q_OBJECT

public:
    CEffectTab(QWidget* parent, IShellHost* host);

    void initEffctParams();
    void showCurrentEffect();
    bool getShowBlendWidget() const;
    void getEffectParam(int& effect, int& vignette, int& frame) const;
    bool undo();
    bool redo();
};
