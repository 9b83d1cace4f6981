#pragma once

#include "ui/common/ApplyQuestion.h"

class CNoteLabel;

/// Asks whether to apply the result of the HDR page, or of the develop page, before leaving it.
class CApplyForHDRDlg : public CApplyQuestion
{
    Q_OBJECT

public:
    explicit CApplyForHDRDlg(QWidget* parent);

    /// Words the question for the develop page.
    void setRawBackImage();

private:
    CNoteLabel* m_pQuestion;
};
