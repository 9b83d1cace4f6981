#include "updater/UpdateInformationDlg.h"

#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"

#include <QLabel>

#include <array>

namespace {

struct SNote
{
    const char* picture;
    const char* words;
};

constexpr std::array kNotes{
    SNote{":/res/update/image/tip1.png", QT_TRANSLATE_NOOP("CUpdateInformationDlg", "The update succeeded.")},
    SNote{":/res/update/image/tip3.png", QT_TRANSLATE_NOOP("CUpdateInformationDlg", "The update failed.")},
    SNote{":/res/update/image/tip2.png",
          QT_TRANSLATE_NOOP("CUpdateInformationDlg", "This is already the latest version.")},
    SNote{":/res/update/image/tip4.png", QT_TRANSLATE_NOOP("CUpdateInformationDlg", "The update was cancelled.")},
};

} // namespace

CUpdateInformationDlg::CUpdateInformationDlg(QWidget* parent)
    : CFramelessDialog(parent, "InfomationDialog", ":/res/update/image/infoWindowBg.png"),
      m_pNoteImageLabel(new QLabel(this))
{
    m_pNoteImageLabel->setObjectName("noteImageLabel");
    m_pNoteImageLabel->setGeometry(15, 18, 237, 47);

    auto* ok =
        new CPictureButton(this, "ok_btn", tr("OK"), SButtonPictures::of(":/res/update/image/ok", {"", "", "_press"}));
    ok->move((width() - ok->width()) / 2, 78);
    ok->setDefault(true);
    connect(ok, &QPushButton::clicked, this, &QDialog::accept);
}

void CUpdateInformationDlg::setNoteImage(int note)
{
    if (note < 0 || note >= int(kNotes.size()))
        return;
    m_pNoteImageLabel->setPixmap(resources::pixmap(kNotes[note].picture));
    m_pNoteImageLabel->setAccessibleName(tr(kNotes[note].words));
}
