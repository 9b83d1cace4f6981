// The only code that knows the web engine.

#include "ui/share/LoginPage.h"

#include <QQuickWindow>
#include <QWebEnginePage>
#include <QWebEngineProfile>
#include <QWebEngineScript>
#include <QWebEngineSettings>
#include <QWebEngineView>

namespace {

/// A page that stays on the web and says nothing.
class CGuardedPage : public QWebEnginePage
{
public:
    explicit CGuardedPage(QWebEngineProfile* profile) : QWebEnginePage(profile)
    {
        settings()->setUnknownUrlSchemePolicy(QWebEngineSettings::DisallowUnknownUrlSchemes);
    }

protected:
    bool acceptNavigationRequest(const QUrl& url, NavigationType, bool isMainFrame) override
    {
        return !isMainFrame || url.scheme() == "http" || url.scheme() == "https";
    }

    // The messages quote addresses, and those can hold a token.
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString&, int, const QString&) override {}
};

class CWebLoginPage : public ILoginPage
{
public:
    explicit CWebLoginPage(IListener& listener) : m_pListener(&listener)
    {
        m_view.setPage(&m_page);
        m_view.setContextMenuPolicy(Qt::NoContextMenu);
        QObject::connect(&m_page, &QWebEnginePage::loadStarted, &m_view, [this] { m_pListener->loadStart(); });
        QObject::connect(&m_page, &QWebEnginePage::loadProgress, &m_view,
                         [this](int percent) { m_pListener->downLoadProcess(percent); });
        QObject::connect(&m_page, &QWebEnginePage::loadFinished, &m_view, [this] { readMainFrame(); });
    }

    ~CWebLoginPage() override { m_pListener = nullptr; }

    QWidget& widget() override { return m_view; }
    void load(const QUrl& address) override { m_page.load(address); }

private:
    /// Address and text are read in one step and out of the page's reach, so that they belong together.
    void readMainFrame()
    {
        const auto report = [this](const QVariant& answer) {
            const QStringList page = answer.toStringList();
            if (m_pListener && page.size() == 2)
                m_pListener->loadFinished(QUrl(page[0]), page[1]);
        };
        m_page.runJavaScript("[location.href, document.body ? document.body.innerText : '']",
                             QWebEngineScript::ApplicationWorld, report);
    }

    /// Null during destruction, when the page answers what is still being asked.
    IListener* m_pListener;
    /// Off the record, and new for each login, so that another user can sign in.
    QWebEngineProfile m_profile;
    CGuardedPage m_page{&m_profile};
    QWebEngineView m_view;
};

} // namespace

ILoginPage* solvaneCreateLoginPage(ILoginPage::IListener& listener)
{
    // The usual renderer crashes on a display without OpenGL, and a sign-in page has no need of it.
    QQuickWindow::setGraphicsApi(QSGRendererInterface::Software);
    return new CWebLoginPage(listener);
}
