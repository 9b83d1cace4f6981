#include "updater/UpdateInformationDlg.h"

#include "ui/common/AnswerButtons.h"
#include "ui/common/NoteLabel.h"

#include <QPushButton>

#include <array>

namespace {

struct SOutcome
{
    const char* sign;
    const char* words;
};

constexpr std::array kOutcomes{
    SOutcome{"done", QT_TRANSLATE_NOOP("CUpdateInformationDlg", "The update succeeded.")},
    SOutcome{"danger", QT_TRANSLATE_NOOP("CUpdateInformationDlg", "The update failed.")},
    SOutcome{"done", QT_TRANSLATE_NOOP("CUpdateInformationDlg", "This is already the latest version.")},
    SOutcome{"warning", QT_TRANSLATE_NOOP("CUpdateInformationDlg", "The update was cancelled.")},
};

} // namespace

CUpdateInformationDlg::CUpdateInformationDlg(QWidget* parent)
    : CFramelessDialog(parent, "InfomationDialog", ":/res/update/image/infoWindowBg.png"),
      m_pNoteLabel(new CNoteLabel(this, "noteImageLabel", {237, 47}))
{
    m_pNoteLabel->move(15, 18);

    QPushButton* ok = answerButton(this, "ok_btn", EAnswer::Ok);
    ok->move((width() - ok->width()) / 2, 78);
    ok->setDefault(true);
    connect(ok, &QPushButton::clicked, this, &QDialog::accept);
}

void CUpdateInformationDlg::setNoteImage(int note)
{
    if (note < 0 || note >= int(kOutcomes.size()))
        return;
    m_pNoteLabel->say(kOutcomes[note].sign, tr(kOutcomes[note].words));
}

void CUpdateInformationDlg::sayBusy()
{
    m_pNoteLabel->say("warning", tr("Another update is running."));
}
