#include "ui/share/Webview.h"

#include "online/ApiReply.h"

CWebview::CWebview(QWidget* parent, online::CWebApi api, int index) : CShearWebDlg(parent, std::move(api), index)
{
    setWindowFlag(Qt::WindowStaysOnTopHint);
    resize(840, 640);
}

void CWebview::onPageLoaded(const QUrl& address, const QString& text)
{
    if (m_api.isTencentCallback(address))
        finish(online::CApiReply(text.toUtf8()));
    else if (m_api.isTencentLoginPage(address))
        showPage();
    else if (!online::isWebAddress(address)) // the engine's own page for a failed load
        showNotice();
}
