#pragma once

#include "ui/common/ApplyQuestion.h"

/// Asks whether to apply a page's changes before leaving it.
class CApplyDlg : public CApplyQuestion
{
    Q_OBJECT

public:
    explicit CApplyDlg(QWidget* parent);
};
