#pragma once

// FIRST CUT

#include <QWidget>

/// The brush panel of the colour-splash page.
class CColorSplesh : public QWidget
{
    Q_OBJECT

public:
    explicit CColorSplesh(QWidget* parent);

    /// A drag on the canvas paints rather than pans.
    bool isBrushChosen() const;
};
