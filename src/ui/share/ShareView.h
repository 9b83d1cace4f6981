#pragma once

#include "online/WebApi.h"
#include "ui/common/FramelessDialog.h"

#include <QPointer>
#include <QSet>

class CServiceTab;
class CServiceTabs;
class CShearWebDlg;
class QNetworkAccessManager;

/// The dialog that uploads the picture to a web service. It makes every request for its tabs, and each request and
/// login remembers the index of the tab that it is for: the user may be on another by the time it ends.
class CShareView : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CShareView(QWidget* parent);

    /// `mode` -1 scales the preview to a height of 400, 1 to a width of 480, and any other leaves it.
    void setDisplayImage(const QImage& preview, int mode);
    /// Unless `saved`, each upload first has the tool page's picture written to `path`.
    void setSaveParam(const QString& path, int toolPage, bool saved);

    /// Takes the login's window away, as its close button does.
    void endLogin();
    /// Ends a login, breaks off what is being posted and deletes the picture. While the client writes that, the dialog
    /// stays until it is done: the window behind it could neither export nor apply.
    void reject() override;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    [[nodiscard]] CServiceTab& tab(int index) const;
    void connectTab(int index);
    void onCurrentChanged(int index);

    void load(int index);
    void onGetTokenFinished(const QString& token, int index);
    void onAuthActiveQuit(int index);
    void onTokenExpired(int index);

    /// Calls `done` with the reply's body, which is empty after any failure; not if `receiver` has gone by then.
    void get(const QUrl& address, QObject* receiver, const std::function<void(const QByteArray&, bool insecure)>& done);
    void getShareAlbum(int index);
    void setShareAlbums(int index, const QByteArray& text, bool insecure);
    void creatShareAlbums(int index, const QString& name);

    void uploadImage(int index);
    void onIPClientSaveFile(int toolPage, int nextToolPage, int cmdId, bool written);
    void postPicture(int index);
    void onUploadAnswered(int index, const online::SPostResult& result);

    const online::CWebApi m_api;
    CServiceTabs* m_pTabs;
    QPushButton* m_pClose;
    QNetworkAccessManager* m_pNetwork = nullptr;
    QPointer<CShearWebDlg> m_pLogin;

    QString m_path;
    int m_iToolPage = 0;
    bool m_bFileWritten = false;
    /// The tab whose upload waits for the picture to be written.
    std::optional<int> m_tabAwaitingFile;
    /// The tabs whose token was looked up.
    QSet<int> m_shownTabs;
    bool m_bClosing = false;
};
