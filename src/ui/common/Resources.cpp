/*
 * Turns names of bundled pictures, style sheets and translations into Qt objects, and sets the
 * look and language of the application. Paths that start with ":/" lead nowhere until the bundles
 * are registered, so the functions that open them call `registerBundle` first, directly or through
 * `imagePath`. Pictures take one path: `imagePath` completes the name, then `pixmap` chooses the
 * density.
 */
#include "ui/common/Resources.h"

#include "platform/Folders.h"
#include "ui/common/Theme.h"

#include <QApplication>
#include <QDir>
#include <QLabel>
#include <QLibraryInfo>
#include <QPalette>
#include <QResource>
#include <QTranslator>

namespace resources {
namespace {

QString doubleDensityTwin(QString path)
{
    return path.insert(path.lastIndexOf(u'.'), "@2x");
}

QPalette darkPalette()
{
    QPalette palette(theme::kRaised, theme::kPanel);
    // The first `setColor` fills all colour groups, the disabled one included, so the disabled
    // colour has to be set after it.
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText, QPalette::ToolTipText}) {
        palette.setColor(role, theme::kText);
        palette.setColor(QPalette::Disabled, role, theme::kDisabledText);
    }
    palette.setColor(QPalette::Base, theme::kWell);
    palette.setColor(QPalette::AlternateBase, theme::kCanvas);
    palette.setColor(QPalette::ToolTipBase, theme::kBar);
    palette.setColor(QPalette::PlaceholderText, theme::kDisabledText);
    palette.setColor(QPalette::Highlight, theme::kAccent);
    palette.setColor(QPalette::HighlightedText, theme::kOnAccent);
    palette.setColor(QPalette::Link, theme::kAccent);
    return palette;
}

void install(const QString& fileName, const QString& folder)
{
    // The application owns the translator, loaded or not, until `installTranslation` deletes it.
    auto* translator = new QTranslator(qApp);
    if (translator->load(fileName, folder))
        QCoreApplication::installTranslator(translator);
}

} // namespace

bool registerBundle()
{
    // The search runs once and its result is kept, so a bundle that is added later is not noticed
    // while the program runs. `|=` does not stop at the first success, so each bundle gets
    // registered.
    static const bool registered = [] {
        bool any = false;
        for (const QFileInfo& bundle : QDir(platform::resourcePath()).entryInfoList({"*.rcc"}, QDir::Files))
            any |= QResource::registerResource(bundle.filePath());
        return any;
    }();
    return registered;
}

void applyLook(const QString& styleSheet)
{
    registerBundle();
    QFile file(":/res/kestrine/StyleSheets/" + styleSheet);
    const QString sheet = file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
    // Applying the same sheet again would restyle all widgets for nothing. An empty sheet is let
    // through, so the palette, style and font are set even when the file cannot be read.
    if (!sheet.isEmpty() && qApp->styleSheet() == sheet)
        return;
    // A theme plug-in may still be about to set the user's font and colours.
    QCoreApplication::sendPostedEvents();
    // A desktop's icons are made for its own colours. This theme has none, so Qt's are used.
    QIcon::setThemeName("hicolor");
    QIcon::setFallbackThemeName("hicolor");
    QApplication::setStyle("Fusion");
    QApplication::setPalette(darkPalette());
    qApp->setStyleSheet(sheet);
    // Last, since a style sheet brings the desktop's fonts back.
    QApplication::setFont(theme::font());
}

void installTranslation(const QLocale& locale)
{
    registerBundle();
    // Deleting a translator also takes it out of the application, so the old language is gone
    // before the new one comes.
    qDeleteAll(qApp->findChildren<QTranslator*>(Qt::FindDirectChildrenOnly));
    const bool chinese = locale.language() == QLocale::Chinese;
    // Qt's own texts are English already, so only Chinese needs a file for them. The program's
    // file goes in last because Qt searches the newest translator first.
    if (chinese)
        install("qtbase_zh_CN.qm", QLibraryInfo::path(QLibraryInfo::TranslationsPath));
    install(chinese ? "kestrine_zh_CN.qm" : "kestrine_en.qm", ":/res/kestrine/Translations/");
}

QString imagePath(const QString& picture)
{
    registerBundle();
    return QDir::isAbsolutePath(picture) ? picture : ":/res/kestrine/Images/" + picture;
}

QPixmap pixmap(const QString& picture)
{
    const QString path = imagePath(picture);
    // Any ratio above 1 takes the twin, 1.5 as well as 2. Qt reads "@2x" in the file name as a
    // pixel ratio of 2, so a twin 80 pixels wide is laid out as 40.
    if (qApp->devicePixelRatio() > 1 && QFile::exists(doubleDensityTwin(path)))
        return {doubleDensityTwin(path)};
    return {path};
}

QIcon icon(const QString& picture)
{
    const QPixmap shown = pixmap(picture);
    QIcon result;
    // With only the normal mode filled, `QIcon` would make a greyed picture for the disabled one
    // by itself.
    for (const auto mode : {QIcon::Normal, QIcon::Disabled, QIcon::Active, QIcon::Selected})
        result.addPixmap(shown, mode);
    return result;
}

QCursor cursor(const QPixmap& picture, QPoint hotSpot)
{
    // Qt hands X11 the hot spot unscaled.
    if (QGuiApplication::platformName() == "xcb")
        hotSpot *= picture.devicePixelRatio();
    // On X11 a hot spot of (8, 8) in a picture of ratio 2 arrives here as (16, 16); elsewhere it
    // is unchanged.
    return QCursor(picture, hotSpot.x(), hotSpot.y());
}

void describe(QWidget* widget, const QString& words)
{
    widget->setAccessibleName(words);
    widget->setToolTip(words);
}

QLabel* pictureLabel(QWidget* parent, const QString& objectName, const QString& picture, const QString& words)
{
    const QPixmap shown = pixmap(picture);
    auto* label = new QLabel(parent);
    label->setObjectName(objectName);
    describe(label, words);
    label->setPixmap(shown);
    label->setFixedSize(shown.deviceIndependentSize().toSize());
    return label;
}

} // namespace resources
