/*
 * Builds one page per entry of kServices and draws the tabs from pictures instead of text. A page
 * that starts or ends a wait signals setOtherTabEnabled, and setShareTabEnabled() keeps the set of
 * waiting pages and enables tabs from it. While the set is not empty, its pages alone can be
 * chosen.
 */
#include "ui/share/ServiceTabs.h"

#include "ui/common/Resources.h"
#include "ui/share/ServiceTab.h"

#include <QPainter>
#include <QTabBar>

namespace {

constexpr QSize kTabSize(95, 34);

class CPictureTabBar : public QTabBar
{
protected:
    QSize tabSizeHint(int) const override { return kTabSize; }

    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        for (int index = 0; index < count(); ++index) {
            const bool hovered = isTabEnabled(index) && underMouse() && tabAt(mapFromGlobal(QCursor::pos())) == index;
            const char* const state = index == currentIndex() ? "_pressed" : hovered ? "_hover" : "";
            // The tab index also serves as index into kServices, so pages must be added in that
            // order and not be moved.
            const QString picture = QString("ShareView/TabBar/label_%1%2.png").arg(kServices[index].picture, state);
            painter.setOpacity(isTabEnabled(index) ? 1 : 0.4);
            painter.drawPixmap(tabRect(index), resources::pixmap(picture));
        }
    }
};

} // namespace

CServiceTabs::CServiceTabs(QWidget* parent) : QTabWidget(parent)
{
    setObjectName("shareViewTab");
    // The bar has to be replaced before the first tab is added.
    setTabBar(new CPictureTabBar);
    // Makes the bar repaint when the mouse enters or leaves, which the hover pictures depend on.
    tabBar()->setAttribute(Qt::WA_Hover);
    tabBar()->setExpanding(false);
    setUsesScrollButtons(false);
    for (const SService& service : kServices) {
        auto* page = new CServiceTab(this, service);
        const int index = addTab(page, QString());
        // The tab has no text of its own, so the title is given to assistive tools here.
        tabBar()->setAccessibleTabName(index, page->windowTitle());
        connect(page, &CServiceTab::setOtherTabEnabled, this,
                [this, index](bool enabled) { setShareTabEnabled(index, enabled); });
    }
}

CServiceTab& CServiceTabs::tab(int index) const
{
    // The cast holds because the constructor adds nothing but CServiceTab pages; the index must be
    // that of an existing page.
    return *static_cast<CServiceTab*>(widget(index));
}

void CServiceTabs::setShareTabEnabled(int index, bool othersEnabled)
{
    if (othersEnabled)
        m_waiting.remove(index);
    else
        m_waiting.insert(index);

    // Left to itself, the bar would wander through the other pages as its current one is disabled.
    if (!m_waiting.isEmpty() && !m_waiting.contains(currentIndex())) {
        const int waiting = *m_waiting.cbegin();
        // The page may still be disabled by another one's wait, so it is enabled before it becomes
        // current. If page 2 starts to wait while page 0 is shown, page 2 comes to the front and
        // the loop below then disables page 0.
        setTabEnabled(waiting, true);
        setCurrentIndex(waiting);
    }
    for (int page = 0; page < count(); ++page)
        setTabEnabled(page, m_waiting.isEmpty() || m_waiting.contains(page));
}
