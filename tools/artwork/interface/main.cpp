// Draws the interface pictures and packs them with the style sheets and the translations.
//
//   artwork_interface STAGE                    writes STAGE/Resources/interface.rcc
//   artwork_interface --sheet OUT.png [AREA]   writes a contact sheet of all tables, or of one

#include "Bundle.h"
#include "ContactSheet.h"

#include <QGuiApplication>

#include <cstdio>

using namespace artwork;

namespace {

QList<SPicture> readTables(const QString& area)
{
    const QDir folder(SOLVANE_SOURCE "/tools/artwork/interface/tables");
    QList<SPicture> pictures;
    for (const QFileInfo& file : folder.entryInfoList({area + ".pictures"}, QDir::Files, QDir::Name))
        pictures << readTable(file.fileName(), readText(file.filePath()));
    return pictures;
}

void report(const CArtworkError& error)
{
    std::fprintf(stderr, "error: %s\n", error.what());
}

/// Goes on past a bad picture, so that one run names them all.
bool writeBundle(const QString& stage)
{
    CBundle bundle;
    bool allDrawn = true;
    for (const SPicture& picture : readTables("*")) {
        try {
            bundle.addPicture(picture);
        } catch (const CArtworkError& error) {
            report(error);
            allDrawn = false;
        }
    }
    if (!allDrawn)
        return false;
    bundle.addStyleSheets(QDir(SOLVANE_SOURCE "/data/styles"));
    bundle.addTranslations(QDir(SOLVANE_SOURCE "/data/translations"), SOLVANE_LRELEASE);
    bundle.write(stage + "/Resources/interface.rcc", SOLVANE_RCC);
    return true;
}

} // namespace

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const QStringList arguments = QGuiApplication::arguments().mid(1);
    try {
        if (arguments.size() >= 2 && arguments[0] == "--sheet")
            return contactSheet(readTables(arguments.value(2, "*"))).save(arguments[1]) ? 0 : 1;
        if (arguments.size() == 1)
            return writeBundle(arguments[0]) ? 0 : 1;
        throw CArtworkError("usage: artwork_interface STAGE | --sheet OUT.png [AREA]");
    } catch (const CArtworkError& error) {
        report(error);
        return 1;
    }
}
