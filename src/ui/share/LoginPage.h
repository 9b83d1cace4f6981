#pragma once

#include <QtGlobal>

#include <memory>

class QString;
class QUrl;
class QWidget;

/// A web view for one login. It lives in the module "loginpage", so that only a login pays for the web engine.
class ILoginPage
{
public:
    class IListener
    {
    public:
        virtual void loadStart() = 0;
        virtual void downLoadProcess(int percent) = 0;
        /// The main frame has loaded, or failed to, and shows this plain text.
        virtual void loadFinished(const QUrl& address, const QString& text) = 0;

    protected:
        ~IListener() = default;
    };

    /// Null when the web engine cannot run here.
    [[nodiscard]] static std::unique_ptr<ILoginPage> create(IListener& listener);

    virtual ~ILoginPage() = default;

    /// The page owns it, and must end before any parent that it is given.
    virtual QWidget& widget() = 0;
    virtual void load(const QUrl& address) = 0;
};

/// The module's entry. The caller owns the result.
extern "C" Q_DECL_EXPORT ILoginPage* solvaneCreateLoginPage(ILoginPage::IListener& listener);
