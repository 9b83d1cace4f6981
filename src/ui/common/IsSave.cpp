/*
 * Places a label and a row of three buttons at fixed points, without a layout. The label starts
 * with no size and no words, so the owner calls `noteTip->say(note)` to make the question visible.
 */
#include "ui/common/IsSave.h"

#include "ui/common/AnswerButtons.h"

#include <QCoreApplication>

CIsSave::CIsSave(QWidget* parent)
    : CFramelessDialog(parent, "IsSave", "Other/saveWindowBg.png"), noteTip(new CNoteLabel(this, "noteTip")),
      btn_Yes(answerButton(this, "btn_Yes", EAnswer::Yes)), btn_No(answerButton(this, "btn_No", EAnswer::No)),
      btn_Close(answerButton(this, "btn_Close", EAnswer::Cancel))
{
    setWindowTitle(QCoreApplication::translate("IsSave", "Information"));
    noteTip->move(15, 24);
    btn_Yes->move(40, 87);
    btn_No->move(141, 87);
    btn_Close->move(242, 87);
    btn_Yes->setDefault(true);
    connect(btn_Close, &QPushButton::clicked, this, &CIsSave::closeDlg);
}

void CIsSave::closeDlg()
{
    reject();
}
