#include "ui/share/ShearWebDlg.h"

#include "online/ApiReply.h"
#include "ui/share/LoginNotice.h"
#include "ui/share/Services.h"

#include <QLoggingCategory>
#include <QShortcut>
#include <QStackedLayout>

Q_LOGGING_CATEGORY(lcLogin, "solvane.login", QtWarningMsg)

CShearWebDlg::CShearWebDlg(QWidget* parent, online::CWebApi api, int index)
    : QDialog(parent), m_api(std::move(api)), m_iIndex(index), m_pLayout(new QStackedLayout(this)),
      m_pNotice(new CLoginNotice(this))
{
    setWindowTitle(tr("Tessaly"));
    m_pNotice->say("loadview.png", tr("Loading the sign-in page..."));
    m_pLayout->addWidget(m_pNotice);
    resize(720, 560);
    // The web view keeps every key press to itself.
    new QShortcut(Qt::Key_Escape, this, this, &QDialog::reject);
}

CShearWebDlg::~CShearWebDlg() = default;

void CShearWebDlg::loadUrl(const QString& url)
{
    const QUrl address = QUrl::fromEncoded(url.trimmed().toUtf8());
    if (online::isWebAddress(address))
        m_pPage = ILoginPage::create(*this);
    if (!m_pPage) {
        showNotice();
        return;
    }
    m_pLayout->addWidget(&m_pPage->widget());
    m_pPage->load(address);
}

void CShearWebDlg::done(int result)
{
    QDialog::done(result);
    if (!std::exchange(m_bEnded, true))
        emit activeQuit(m_iIndex);
}

void CShearWebDlg::onPageLoaded(const QUrl& address, const QString& text)
{
    if (m_api.isOwnPage(kServices[m_iIndex].type, address)) {
        if (const online::CApiReply page(text.toUtf8()); page.has("result")) {
            finish(page);
            return;
        }
    }
    showPage();
}

void CShearWebDlg::showPage()
{
    m_pLayout->setCurrentWidget(&m_pPage->widget());
    m_pPage->widget().setFocus();
}

void CShearWebDlg::showNotice()
{
    m_pNotice->say("loadfailed.png", tr("The sign-in page is not available"),
                   tr("The sharing server cannot be reached, or none is set up for this installation."));
    m_pLayout->setCurrentWidget(m_pNotice);
}

void CShearWebDlg::finish(const online::CApiReply& lastPage)
{
    const QString token = lastPage.text("token");
    if (!lastPage.isSuccess() || token.isEmpty()) {
        reject();
        return;
    }
    m_bEnded = true;
    accept();
    emit getTokenFinished(token, m_iIndex);
}

void CShearWebDlg::loadStart()
{
    qCDebug(lcLogin, "loadStart webRequest");
}

void CShearWebDlg::downLoadProcess(int percent)
{
    qCDebug(lcLogin, "process state:%d", percent);
}

void CShearWebDlg::loadFinished(const QUrl& address, const QString& text)
{
    if (!m_bEnded)
        onPageLoaded(address, text);
}
