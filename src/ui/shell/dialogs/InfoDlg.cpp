/*
 * Stacks picture buttons in a frameless pop-up, each of which hides it and then runs its own
 * action. Web links, the two dialogs and the settings signal all go through `addButton`, which
 * keeps the running position. `showInfo` places the pop-up and takes the focus, on whose loss it
 * hides again.
 */
#include "ui/shell/dialogs/InfoDlg.h"

#include "ui/common/Desktop.h"
#include "ui/common/PictureButton.h"
#include "ui/share/SuggestionDlg.h"
#include "ui/shell/dialogs/AboutDlg.h"
#include "ui/shell/dialogs/WebLinks.h"

#include <QCoreApplication>
#include <QMainWindow>

namespace {

constexpr int kCornerDistance = 88;

} // namespace

CInfoDlg::CInfoDlg(QWidget* window)
    : CFramelessDialog(window, "CInfoDlg", "ToolBar/set/aboutMask.png"), m_pAboutDlg(new CAboutDlg(window)),
      m_pSuggestionDlg(new CSuggestionDlg(window))
{
    // Neither is listed among a desktop's windows. On Wayland, only a real pop-up opens where it is asked to.
    setWindowFlags((desktop::isWayland() ? Qt::Popup : Qt::Tool) | Qt::FramelessWindowHint);
    setWindowTitle(QCoreApplication::translate("CMainWindow", "Settings"));
    setFocusPolicy(Qt::WheelFocus);
    // Availability is asked once, while the pop-up is built, and a link without a page stays
    // visible but disabled.
    const auto addLink = [this](const char* name, const QString& words, const char* picture, weblinks::EPage page) {
        addButton(name, words, picture, [page] { weblinks::open(page); })->setEnabled(weblinks::isAvailable(page));
    };
    addButton("settingBtn", tr("Preferences"), "seting", [this] { emit settingsRequested(); });
    addLink("officalWebBtn", tr("Home page"), "officalWeb", weblinks::EPage::Home);
    addLink("officalMicroBlogBtn", tr("Micro-blog"), "officalMicroblog", weblinks::EPage::MicroBlog);
    addLink("helpBtn", tr("Tutorial"), "tutorial", weblinks::EPage::Tutorial);
    addButton("suggestionBtn", tr("Feedback"), "idea", [this] {
        // A dialog that reports it is being written keeps its contents; `show` and
        // `activateWindow` run either way, so an open one comes to the front.
        if (!m_pSuggestionDlg->isBeingWritten())
            m_pSuggestionDlg->initInterface();
        m_pSuggestionDlg->show();
        m_pSuggestionDlg->activateWindow();
    })->setEnabled(CSuggestionDlg::isAvailable());
    addLink("iosBtn", tr("Mobile app"), "ios", weblinks::EPage::MobileApp);
    addButton("aboutBtn", tr("About"), "about", [this] { m_pAboutDlg->show(); });
}

CInfoDlg::~CInfoDlg()
{
    // The window may have deleted its children first; the `QPointer` is null then, and deleting
    // null does nothing.
    delete m_pAboutDlg;
    delete m_pSuggestionDlg;
}

QPushButton* CInfoDlg::addButton(const char* objectName, const QString& words, const QString& picture,
                                 const std::function<void()>& action)
{
    auto* button = new CPictureButton(this, objectName, words,
                                      SButtonPictures::of("ToolBar/set/" + picture, {"", "_hover", "_pressed"}));
    button->move(0, m_iNextButtonTop);
    // The first button lies at -1, and each next one starts where the last one ends, so the order
    // of the calls is the order on screen.
    m_iNextButtonTop += button->height();
    // `action` is captured by copy, since the reference ends with the call. Hiding comes first, so
    // the pop-up is gone before a dialog or page opens.
    connect(button, &QPushButton::clicked, this, [this, action] {
        hide();
        action();
    });
    return button;
}

void CInfoDlg::showInfo()
{
    // Measured below the menu bar, which some desktops keep outside the window.
    const auto* window = qobject_cast<QMainWindow*>(parentWidget());
    const QWidget* area = window && window->centralWidget() ? window->centralWidget() : parentWidget();
    // Both distances are from the area's top-right corner: an area 1000 wide puts the pop-up's
    // left edge at 912 and its top at 88.
    move(area->mapToGlobal(QPoint(area->width() - kCornerDistance, kCornerDistance)));
    show();
    activateWindow();
    // Without the focus there would be none to lose, and a click elsewhere would not reach
    // `focusOutEvent`.
    setFocus(Qt::OtherFocusReason);
}

void CInfoDlg::focusOutEvent(QFocusEvent*)
{
    hide();
}
