#pragma once

#include "ui/share/ShearWebDlg.h"

/// The login window of the Tencent micro-blog. It stays on top, keeps its loading picture until the service's own
/// pages are there, and ends on the web API's callback page whatever that says.
class CWebview : public CShearWebDlg
{
    Q_OBJECT

public:
    CWebview(QWidget* parent, online::CWebApi api, int index);

protected:
    void onPageLoaded(const QUrl& address, const QString& text) override;
};
