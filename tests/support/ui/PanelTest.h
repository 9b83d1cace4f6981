#pragma once

#include "support/Files.h"
#include "support/ui/ClientSpy.h"
#include "support/ui/FakeShellHost.h"
#include "support/ui/PanelInput.h"
#include "ui/common/Resources.h"
#include "ui/view/RenderViewWidget.h"

#include <gtest/gtest.h>

namespace test {

/// One adjustment panel in an active window of its own, with a client that only notes its requests.
template <class Panel>
class CPanelTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { resources::applyLook(); }

    void SetUp() override
    {
        page.resize(200, 900);
        page.show();
        page.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&page));
    }

    /// Unfolds a section and lays it out.
    void open(const QString& title)
    {
        click(page, title);
        QCoreApplication::processEvents();
    }

    int value(const QString& slider) const { return child<QSlider>(page, slider).value(); }
    QString text(const QString& edit) const { return child<QLineEdit>(page, edit).text(); }
    bool enabled(const QString& name) const { return child(page, name).isEnabled(); }
    bool checked(const QString& button) const { return child<QAbstractButton>(page, button).isChecked(); }
    bool shown(const QString& name) const { return child(page, name).isVisible(); }

    QList<int> colorSliders() const
    {
        return {value("tempSlider"), value("tintSlider"), value("redSlider"), value("greenSlider"),
                value("blueSlider")};
    }

    /// Forgets the requests so far, and that the picture was marked as changed.
    void startAfresh()
    {
        spy.take();
        host.modified = false;
        host.toApply = false;
    }

    bool marked() const { return host.modified && host.toApply; }

    CClientSpy spy;
    CFakeShellHost host;
    CRenderViewWidget view{nullptr, &host};
    Panel page = makePanel();

private:
    Panel makePanel()
    {
        if constexpr (std::is_constructible_v<Panel, QWidget*, IShellHost*>)
            return Panel(nullptr, &host);
        else
            return Panel(nullptr, &host, &view);
    }
};

} // namespace test
