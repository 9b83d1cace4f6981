/*
 * Fills the shared question with a title, a note and its answers in one row, at x 40, 141 and 242.
 */
#include "ui/common/ApplyDlg.h"

#include "ui/common/NoteLabel.h"

#include <QCoreApplication>

CApplyDlg::CApplyDlg(QWidget* parent) : CApplyQuestion(parent, "IsSave", "Other/saveWindowBg.png")
{
    setWindowTitle(QCoreApplication::translate("IsSave", "Information"));
    auto* question = new CNoteLabel(this, "noteTip");
    question->say(kNoteApply);
    question->move(15, 24);
    addButtons({40, 87}, {101, 0}, "btn_Close");
}
