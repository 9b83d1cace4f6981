#include "ui/shell/WindowPlace.h"

#include "platform/Settings.h"
#include "ui/common/Desktop.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

using platform::CSettings;
namespace setting = platform::setting;

namespace window_place {
namespace {

constexpr QSize kLeastSize(1136, 700);

/// What `screen` has for a window, without its frame. The frame is only known once it is drawn, and Wayland does not
/// tell which part of the screen is taken by panels.
QSize freeSize(const QScreen& screen)
{
    constexpr int kTitleBar = 50;
    constexpr int kPanels = 50;
    const bool panelsUnknown = screen.availableGeometry() == screen.geometry() && desktop::isWayland();
    return screen.availableSize() - QSize(0, panelsUnknown ? kTitleBar + kPanels : kTitleBar);
}

/// What does not fit gets clearly smaller than the screen: some desktops enlarge a window that nearly fills it.
QSize fitted(const QSize& wanted, const QScreen& screen)
{
    const QSize free = freeSize(screen);
    return {wanted.width() <= free.width() ? wanted.width() : free.width() * 9 / 10,
            wanted.height() <= free.height() ? wanted.height() : free.height() * 9 / 10};
}

} // namespace

QSize leastSize(const QWidget& window)
{
    // It has the size that its screen gives it. A larger least size, which comes first when a screen grows, ends that.
    if (window.isMaximized() || window.isFullScreen())
        return {1, 1};
    return fitted(kLeastSize, *window.screen());
}

void restore(QWidget& window)
{
    const CSettings settings;
    if (settings.value(setting::kWindowMaximized).toBool()) {
        window.resize(fitted(window.size(), *window.screen()));
        window.setWindowState(Qt::WindowMaximized);
        return;
    }
    QRect place = settings.value(setting::kWindowGeometry, QRect(0, 0, 800, 600)).toRect();
    place.setSize(place.size().expandedTo(leastSize(window)));
    const QScreen* screen = QGuiApplication::screenAt(place.center());
    if (!screen)
        screen = QGuiApplication::primaryScreen();
    if (const QRect available = screen->availableGeometry(); !available.contains(place)) {
        place.setSize(fitted(place.size(), *screen));
        place.moveTo(std::clamp(place.x(), available.x(), available.x() + available.width() - place.width()),
                     std::clamp(place.y(), available.y(), available.y() + freeSize(*screen).height() - place.height()));
    }
    window.move(place.topLeft());
    window.resize(place.size());
}

void remember(const QWidget& window)
{
    CSettings settings;
    // Moving a window places its frame.
    settings.setValue(setting::kWindowGeometry, QRect(window.pos(), window.size()));
    settings.setValue(setting::kWindowMaximized, window.isMaximized());
}

} // namespace window_place
