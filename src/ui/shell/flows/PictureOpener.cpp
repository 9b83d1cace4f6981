/*
 * Fills the strip from dialogs, folders, drops and the remembered list. Opening goes through
 * loadImages(), which empties the strip first, while adding goes through addImages(), which
 * extends it or, when it is empty, may import as well. Both ways end in extendStrip(), which
 * stores the strip's paths for openRecentlyFile(). Commands that could cost unsaved work are
 * requested from the save question, and the handlers registered in the constructor do the work.
 * Dropped or added files wait in m_listDropFiles meanwhile.
 */
#include "ui/shell/flows/PictureOpener.h"

#include "ui/common/FileDialog.h"
#include "ui/common/PictureFormats.h"
#include "ui/shell/MainWindow.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/flows/PictureNavigator.h"
#include "ui/shell/flows/PictureSaver.h"
#include "ui/shell/flows/SaveQuestion.h"
#include "ui/shell/strip/ThumbnailCache.h"
#include "ui/shell/strip/ThumbnailLoader.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QDir>

#include <algorithm>

using platform::CSettings;
namespace setting = platform::setting;

namespace {

// Lists only the files directly in the folder, without subfolders, sorted by name regardless of
// case, so "b" comes after "A".
QStringList picturesIn(const QDir& folder, bool withOrdinary)
{
    QStringList paths;
    const QStringList patterns = formats::namePatterns(withOrdinary);
    for (const QString& name : folder.entryList(patterns, QDir::Files, QDir::Name | QDir::IgnoreCase))
        paths << folder.filePath(name);
    return paths;
}

// Serves as the removal test in askForFiles(): camera raw and HDR files stay, and other kinds are
// taken out.
bool isNotDeveloped(const QString& path)
{
    const formats::EKind kind = formats::kindOf(path);
    return kind != formats::EKind::CameraRaw && kind != formats::EKind::Hdr;
}

} // namespace

CPictureOpener::CPictureOpener(SShell& shell) : CShellPart(shell)
{
    CSaveQuestion& question = *shell.saveQuestion;
    question.define(EPendingAction::OpenFiles, [this](ActionLabel*) { openFile(); });
    question.define(EPendingAction::OpenFolder, [this](ActionLabel*) { openDir(); });
    question.define(EPendingAction::OpenRecentFiles, [this](ActionLabel*) { openRecentlyFile(); });
    question.define(EPendingAction::AddDroppedFiles, [this](ActionLabel*) { DropUpdate(); });
}

void CPictureOpener::onOpenFile()
{
    m_shell.window->hideImageInfo();
    m_shell.saveQuestion->request(EPendingAction::OpenFiles);
}

void CPictureOpener::onOpenDir()
{
    m_shell.window->hideImageInfo();
    m_shell.saveQuestion->request(EPendingAction::OpenFolder);
}

void CPictureOpener::onAddFiles()
{
    m_shell.window->hideImageInfo();
    // Unlike opening, the dialog comes before any question, because files added to a filled strip
    // replace nothing. On the colour-splash and photo-composing pages they join even an empty
    // strip without an import.
    const QStringList paths = askForFiles(CMainWindow::tr("Add Files"));
    addImages(paths, !m_shell.kind().composesPhotos && m_shell.tab() != kTabColorSplash);
}

void CPictureOpener::onDropUpdate(const QStringList& paths)
{
    // Files dropped while the window is busy are not kept for later; the user has to drop them
    // again.
    if (m_shell.isBusy())
        m_shell.workspace->letUserWait();
    else
        addImages(paths, !m_shell.kind().composesPhotos);
}

bool CPictureOpener::openFile()
{
    const QStringList paths = askForFiles(CMainWindow::tr("Open File"));
    if (paths.isEmpty())
        return false;
    openFile(paths);
    return true;
}

void CPictureOpener::openFile(const QStringList& paths)
{
    // A single file needs no strip to choose from, so the strip is asked for only from two files
    // on.
    loadImages(paths, paths.size() > 1);
}

bool CPictureOpener::openDir(QString folder)
{
    if (folder.isEmpty()) {
        folder = askForFolder(window(), CMainWindow::tr("Open Folder"), startFolder(setting::kLastOpenDir));
    }
    if (folder.isEmpty())
        return false;

    // Reached only once a folder is certain, so a cancelled dialog leaves the cache, the settings
    // and the strip as they were.
    thumbnail_cache::clear();
    CSettings settings;
    settings.setValue(setting::kLastOpenDir, folder);
    // Records that the last opening was of a folder; askForFiles() stores false for files.
    settings.setValue(setting::kRecentlyFileFlag, true);
    loadImages(picturesIn(folder, m_shell.kind().opensOrdinaryPictures), true);
    return true;
}

void CPictureOpener::openRecentlyFile()
{
    loadImages(CSettings().value(setting::kLastLoadImages).toStringList(), m_shell.strip->isVisible());
}

void CPictureOpener::DropUpdate()
{
    // Taking the list empties the member, so a second call finds nothing and returns.
    const QStringList paths = std::exchange(m_listDropFiles, {});
    if (paths.isEmpty())
        return;
    // The old count is the index of the first new item: 0 for an empty strip, 3 when three
    // pictures were there. It must be read before the strip grows.
    const qsizetype first = m_shell.strip->items().size();
    extendStrip(paths);
    m_shell.workspace->showStrip(true);
    m_shell.navigator->changImage(m_shell.strip->items()[first]);
}

QStringList CPictureOpener::askForFiles(const QString& caption)
{
    const QString start = startFolder(setting::kLastOpenPath);
    // Thumbnail loading rests while the dialog is open and must be resumed on both outcomes, hence
    // before the result is looked at.
    m_shell.thumbnails->setPaused(true);
    const bool withOrdinary = m_shell.kind().opensOrdinaryPictures;
    QStringList paths = ::askForFiles(window(), caption, start, formats::dialogFilter(withOrdinary));
    m_shell.thumbnails->setPaused(false);

    // The path is remembered before unsuitable files are removed, so the next dialog starts there
    // even if none of them remains.
    if (!paths.isEmpty()) {
        CSettings settings;
        settings.setValue(setting::kLastOpenPath, paths.first());
        settings.setValue(setting::kRecentlyFileFlag, false);
    }
    // A name can be typed whatever the filter shows.
    if (!withOrdinary && paths.removeIf(isNotDeveloped) > 0)
        showNote(kNoteCannotLoad);
    // Empty after a cancel, and also when every chosen file was removed; openFile() treats both
    // alike and leaves the strip alone.
    return paths;
}

void CPictureOpener::loadImages(const QStringList& paths, bool showStrip)
{
    const bool composes = m_shell.kind().composesPhotos;
    // The saver, the merge set and the view let go of the old pictures before the strip is
    // cleared, so that none of them still refers to an item of the old strip.
    m_shell.saver->forgetTarget();
    m_shell.mergeSet->forgetItems();
    m_shell.view->setCurrentLableNull();
    m_shell.strip->clearMinimapList();
    // Where nothing is imported, even a single photo shows only in the strip.
    m_shell.workspace->showStrip(showStrip || composes);
    extendStrip(paths);

    // The HDR tab starts a set even from an empty list. Elsewhere an empty list resets the
    // toolbar, which also keeps first() from being called on an empty strip.
    if (m_shell.tab() == kTabHdr)
        m_shell.mergeSet->startNewSet();
    else if (!composes && paths.isEmpty())
        m_shell.workspace->initToolBar();
    else if (!composes)
        m_shell.navigator->changImage(m_shell.strip->items().first());
}

void CPictureOpener::addImages(const QStringList& paths, bool importIntoEmptyStrip)
{
    if (paths.isEmpty())
        return;
    const QStringList known = m_shell.strip->paths();
    // One known picture refuses the whole batch: with b in the strip, adding a, b and c adds none
    // of them.
    if (std::ranges::any_of(paths, [&](const QString& path) { return known.contains(path); })) {
        showNote(kNoteSamePicture);
        return;
    }
    if (known.isEmpty() && importIntoEmptyStrip) {
        // An empty strip can still have work to lose: a merge or a collage needs none.
        m_listDropFiles = paths;
        m_shell.saveQuestion->request(EPendingAction::AddDroppedFiles);
        return;
    }
    m_shell.strip->scrollToEnd();
    extendStrip(paths);
    m_shell.workspace->showStrip(true);
    m_shell.commands->setSteps(m_shell.workspace->steps());
}

// Stores the whole strip and not just the new paths, so the remembered list matches what is shown
// after an opening as well as after an addition.
void CPictureOpener::extendStrip(const QStringList& paths)
{
    m_shell.strip->append(paths);
    CSettings().setValue(setting::kLastLoadImages, m_shell.strip->paths());
}
