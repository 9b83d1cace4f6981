#pragma once

#include "ui/common/FramelessDialog.h"

/// The about box of the settings pop-up.
class CAboutDlg : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CAboutDlg(QWidget* parent);
};
