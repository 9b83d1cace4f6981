#include "ui/share/ShareView.h"

#include "client/IPClient.h"
#include "codec/ColorTransform.h"
#include "codec/PictureWriter.h"
#include "codec/UploadPicture.h"
#include "online/ApiReply.h"
#include "online/BackgroundPost.h"
#include "platform/Folders.h"
#include "platform/Keyring.h"
#include "ui/common/InformationDlg.h"
#include "ui/common/PictureButton.h"
#include "ui/share/ServiceTab.h"
#include "ui/share/ServiceTabs.h"
#include "ui/share/Webview.h"

#include <QFile>
#include <QKeyEvent>
#include <QNetworkProxyFactory>
#include <QNetworkReply>
#include <QTemporaryDir>

#include <cstdio>

namespace {

constexpr QSize kPreviewSize(480, 400);
constexpr int kFitHeight = -1;
constexpr int kFitWidth = 1;

void my_upload_func(double bytesSent)
{
    std::printf("upload:%f\n", bytesSent);
}

EUploadResult outcomeOf(const online::CApiReply& reply)
{
    if (reply.text("msg").contains("repeat content"))
        return kUploadRepeated;
    return reply.isSuccess() ? kUploadDone : kUploadFailed;
}

} // namespace

CShareView::CShareView(QWidget* parent)
    : CFramelessDialog(parent, "ShareView", "ShareView/shareviewback.png"), m_pTabs(new CServiceTabs(this)),
      m_pClose(new CPictureButton(
          this, "closeButton", tr("Close"),
          {"ShareView/TabBar/close.png", "ShareView/TabBar/close_hover.png", "ShareView/TabBar/colse_pressed.png"}))
{
    setWindowTitle(tr("分享"));
    m_pTabs->setGeometry(rect());
    m_pTabs->setFocus();
    m_pClose->move(width() - m_pClose->width(), 0);

    connect(m_pClose, &QPushButton::clicked, this, &CShareView::reject);
    connect(m_pTabs, &QTabWidget::currentChanged, this, &CShareView::onCurrentChanged);
    connect(g_pClient, &ZOR::CIPClient::saveOK, this, &CShareView::onIPClientSaveFile);
    for (int index = 0; index < m_pTabs->count(); ++index)
        connectTab(index);
    onCurrentChanged(m_pTabs->currentIndex());
}

void CShareView::setDisplayImage(const QImage& preview, int mode)
{
    const QSize room = kPreviewSize * devicePixelRatio();
    QPixmap shown =
        QPixmap::fromImage(mode == kFitHeight  ? preview.scaledToHeight(room.height(), Qt::SmoothTransformation)
                           : mode == kFitWidth ? preview.scaledToWidth(room.width(), Qt::SmoothTransformation)
                                               : preview);
    shown.setDevicePixelRatio(mode == kFitHeight || mode == kFitWidth ? devicePixelRatio() : 1);
    for (int index = 0; index < m_pTabs->count(); ++index)
        tab(index).setPicView(shown);
}

void CShareView::setSaveParam(const QString& path, int toolPage, bool saved)
{
    m_path = path;
    m_iToolPage = toolPage;
    m_bFileWritten = saved;
}

void CShareView::endLogin()
{
    if (m_pLogin)
        m_pLogin->reject();
}

void CShareView::reject()
{
    endLogin();
    m_bClosing = m_tabAwaitingFile.has_value();
    m_pClose->setEnabled(!m_bClosing);
    if (m_bClosing)
        return;
    online::CBackgroundPost::breakOff(this);
    QFile::remove(m_path);
    CFramelessDialog::reject();
}

bool CShareView::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::MouseButtonPress)
        return static_cast<QMouseEvent*>(event)->button() == Qt::RightButton;
    return event->type() == QEvent::KeyPress && static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape;
}

CServiceTab& CShareView::tab(int index) const
{
    return m_pTabs->tab(index);
}

void CShareView::connectTab(int index)
{
    CServiceTab* page = &tab(index);
    page->installEventFilter(this);
    connect(page, &CServiceTab::loginRequested, this, [this, index] { load(index); });
    connect(page, &CServiceTab::uploadRequested, this, [this, index] { uploadImage(index); });
    connect(page, &CServiceTab::albumRequested, this,
            [this, index](const QString& name) { creatShareAlbums(index, name); });
}

void CShareView::onCurrentChanged(int index)
{
    if (index < 0)
        return;
    // A locked keyring asks the user at each look-up. A service that has no server is no reason for that.
    if (m_api.serves(kServices[index].type) && !m_shownTabs.contains(index)) {
        m_shownTabs.insert(index);
        platform::findSecret(kServices[index].tokenKey(), this, [this, index](const QString& token) {
            tab(index).setToken(token);
            if (index == m_pTabs->currentIndex())
                onCurrentChanged(index);
        });
        return;
    }
    if (tab(index).needsAlbums())
        getShareAlbum(index);
}

void CShareView::load(int index)
{
    endLogin();

    CShearWebDlg* login =
        index == kTabTencent ? new CWebview(this, m_api, index) : new CShearWebDlg(this, m_api, index);
    m_pLogin = login;
    connect(login, &CShearWebDlg::getTokenFinished, this, &CShareView::onGetTokenFinished);
    connect(login, &CShearWebDlg::activeQuit, this, &CShareView::onAuthActiveQuit);
    connect(login, &QDialog::finished, login, &QObject::deleteLater);
    login->show();

    get(m_api.loginPageRequest(kServices[index].type), login, [login](const QByteArray& address, bool) {
        if (login->isVisible())
            login->loadUrl(QString::fromUtf8(address));
    });
}

void CShareView::onGetTokenFinished(const QString& token, int index)
{
    platform::storeSecret(kServices[index].tokenKey(), token);
    tab(index).onAuthSuccess(token);
    if (tab(index).needsAlbums())
        getShareAlbum(index);
}

void CShareView::onAuthActiveQuit(int index)
{
    tab(index).onAuthActiveQuit();
}

void CShareView::onTokenExpired(int index)
{
    platform::deleteSecret(kServices[index].tokenKey());
    tab(index).onTokenExpired();
    if (isVisible())
        CInformationDlg::ask(this, kNoteTokenExpired);
}

void CShareView::get(const QUrl& address, QObject* receiver, const std::function<void(const QByteArray&, bool)>& done)
{
    if (address.isEmpty()) {
        done({}, false);
        return;
    }
    if (!m_pNetwork) {
        QNetworkProxyFactory::setUseSystemConfiguration(true);
        m_pNetwork = new QNetworkAccessManager(this);
        m_pNetwork->setRedirectPolicy(QNetworkRequest::SameOriginRedirectPolicy);
        m_pNetwork->setTransferTimeout(static_cast<int>(std::chrono::milliseconds(m_api.timeout()).count()));
    }
    QNetworkReply* reply = m_pNetwork->get(QNetworkRequest(address));
    // One that is larger comes to a standstill, and so to its timeout.
    reply->setReadBufferSize(online::kLargestReply + 1);
    connect(reply, &QNetworkReply::finished, reply, &QObject::deleteLater);
    connect(reply, &QNetworkReply::finished, receiver, [reply, done] {
        done(reply->isOpen() ? reply->readAll() : QByteArray(),
             reply->error() == QNetworkReply::SslHandshakeFailedError);
    });
}

void CShareView::getShareAlbum(int index)
{
    tab(index).setAlbumUpdateTip();
    const QUrl request = m_api.albumListRequest(kServices[index].type, tab(index).token());
    get(request, this, std::bind_front(&CShareView::setShareAlbums, this, index));
}

void CShareView::setShareAlbums(int index, const QByteArray& text, bool insecure)
{
    const online::CApiReply reply(text);
    tab(index).onUpdateAlum(reply.albums());
    if (insecure)
        tab(index).onUploadFinished(kUploadInsecure);
    else if (reply.isTokenExpired())
        onTokenExpired(index);
}

void CShareView::creatShareAlbums(int index, const QString& name)
{
    const auto done = [this, index](const online::SPostResult& result) {
        const online::CApiReply reply(result.text);
        const bool refused = reply.has("result") && !reply.isSuccess();
        tab(index).addNewAlbumItem(refused ? QString() : reply.text("album_id"));
        if (reply.isTokenExpired())
            onTokenExpired(index);
    };
    online::CBackgroundPost::start(this, m_api.creatAlbum(kServices[index].type, tab(index).token(), name, ""), done);
}

void CShareView::uploadImage(int index)
{
    if (m_bFileWritten) {
        postPicture(index);
        return;
    }
    // Whatever becomes of the save, an earlier picture must not go out in this one's place.
    QFile::remove(m_path);
    m_tabAwaitingFile = index;
    const auto page = static_cast<ZOR::E_TOOL_PAGE>(m_iToolPage);
    g_pClient->save(page, page, m_path, static_cast<int>(codec::EColorSpace::AdobeRgb), codec::kHighQuality, false,
                    ZOR::kCmdShare, false);
}

void CShareView::onIPClientSaveFile(int, int, int cmdId, bool written)
{
    if (cmdId != ZOR::kCmdShare || !m_tabAwaitingFile)
        return;
    const int index = *std::exchange(m_tabAwaitingFile, std::nullopt);
    if (m_bClosing)
        reject();
    else if (written)
        postPicture(index);
    else
        onUploadAnswered(index, {});
}

void CShareView::postPicture(int index)
{
    // A copy, which goes with the thread: the dialog may be closed, and another picture shared, before that has ended.
    const auto folder = std::make_shared<QTemporaryDir>(platform::cachePath("upload"));
    const QString copy = folder->filePath(QFileInfo(m_path).fileName());
    online::SFormPost post =
        m_api.postToServer(kServices[index].type, copy, tab(index).token(), tab(index).getShareParam());
    post.progress = my_upload_func;
    const auto prepare = [folder, copy, path = m_path,
                          srgb = platform::programPath(codec::profileName(codec::EColorSpace::Srgb))] {
        return QFile::copy(path, copy) && codec::prepareForUpload(copy, srgb);
    };
    const auto done = [this, index](const online::SPostResult& result) { onUploadAnswered(index, result); };
    online::CBackgroundPost::start(this, std::move(post), done, prepare);
}

void CShareView::onUploadAnswered(int index, const online::SPostResult& result)
{
    const online::CApiReply reply(result.text);
    if (reply.isTokenExpired())
        onTokenExpired(index);
    else
        tab(index).onUploadFinished(outcomeOf(reply));
}
