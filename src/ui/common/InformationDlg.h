#pragma once

#include "ui/common/FramelessDialog.h"
#include "ui/common/Notes.h"

class CNoteLabel;

/// The message box. What it shows is chosen by `setNoteImage`; `exec()` gives 1 for OK and Yes.
class CInformationDlg : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CInformationDlg(QWidget* parent);

    /// Shows a note modally. True for OK or Yes.
    static bool ask(QWidget* parent, ENote note);

    /// A number that is no `ENote` leaves the words as they are and hides all buttons.
    void setNoteImage(int note);
    /// The note that is shown, or -1.
    [[nodiscard]] int note() const { return m_iNote; }

signals:
    void continueSelectPhotos_BtnClicked();
    void cancelSelectPhotos_BtnClicked();

private:
    CNoteLabel* m_pNoteLabel;
    QPushButton* m_pYesButton;
    QPushButton* m_pNoButton;
    QPushButton* m_pOkButton;
    int m_iNote = -1;
};
