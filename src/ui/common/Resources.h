#pragma once

#include <QCursor>
#include <QIcon>
#include <QLocale>
#include <QPixmap>

class QLabel;
class QWidget;

/// The pictures, style sheets and translations that the build packs into "Resources/*.rcc". GUI thread only.
/// A picture is named by its path below ":/res/kestrine/Images/", as "ToolBar/undo.png", or by any whole path.
namespace resources {

/// Registers the bundles, once. Everything else here calls it. False when there is none.
bool registerBundle();

/// Gives the application the dark style, palette and font, and a style sheet of the bundle.
void applyLook(const QString& styleSheet = QStringLiteral("kestrine.qss"));

/// Installs the Chinese translation for a Chinese locale and the English one otherwise, in place of the last.
void installTranslation(const QLocale& locale = QLocale::system());

[[nodiscard]] QString imagePath(const QString& picture);

/// The picture at the screen's density. Lay it out by `deviceIndependentSize()`, not by `size()`.
[[nodiscard]] QPixmap pixmap(const QString& picture);

/// An icon that shows the picture unchanged in every mode: a disabled look is a picture of its own.
[[nodiscard]] QIcon icon(const QString& picture);

/// A mouse pointer of any density. `hotSpot` is in device-independent pixels.
[[nodiscard]] QCursor cursor(const QPixmap& picture, QPoint hotSpot);

/// Puts what a widget shows as a picture into words, for the resting pointer and for screen readers.
void describe(QWidget* widget, const QString& words);

/// A label of the picture's size that shows it. `words` is what the picture says.
QLabel* pictureLabel(QWidget* parent, const QString& objectName, const QString& picture, const QString& words = {});

} // namespace resources
