#include "ui/common/InformationDlg.h"

#include "ui/common/AnswerButtons.h"
#include "ui/common/Resources.h"
#include "ui/common/Theme.h"

#include <QBoxLayout>
#include <QLabel>
#include <QPushButton>

#include <array>

namespace {

struct SNote
{
    const char* picture;
    bool isQuestion;
    const char* words;
    /// The picture is only a sign, and the words are written beside it in the user's language.
    bool isWritten = false;
};

// In the order of ENote.
constexpr std::array kNotes{
    SNote{"savesucess", false, QT_TRANSLATE_NOOP("CInformationDlg", "Image is saved successfully!")},
    SNote{"savefailed", false, QT_TRANSLATE_NOOP("CInformationDlg", "Failed to save the image!")},
    SNote{"processing", false, QT_TRANSLATE_NOOP("CInformationDlg", "Image is being processed, please wait ...")},
    SNote{"leaveHDR", true,
          QT_TRANSLATE_NOOP("CInformationDlg", "Do you want to leave HDR module and delete selected photos?")},
    SNote{"sizenosame", false,
          QT_TRANSLATE_NOOP("CInformationDlg", "Please make sure the image sizes and image formats are the same!")},
    SNote{"sameexists", false, QT_TRANSLATE_NOOP("CInformationDlg", "Same picture exists!")},
    SNote{"unload", false, QT_TRANSLATE_NOOP("CInformationDlg", "Image cannot be loaded!")},
    SNote{"emptyHDRIcon", true, QT_TRANSLATE_NOOP("CInformationDlg", "Do you want to empty selected photos?")},
    SNote{"noneimage", false, QT_TRANSLATE_NOOP("CInformationDlg", "Please select an image to edit!")},
    SNote{"updateimage", true, QT_TRANSLATE_NOOP("CInformationDlg", "A new version is available. Update now?")},
    SNote{"apply", true, QT_TRANSLATE_NOOP("CInformationDlg", "Apply your changes before leaving this page?")},
    SNote{"setting", false, QT_TRANSLATE_NOOP("CInformationDlg", "Precision changed!")},
    SNote{"HDR", false,
          QT_TRANSLATE_NOOP("CInformationDlg", "Clear the selected photos first, then load the HDR image.")},
    SNote{"anthexpired", false, QT_TRANSLATE_NOOP("CInformationDlg", "The token is expired!")},
    SNote{"loadHDR", true, QT_TRANSLATE_NOOP("CInformationDlg", "Do you want to load this HDR image?")},
    SNote{"resizewrong", false, QT_TRANSLATE_NOOP("CInformationDlg", "Please input the right size!")},
    SNote{"unaligned", false,
          QT_TRANSLATE_NOOP("CInformationDlg", "Not all photos could be aligned. Please check the result."), true},
};

} // namespace

CInformationDlg::CInformationDlg(QWidget* parent, const QString& text, int)
    : CFramelessDialog(parent, "InfomationDialog", "Other/infoWindowBg.png"), m_pNoteImageLabel(new QLabel(this)),
      m_pWordsLabel(new QLabel(m_pNoteImageLabel)), m_pYesButton(answerButton(this, "yes_btn", EAnswer::Yes)),
      m_pNoButton(answerButton(this, "no_btn", EAnswer::No)), m_pOkButton(answerButton(this, "ok_btn", EAnswer::Ok))
{
    m_pNoteImageLabel->setObjectName("noteImageLabel");
    m_pNoteImageLabel->setAccessibleName(text);
    m_pNoteImageLabel->setFixedSize(237, 47);
    m_pWordsLabel->setObjectName("noteWordsLabel");
    m_pWordsLabel->setGeometry(m_pNoteImageLabel->rect().adjusted(40, 0, 0, 0));
    m_pWordsLabel->setFont(theme::font(13));
    m_pWordsLabel->setWordWrap(true);
    m_pYesButton->setDefault(true);

    auto* buttons = new QHBoxLayout;
    buttons->setSpacing(20);
    buttons->addStretch();
    for (QPushButton* button : {m_pYesButton, m_pNoButton, m_pOkButton})
        buttons->addWidget(button);
    buttons->addStretch();

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 15, 0, 10);
    layout->setSpacing(0);
    layout->addWidget(m_pNoteImageLabel, 0, Qt::AlignHCenter);
    layout->addLayout(buttons);

    connect(m_pYesButton, &QPushButton::clicked, this, &QDialog::accept);
    connect(m_pOkButton, &QPushButton::clicked, this, &QDialog::accept);
    connect(m_pNoButton, &QPushButton::clicked, this, &QDialog::reject);
}

bool CInformationDlg::ask(QWidget* parent, ENote note)
{
    CInformationDlg box(parent, tr(kNotes.at(note).words));
    box.setNoteImage(note);
    return box.exec() == QDialog::Accepted;
}

void CInformationDlg::setNoteImage(int note)
{
    const bool known = note >= 0 && note < std::ssize(kNotes);
    const bool isQuestion = known && kNotes[note].isQuestion;
    m_pYesButton->setVisible(isQuestion);
    m_pNoButton->setVisible(isQuestion);
    m_pOkButton->setVisible(known && !isQuestion);
    if (!known)
        return;
    m_iNote = note;
    m_pNoteImageLabel->setPixmap(resources::pixmap(QString("Other/attention_%1.png").arg(kNotes[note].picture)));
    m_pWordsLabel->setText(kNotes[note].isWritten ? tr(kNotes[note].words) : QString());
    (isQuestion ? m_pYesButton : m_pOkButton)->setDefault(true);
}
