/*
 * Builds a question whose answers stand in a column, each with a caption beside it that says what
 * it does.
 */
#include "ui/common/ApplyForHDRDlg.h"

#include "ui/common/NoteLabel.h"

CApplyForHDRDlg::CApplyForHDRDlg(QWidget* parent)
    : CApplyQuestion(parent, "ApplyForHDR", "Other/HDRToApllyBack.png"), m_pQuestion(new CNoteLabel(this, "question"))
{
    m_pQuestion->move(22, 20);
    m_pQuestion->say(kNoteApplyHdr);
    addButtons({38, 104}, {0, 40}, "btn_Cancel");

    // Repeats the first top and the step given to addButtons(), so captions land at 104, 144 and
    // 184 and must stay in the order Yes, No, Cancel.
    int top = 104;
    for (const QString& meaning :
         {tr("Apply it and go on editing"), tr("Discard it and leave"), tr("Stay on this page")}) {
        auto* label = new QLabel(meaning, this);
        label->setProperty("role", "caption");
        label->setGeometry(137, top, 215, 29);
        top += 40;
    }
}

void CApplyForHDRDlg::setRawBackImage()
{
    m_pQuestion->say(kNoteApplyDeveloped);
}
