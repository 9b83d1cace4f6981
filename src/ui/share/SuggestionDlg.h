#pragma once

// FIRST CUT

#include <QDialog>

/// The feedback dialog.
class CSuggestionDlg : public QDialog
{
    Q_OBJECT

public:
    explicit CSuggestionDlg(QWidget* parent);

    void initInterface();
};
