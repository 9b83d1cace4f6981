#pragma once

#include "online/WebApi.h"
#include "ui/share/LoginPage.h"

#include <QDialog>

class CLoginNotice;
class QStackedLayout;

namespace online {
class CApiReply;
}

/// The window of one login. The user signs in on the service's own pages, and the web API's last page hands over the
/// token. Every login ends in exactly one of the two signals, with the index of the tab that it is for.
class CShearWebDlg : public QDialog, private ILoginPage::IListener
{
    Q_OBJECT

public:
    CShearWebDlg(QWidget* parent, online::CWebApi api, int index);
    ~CShearWebDlg() override;

    /// Anything but an http or https address leaves a notice in the window.
    void loadUrl(const QString& url);
    void done(int result) override;

signals:
    void getTokenFinished(const QString& token, int index);
    void activeQuit(int index);

protected:
    virtual void onPageLoaded(const QUrl& address, const QString& text);
    /// Puts the web view in the place of the notice.
    void showPage();
    void showNotice();
    /// Ends the login, with the token if the last page grants one.
    void finish(const online::CApiReply& lastPage);

    const online::CWebApi m_api;

private:
    void loadStart() override;
    void downLoadProcess(int percent) override;
    void loadFinished(const QUrl& address, const QString& text) override;

    const int m_iIndex;
    QStackedLayout* m_pLayout;
    CLoginNotice* m_pNotice;
    std::unique_ptr<ILoginPage> m_pPage;
    bool m_bEnded = false;
};
