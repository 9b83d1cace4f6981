/*
 * Loads the login module on demand and asks its entry function for a page, returning null with a
 * logged warning when that cannot work.
 */
#include "ui/share/LoginPage.h"

#include "platform/Folders.h"
#include "platform/MachineFacts.h"

#include <QLibrary>

std::unique_ptr<ILoginPage> ILoginPage::create(IListener& listener)
{
    // The engine would end the process, and the user's unsaved work with it.
    if (platform::isSuperuser() && !qEnvironmentVariableIsSet("QTWEBENGINE_DISABLE_SANDBOX")) {
        qWarning("The web engine cannot start its sandbox as root");
        return nullptr;
    }

    QLibrary module(platform::programPath("libloginpage.so"));
    // The page's code lives in the module, so the module must stay loaded after this local object
    // is gone.
    module.setLoadHints(QLibrary::PreventUnloadHint);
    // resolve() loads the module first if needed, so the one null test below covers both a module
    // that fails to load and a missing entry.
    const auto entry = reinterpret_cast<decltype(&solvaneCreateLoginPage)>(module.resolve("solvaneCreateLoginPage"));
    if (!entry) {
        qWarning("%s", qUtf8Printable(module.errorString()));
        return nullptr;
    }
    return std::unique_ptr<ILoginPage>(entry(listener));
}
