#pragma once

// FIRST CUT

#include <QWidget>

class CSpliceView;

/// The panel of the collage page: templates and backgrounds.
class CSpliceAdjustWidget : public QWidget
{
    Q_OBJECT

public:
    CSpliceAdjustWidget(QWidget* parent, CSpliceView* view);

    void initSpliceParam();
    void showTemplate();
};
