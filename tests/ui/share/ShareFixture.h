/*
 * Common ground for the tests of the share dialog: it opens the dialog on a small picture,
 * operates its tabs by mouse and keyboard, and reads their state back. Most helpers work on the
 * current tab, so a test selects a tab first and then clicks, types or waits. Requests go to a
 * fake web API, and the client is replaced by a spy. Stored tokens are cleared before each test,
 * since they outlive a dialog.
 */
#pragma once

#include "platform/Folders.h"
#include "platform/Keyring.h"
#include "support/Pictures.h"
#include "support/Wait.h"
#include "support/net/FakeWebApi.h"
#include "support/ui/ClientSpy.h"
#include "support/ui/Input.h"
#include "ui/share/Services.h"
#include "ui/share/ShareView.h"
#include "ui/share/ShearWebDlg.h"

#include <QLabel>
#include <QTabBar>
#include <QTabWidget>
#include <QTextEdit>
#include <gtest/gtest.h>

/// The share dialog in front of the fake web API, with nobody signed in.
class ShareFixture : public testing::Test
{
protected:
    explicit ShareFixture(int timeoutSeconds = 60) : api(timeoutSeconds) { platform::forgetSecrets(); }

    static QByteArray keyOf(int tab) { return online::serviceKey(kServices[tab].type).toUtf8(); }

    void open(bool saved = true)
    {
        // The picture is written anew each time, because a share may remove it.
        test::toQImage(test::gradient(64, 48)).save(picturePath);
        // The new dialog is built before the assignment destroys the old one, so for a moment both
        // exist.
        view = std::make_unique<CShareView>(nullptr);
        view->setSaveParam(picturePath, ZOR::kPageBrowse, saved);
        view->show();
    }

    /// With the token of an earlier login, and that tab at rest.
    void openSignedIn(int tab, bool saved = true)
    {
        // The token has to be stored before the dialog opens and looks for it.
        platform::storeSecret(kServices[tab].tokenKey(), "earlier");
        open(saved);
        select(tab);
        settle();
    }

    QTabWidget& tabs() const { return test::child<QTabWidget>(*view, "shareViewTab"); }
    QWidget& page() const { return *tabs().currentWidget(); }
    QString message() const { return test::child<QLabel>(page(), "messageLabel").text(); }
    bool isSignedIn() const { return test::child(page(), "shareWidget").isVisible(); }

    void select(int tab) const
    {
        // A real click on the tab bar, which has no effect on a disabled tab.
        QTest::mouseClick(tabs().tabBar(), Qt::LeftButton, {}, tabs().tabBar()->tabRect(tab).center());
    }

    void type(const char* field, const char* text) const { QTest::keyClicks(&test::child(page(), field), text); }

    int enabledTabs() const
    {
        int count = 0;
        for (int tab = 0; tab < tabs().count(); ++tab)
            count += tabs().isTabEnabled(tab) ? 1 : 0;
        return count;
    }

    /// The open login window, if any.
    CShearWebDlg* login() const
    {
        for (CShearWebDlg* window : view->findChildren<CShearWebDlg*>()) {
            // A closed window may remain as a child of the dialog until it is deleted, so only a
            // visible one counts.
            if (window->isVisible())
                return window;
        }
        return nullptr;
    }

    void settle() const
    {
        if (!test::waitUntil([this] { return !login() && test::child(page(), "shareBut").isEnabled(); }))
            throw std::runtime_error("the tab stays busy: " + message().toStdString());
    }

    void clickAndSettle(const char* button) const
    {
        test::click(page(), button);
        settle();
    }

    test::CClientSpy spy;
    test::CFakeWebApi api;
    const QString picturePath = platform::cachePath("Photo.jpg");
    // Declared last and so destroyed first, while the spy and the fake API still exist.
    std::unique_ptr<CShareView> view;
};
