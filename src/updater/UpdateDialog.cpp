/*
 * Shows the progress of an update and collects the user's wish to cancel. The slots run on the
 * window's own thread, while the cancel flag is atomic because the download thread polls it.
 * Cancelling merely sets that flag; the window stays until `onClose` is called.
 */
#include "updater/UpdateDialog.h"

#include "ui/common/AnswerButtons.h"
#include "ui/common/Resources.h"
#include "ui/common/Theme.h"

#include <QLabel>
#include <QProgressBar>
#include <QPushButton>

UpdateDialog::UpdateDialog(QWidget* parent)
    : CFramelessDialog(parent, "UpdateDialog", ":/res/update/image/background.png"), m_pText(new QLabel(this))
{
    setWindowTitle(tr("Dialog"));
    setFixedSize(467, 134);
    resources::pictureLabel(this, "label", ":/res/update/image/update.png")->move(80, 22);

    m_pText->setObjectName("labelTxt");
    m_pText->setGeometry(120, 20, 291, 29);
    m_pText->setAlignment(Qt::AlignCenter);
    m_pText->setFont(theme::font(15));
    m_pText->setStyleSheet("color: rgb(255, 255, 255);");
    m_pText->setText(tr("starting...."));

    QLabel* groove = resources::pictureLabel(this, "processwidget", ":/res/update/image/1.png");
    groove->move(23, 60);
    m_pProgress = new QProgressBar(groove);
    m_pProgress->setObjectName("progressBar");
    m_pProgress->setStyleSheet(
        "QProgressBar { border: none; border-radius: 5px; background: none; border-image: "
        "url(:/res/update/image/2.png); }"
        "QProgressBar::chunk { background: url(:/res/update/image/3.png); width: 5px; border-radius: 0; }");
    // Relative to the groove, so the bar starts at (27, 62) in the window. Its range is Qt's
    // default of 0 to 100, which suits percentages.
    m_pProgress->setGeometry(4, 2, 409, 9);
    m_pProgress->setTextVisible(false);
    m_pProgress->setValue(0);

    m_pCancelButton = answerButton(this, "pushButton", EAnswer::Cancel);
    m_pCancelButton->move(360, 90);
    connect(m_pCancelButton, &QPushButton::clicked, this, &UpdateDialog::cancelByUsr);
}

void UpdateDialog::cancelByUsr()
{
    m_bCancelByUser = true;
}

void UpdateDialog::onDownloadProcess(int v)
{
    m_pProgress->setValue(v);
}

void UpdateDialog::onSetText(const QString& s)
{
    m_pText->setText(s);
}

void UpdateDialog::onClose()
{
    // `accept` emits `finished`, which ends the event loop in `CBegingUpdater::run`, and does not
    // pass through the overridden `reject`.
    accept();
}

void UpdateDialog::onDisableBtn()
{
    // The button's state is also what `reject` consults, so this shuts out both ways to cancel.
    m_pCancelButton->setEnabled(false);
}

void UpdateDialog::reject()
{
    // The Escape key ends up here. The base version is not called, as it would close the window
    // while the update is still running.
    if (m_pCancelButton->isEnabled())
        cancelByUsr();
}
