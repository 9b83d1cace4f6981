/*
 * Runs one service's page as a small state machine: the token decides whether the login button or
 * the form is visible, and m_bBusy whether the buttons work. User actions disable the buttons and
 * emit a request; the matching on... method or addNewAlbumItem() must follow, or they stay
 * disabled. Updating albums and uploading go through becomeBusy() and also lock the other tabs,
 * whereas login and album creation block only this page's buttons. becomeReady() ends the wait and
 * clears the message.
 */
#include "ui/share/ServiceTab.h"

#include "ui/common/PictureButton.h"
#include "ui/share/NewAlbumDialog.h"
#include "ui/share/ServiceForm.h"

#include <QBoxLayout>
#include <QLabel>

namespace {

constexpr QSize kPictureSize(514, 461);

SButtonPictures loginPictures(const SService& service)
{
    return SButtonPictures::of(QString("ShareView/Log in/") + service.loginPicture,
                               {"", "_hover", "_pessed", "_pessed", "_disabled"});
}

} // namespace

CServiceTab::CServiceTab(QWidget* parent, const SService& service)
    : QWidget(parent), m_service(service), m_pPicture(new QLabel(this)),
      m_pLogin(new CPictureButton(this, "loginBtn", tr("Sign in"), loginPictures(service)))
{
    setObjectName(service.pageName);
    // Must come before the form is created, as its constructor reads the title of its parent.
    setWindowTitle(tr(service.windowTitle));
    m_pPicture->setObjectName(service.type == online::kTencent ? "graphicsView" : "imageLabel");
    m_pPicture->setFixedSize(kPictureSize);
    m_pPicture->setAlignment(Qt::AlignCenter);
    m_pForm = new CServiceForm(this, service);
    // Matches the empty token at the start. Form and login button share one place in the layout,
    // and setToken() shows one of them at a time.
    m_pForm->hide();

    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(15, 15, 0, 15);
    layout->setSpacing(0);
    layout->addWidget(m_pPicture);
    layout->addStretch();
    layout->addWidget(m_pForm);
    layout->addWidget(m_pLogin);
    layout->addStretch();

    connect(m_pLogin, &QPushButton::clicked, this, &CServiceTab::onLogin);
    connect(m_pForm, &CServiceForm::switchUserClicked, this, &CServiceTab::onLogin);
    connect(m_pForm, &CServiceForm::shareClicked, this, &CServiceTab::sharePhoto);
    connect(m_pForm, &CServiceForm::newAlbumClicked, this, &CServiceTab::newAlbum);
}

void CServiceTab::setPicView(const QPixmap& preview)
{
    // A nearly square picture of the full width is higher than its place.
    const int room = qRound(kPictureSize.height() * preview.devicePixelRatio());
    // Pixmap heights are in device pixels: at a ratio of 2 the room is 922, so a preview of 1028
    // by 1000 shrinks to 948 by 922.
    m_pPicture->setPixmap(preview.height() <= room ? preview : preview.scaledToHeight(room, Qt::SmoothTransformation));
}

online::SShareParam CServiceTab::getShareParam() const
{
    return m_pForm->getShareParam();
}

void CServiceTab::setToken(const QString& token)
{
    m_token = token;
    m_pLogin->setVisible(token.isEmpty());
    m_pForm->setVisible(!token.isEmpty());
}

bool CServiceTab::needsAlbums() const
{
    // The busy test prevents a second request while a list, a login or an upload is still awaited.
    return m_service.hasAlbums() && !m_token.isEmpty() && !albumUpdateInfo() && !m_bBusy;
}

void CServiceTab::setAlbumUpdateTip()
{
    becomeBusy(tr("Updating Album..."));
}

void CServiceTab::onLogin()
{
    if (m_service.type != online::kTencent)
        m_pForm->showMessage(tr("loading web page..."));
    // The next user has other albums. The token stays for now, so abandoning "Switch user" leaves
    // the old user signed in and needsAlbums() true again.
    m_bAlbumsLoaded = false;
    // Disabled before the signal, because a directly connected slot may report the outcome before
    // emit returns, and its enabling must come last.
    setBtnEnable(false);
    emit loginRequested();
}

void CServiceTab::onAuthSuccess(const QString& token)
{
    setToken(token);
    becomeReady();
}

void CServiceTab::onAuthActiveQuit()
{
    becomeReady();
}

void CServiceTab::onTokenExpired()
{
    setToken({});
    m_bAlbumsLoaded = false;
    becomeReady();
}

void CServiceTab::onUpdateAlum(const QMap<QString, QString>& albums)
{
    m_pForm->setAlbums(albums);
    // An empty list ends the wait but does not count as loaded, so needsAlbums() can ask again.
    m_bAlbumsLoaded |= !albums.isEmpty();
    becomeReady();
}

void CServiceTab::onUploadFinished(EUploadResult result)
{
    // Comes first because it clears the message line. A refused repeat therefore leaves the line
    // empty unless the service explains repeats.
    becomeReady();
    if (result != kUploadRepeated)
        m_pForm->showMessage(result == kUploadDone ? tr("Uploaded success.") : tr("Uploaded failed."));
    else if (m_service.explainsRepeats)
        m_pForm->showMessage(tr("Uploaded failed,can't send repeat content."), CServiceForm::ETone::Alarm);
}

void CServiceTab::addNewAlbumItem(const QString& albumId)
{
    setBtnEnable(true);
    // The answer carries only the id; the name is the one kept by newAlbum() when it made the
    // request.
    if (!albumId.isEmpty())
        m_pForm->addAlbum(albumId, m_newAlbumName);
    m_pForm->showMessage(albumId.isEmpty() ? tr("Create Album failed!") : tr("Create Album success!"));
}

void CServiceTab::sharePhoto()
{
    if (m_service.needsDescription && getShareParam().description.isEmpty()) {
        m_pForm->showMessage(tr("please input description"), CServiceForm::ETone::Alarm);
        return;
    }
    becomeBusy(tr(m_service.uploadMessage));
    emit uploadRequested();
}

void CServiceTab::newAlbum()
{
    CNewAlbumDialog dialog(this);
    if (dialog.exec() != QDialog::Accepted)
        return;
    m_newAlbumName = dialog.getAlbumName();
    if (m_newAlbumName.isEmpty()) {
        m_pForm->showMessage(tr("The albumname can't be empty!"));
    } else if (m_token.isEmpty()) {
        // Tested after the dialog has closed, since exec() runs an event loop in which the token
        // may have expired.
        m_pForm->showMessage(tr("User not authorize!"));
    } else {
        m_pForm->showMessage(tr("Create Album..."));
        setBtnEnable(false);
        emit albumRequested(m_newAlbumName);
    }
}

void CServiceTab::setBtnEnable(bool enabled)
{
    m_bBusy = !enabled;
    m_pLogin->setEnabled(enabled);
    m_pForm->setBtnEnable(enabled);
}

void CServiceTab::becomeBusy(const QString& message)
{
    m_pForm->showMessage(message);
    setBtnEnable(false);
    // CServiceTabs answers by disabling the other pages and bringing this one to the front if need
    // be.
    emit setOtherTabEnabled(false);
}

void CServiceTab::becomeReady()
{
    m_pForm->showMessage({});
    setBtnEnable(true);
    // Also emitted when the tabs were never locked, as after a login; removing a page that is not
    // waiting changes nothing.
    emit setOtherTabEnabled(true);
}
