#pragma once

#include <QDialog>

/// The about box of the application menu.
class CAboutApplicationDlg : public QDialog
{
    Q_OBJECT

public:
    explicit CAboutApplicationDlg(QWidget* parent);
};
