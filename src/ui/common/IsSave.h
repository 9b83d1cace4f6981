#pragma once

#include "ui/common/FramelessDialog.h"
#include "ui/common/NoteLabel.h"

#include <QPushButton>

/// The question whether to save. Cancel and Escape reject it; the owner connects Yes and No to slots of its own,
/// which end the dialog.
class CIsSave : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CIsSave(QWidget* parent);

    CNoteLabel* const noteTip;
    QPushButton* const btn_Yes;
    QPushButton* const btn_No;
    QPushButton* const btn_Close;

public slots:
    void closeDlg();
};
