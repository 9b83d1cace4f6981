#pragma once

#include "ui/share/Services.h"

#include <QMap>
#include <QWidget>

class CServiceForm;
class QLabel;
class QPushButton;

/// One service's page of the share dialog: the preview, and beside it the login button or the form. It asks the
/// dialog for everything that needs the web API, and is busy until the dialog reports the outcome.
class CServiceTab : public QWidget
{
    Q_OBJECT

public:
    CServiceTab(QWidget* parent, const SService& service);

    void setPicView(const QPixmap& preview);
    [[nodiscard]] online::SShareParam getShareParam() const;

    /// Empty while nobody is signed in.
    [[nodiscard]] const QString& token() const { return m_token; }
    /// Shows the form, or the sign-in button without a token.
    void setToken(const QString& token);
    /// Whether a list with an album in it has arrived since the last login.
    [[nodiscard]] bool albumUpdateInfo() const { return m_bAlbumsLoaded; }
    /// Signed in, at rest, and without an album to choose.
    [[nodiscard]] bool needsAlbums() const;
    void setAlbumUpdateTip();

    void onLogin();
    void onAuthSuccess(const QString& token);
    void onAuthActiveQuit();
    void onTokenExpired();
    void onUpdateAlum(const QMap<QString, QString>& albums);
    void onUploadFinished(EUploadResult result);
    /// An empty id means that no album was created.
    void addNewAlbumItem(const QString& albumId);

signals:
    void loginRequested();
    void uploadRequested();
    void albumRequested(const QString& name);
    void setOtherTabEnabled(bool enabled);

private:
    void sharePhoto();
    void newAlbum();
    void setBtnEnable(bool enabled);
    /// Keeps the user on this page until `becomeReady`.
    void becomeBusy(const QString& message);
    void becomeReady();

    const SService& m_service;
    QLabel* m_pPicture;
    QPushButton* m_pLogin;
    CServiceForm* m_pForm = nullptr;
    QString m_token;
    QString m_newAlbumName;
    bool m_bAlbumsLoaded = false;
    bool m_bBusy = false;
};
