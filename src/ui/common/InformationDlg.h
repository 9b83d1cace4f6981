#pragma once

#include "ui/common/FramelessDialog.h"

class QLabel;

/// Everything that the message box can say. Those marked with a question mark offer Yes and No, the others OK.
enum ENote : int {
    kNoteSaved = 0,
    kNoteSaveFailed = 1,
    kNoteProcessing = 2,
    kNoteLeaveHdr = 3, ///< ?
    kNoteSizesDiffer = 4,
    kNoteSamePicture = 5,
    kNoteCannotLoad = 6,
    kNoteEmptyMergeSet = 7, ///< ?
    kNoteNoImage = 8,
    kNoteUpdate = 9, ///< ?
    kNoteApply = 10, ///< ?
    kNotePrecisionChanged = 11,
    kNoteHdrFileInMergeSet = 12,
    kNoteTokenExpired = 13,
    kNoteLoadHdr = 14, ///< ?
    kNoteWrongSize = 15,
    kNoteNotAligned = 16,
};

/// The message box. What it shows is a picture, chosen by `setNoteImage`; `exec()` gives 1 for OK and Yes.
class CInformationDlg : public CFramelessDialog
{
    Q_OBJECT

public:
    /// `text` is the message in words, for screen readers.
    CInformationDlg(QWidget* parent, const QString& text, int noteType = -1);

    /// Shows a note modally. True for OK or Yes.
    static bool ask(QWidget* parent, ENote note);

    /// A number that is no `ENote` leaves the picture as it is and hides all buttons.
    void setNoteImage(int note);
    /// The note that is shown, or -1.
    [[nodiscard]] int note() const { return m_iNote; }

signals:
    void continueSelectPhotos_BtnClicked();
    void cancelSelectPhotos_BtnClicked();

private:
    QLabel* m_pNoteImageLabel;
    QLabel* m_pWordsLabel;
    QPushButton* m_pYesButton;
    QPushButton* m_pNoButton;
    QPushButton* m_pOkButton;
    int m_iNote = -1;
};
