#pragma once

#include "ui/common/FramelessDialog.h"

enum EApplyAnswer : int {
    kAnswerApply = 1,
    kAnswerDiscard = 2,
    kAnswerStay = 3,
};

/// What the questions on leaving a tool page share: run `exec()`, then read `m_iResult`.
class CApplyQuestion : public CFramelessDialog
{
    Q_OBJECT

public:
    /// An `EApplyAnswer`. Any way of closing but Yes and No stays on the page.
    int m_iResult = kAnswerStay;

public slots:
    void onOK();
    void onNO();
    void onCancel();

protected:
    using CFramelessDialog::CFramelessDialog;

    /// Lays out Yes at `first`, then No and Cancel each one `step` further.
    void addButtons(const QPoint& first, const QPoint& step, const QString& cancelName);
};
