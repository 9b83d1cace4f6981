/*
 * Shows one note at a time, with either OK alone or Yes and No. `ask` runs the whole path: it
 * builds the box, lets `setNoteImage` look the note up and pick its buttons, and turns the result
 * of `exec()` into a bool.
 */
#include "ui/common/InformationDlg.h"

#include "ui/common/AnswerButtons.h"
#include "ui/common/NoteLabel.h"

#include <QBoxLayout>
#include <QPushButton>

// The label gets its size once, from the room of `Ok`. `YesNo` has the same room, so a change
// between such notes needs no new size.
CInformationDlg::CInformationDlg(QWidget* parent)
    : CFramelessDialog(parent, "InfomationDialog", "Other/infoWindowBg.png"),
      m_pNoteLabel(new CNoteLabel(this, "noteImageLabel", noteRoom(EAnswers::Ok))),
      m_pYesButton(answerButton(this, "yes_btn", EAnswer::Yes)), m_pNoButton(answerButton(this, "no_btn", EAnswer::No)),
      m_pOkButton(answerButton(this, "ok_btn", EAnswer::Ok))
{
    m_pYesButton->setDefault(true);

    auto* buttons = new QHBoxLayout;
    buttons->setSpacing(20);
    // A hidden button takes no room in the layout, so the two stretches centre whichever buttons
    // are left.
    buttons->addStretch();
    for (QPushButton* button : {m_pYesButton, m_pNoButton, m_pOkButton})
        buttons->addWidget(button);
    buttons->addStretch();

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 15, 0, 10);
    layout->setSpacing(0);
    layout->addWidget(m_pNoteLabel, 0, Qt::AlignHCenter);
    layout->addLayout(buttons);

    connect(m_pYesButton, &QPushButton::clicked, this, &QDialog::accept);
    connect(m_pOkButton, &QPushButton::clicked, this, &QDialog::accept);
    connect(m_pNoButton, &QPushButton::clicked, this, &QDialog::reject);
}

bool CInformationDlg::ask(QWidget* parent, ENote note)
{
    CInformationDlg box(parent);
    box.setNoteImage(note);
    return box.exec() == QDialog::Accepted;
}

void CInformationDlg::setNoteImage(int note)
{
    const SNote* shown = findNote(note);
    const bool isQuestion = shown && shown->answers != EAnswers::Ok;
    m_pYesButton->setVisible(isQuestion);
    m_pNoButton->setVisible(isQuestion);
    m_pOkButton->setVisible(shown && !isQuestion);
    // `m_iNote` keeps the last valid number here, although the buttons are already hidden.
    if (!shown)
        return;
    m_iNote = note;
    m_pNoteLabel->say(shown->sign, shown->words());
    (isQuestion ? m_pYesButton : m_pOkButton)->setDefault(true);
}
