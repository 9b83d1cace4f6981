#pragma once

#include "ui/common/FramelessDialog.h"

class CNoteLabel;

/// The message box that tells how the update ended.
class CUpdateInformationDlg : public CFramelessDialog
{
    Q_OBJECT

public:
    enum ENote : int { kSucceeded = 0, kFailed = 1, kUpToDate = 2, kCancelled = 3 };

    explicit CUpdateInformationDlg(QWidget* parent = nullptr);

    /// A number that is no `ENote` changes nothing.
    void setNoteImage(int note);
    /// That somebody else is updating.
    void sayBusy();

private:
    CNoteLabel* m_pNoteLabel;
};
