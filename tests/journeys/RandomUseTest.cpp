/*
 * Plays hundreds of random events on the main window and checks it whenever it has come to rest.
 * The test hands bursts of act() to watch(), which runs them, waits until the window settles and
 * then checks that no work went away unasked and that the controls fit the state. Dialogs that
 * come up meanwhile go to answer(), which picks a reply and records what was saved or given up.
 * When the window claims to be unmodified, the record in kept has to hold what is shown. The
 * choices come from one generator, so a seed gives the same series of numbers again.
 */
#include "Journey.h"

#include "KeptPictures.h"
#include "support/codec/PictureFiles.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/flows/PictureOpener.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/CompareSrcWidget.h"
#include "ui/view/RenderViewWidget.h"

#include <QAction>
#include <QFileDialog>
#include <QMimeData>
#include <QScrollArea>
#include <QToolButton>
#include <QWindow>

#include <random>

using enum ECommand;
using enum EAnswer;

namespace {

constexpr int kDefaultEventCount = 600;
// From this many events on, a run must also have taken each step that expectToHaveBeenEverywhere()
// lists; the default run is too short to demand that.
constexpr int kLongRunEventCount = 10000;
constexpr int kPagesInARow = 3;
constexpr int kMenuPatienceMs = 500;
constexpr int kRememberedEvents = 25;

// A tool button goes by the name of its action, and an object without a name by its class, so a
// line of the diary does not end up without a subject.
QString nameOf(const QObject& object)
{
    if (const auto* button = qobject_cast<const QToolButton*>(&object); button && button->defaultAction())
        return button->defaultAction()->objectName();
    return object.objectName().isEmpty() ? object.metaObject()->className() : object.objectName();
}

// Builds the key of `reached`, such as "apply on tab 2". Both the counting and the final check go
// through here, so their keys cannot drift apart.
QString placeOf(const QString& step, EToolTab tab)
{
    return QString("%1 on tab %2").arg(step).arg(tab);
}

/// What can be clicked, dragged or typed into.
QList<QWidget*> controlsIn(const QWidget& area)
{
    QList<QWidget*> controls = area.findChildren<QWidget*>();
    controls.removeIf([&](const QWidget* widget) {
        const bool isControl = widget->inherits("QAbstractButton") || widget->inherits("QAbstractSlider") ||
                               widget->inherits("QLineEdit") || widget->inherits("QComboBox");
        // Qt's own class names start with Q, so another first letter marks a widget of the
        // application. Mouse tracking adds plain widgets that follow the pointer.
        const bool isCustom = widget->metaObject()->className()[0] != 'Q' || widget->hasMouseTracking();
        // A dialog can be a child of the area and still be a window of its own; such widgets are
        // left to otherWindow().
        return !widget->isVisible() || !widget->isEnabled() || widget->window() != area.window() ||
               !(isControl || isCustom);
    });
    return controls;
}

/// An impatient user who clicks anything, seldom waits, and answers every question at random. Clicks and keys enter
/// at the window, as the window system's do: they go to whatever is on top or has the focus.
class RandomUse : public Journey
{
protected:
    // The flag is 0 unless it is given, so ordinary runs draw the same numbers each time.
    RandomUse() : random(static_cast<unsigned>(GTEST_FLAG_GET(random_seed)))
    {
        // The order matters: the first two files are the pair for a merge and the last is the raw
        // picture for the develop page. One file is damaged on purpose, to bring up the failure
        // notes.
        files = {picture("in/a.png", test::photoLike(300, 200)), picture("in/b.png", test::photoLike(300, 200) / 2),
                 picture("in/c.jpg", test::photoLike(900, 1400)), folder.write("in/d.jpg", "damaged"),
                 picture("tiny.png", test::gradient(7, 3)),
                 // Wide enough for the develop page to show a reduced copy.
                 folder.write("in/e.dng", test::dngOf(test::gradient(1560, 160)))};
        dialogs.improvise = [this](const QDialog& dialog) { answer(dialog); };
        // The path of an export is seen only in the request to the client. It waits in exportPath
        // until a note tells whether the saving worked.
        QObject::connect(&spy.client, &ZOR::CIPClient::requested, &kept, [this](const ZOR::SClientRequest& request) {
            if (request.cmdId == ZOR::kCmdSave)
                exportPath = request.path;
        });

        // Some menus do not return from the click that opens them.
        menuCloser.callOnTimeout([] {
            // The list of a combo box is a popup as well, but no QMenu, and is left open.
            if (QWidget* menu = QApplication::activePopupWidget(); menu && menu->inherits("QMenu"))
                menu->close();
        });
        menuCloser.start(kMenuPatienceMs);
    }

    void TearDown() override
    {
        if (HasFailure())
            ADD_FAILURE() << "the last events:\n" << diary.join('\n').toStdString();
    }

    // Gives 0 to count - 1. The count must be above 0, as a remainder by zero is undefined;
    // oneOf() therefore needs a list that is not empty.
    int below(qsizetype count) { return static_cast<int>(random() % count); }

    template <class Value>
    Value oneOf(const QList<Value>& values)
    {
        return values[below(values.size())];
    }

    void note(const QString& event)
    {
        diary
            << QString("%1, tab %2%3: %4").arg(events).arg(shell().tab()).arg(shell().isBusy() ? ", busy" : "", event);
        if (diary.size() > kRememberedEvents)
            diary.removeFirst();
    }

    void answer(const QDialog& dialog)
    {
        // Yes and No come up twice in five each, Cancel once in five.
        const EAnswer choice = oneOf<EAnswer>({Yes, Yes, No, No, Cancel});
        note(QString("%1 gets answer %2").arg(dialog.metaObject()->className()).arg(int(choice)));
        if (const auto* box = qobject_cast<const CInformationDlg*>(&dialog)) {
            const bool isQuestion = test::child(*box, "yes_btn").isVisible();
            // A box without a visible Yes button can only be confirmed. In a question box Cancel
            // turns into No.
            dialogs.expectNote(ENote(box->note()), !isQuestion ? Ok : choice == Yes ? Yes : No);
            if (box->note() == kNoteSaved || box->note() == kNoteSavedWithoutEdits)
                noteExport();
            // A path left behind would be credited to the next export that asks nothing of the
            // client.
            if (box->note() == kNoteSaveFailed)
                exportPath.clear();
            // A merge that fails has made nothing to lose.
            mayLoseWork |= box->note() == kNoteSaved || (box->note() == kNoteCannotLoad && shell().tab() == kTabHdr);
        } else if (const auto* chooser = qobject_cast<const QFileDialog*>(&dialog)) {
            // An empty list stands for a chooser that was cancelled.
            dialogs.expectFileDialog(choice == Cancel ? QStringList() : choiceFor(*chooser));
        } else {
            // No gives the edits up, so the modified mark may go out without a fault.
            mayLoseWork |= choice == No;
            // The save question decides nothing about applying, and Cancel leaves the edits as
            // they were, so neither counts as a step.
            if (!dialog.inherits("CIsSave") && choice != Cancel)
                reach(choice == Yes ? "apply" : "discard");
            dialog.inherits("CIsSave") ? dialogs.expectSaveQuestion(choice) : dialogs.expectApplyQuestion(choice);
        }
    }

    void reach(const QString& step) { ++reached[placeOf(step, shell().tab())]; }

    void noteExport()
    {
        // The colour-splash and collage pages write no Radiance file, and ask nothing of the client.
        const QString path = std::exchange(exportPath, {});
        // An empty path counts as a plain export. The exchange above has already emptied
        // exportPath, so no path is noted twice.
        reach(path.endsWith(".hdr") ? "Radiance export" : "export");
        kept.noteExport(path);
    }

    QStringList choiceFor(const QFileDialog& chooser)
    {
        // The random number makes a clash of names unlikely. The Radiance suffix is listed twice
        // to come up in two of five, and a name without a suffix is tried too.
        if (chooser.acceptMode() == QFileDialog::AcceptSave)
            return {folder.path(QString::number(random()) + oneOf<QString>({"", ".png", ".tif", ".hdr", ".hdr"}))};
        if (chooser.fileMode() == QFileDialog::Directory)
            return {folder.path("in")};
        // Half the time the merge pair is chosen together, otherwise any one file, which may be
        // the damaged one.
        return below(2) ? files.first(2) : QStringList{oneOf(files)};
    }

    // Returns a point in the coordinates of the window, not of the widget. The + 1 lets it fall
    // just past the edge: a widget 100 wide gives 0 to 100, though its last pixel is 99. The clamp
    // then keeps it inside the window, which must be at least 2 pixels wide and high for the
    // bounds to be in order.
    QPoint anywhereIn(const QWidget& widget)
    {
        const QWidget* top = widget.window();
        const QPoint point = widget.mapTo(top, QPoint(below(widget.width() + 1), below(widget.height() + 1)));
        return {std::clamp(point.x(), 1, top->width() - 1), std::clamp(point.y(), 1, top->height() - 1)};
    }

    void clickOn(QWidget& widget, Qt::MouseButton button = Qt::LeftButton)
    {
        // Noted before the click, which may open a dialog and return only after its answer has
        // been noted.
        note("click " + nameOf(widget));
        QTest::mouseClick(widget.window()->windowHandle(), button, {}, anywhereIn(widget));
    }

    void dragFrom(QWidget& widget)
    {
        note("drag " + nameOf(widget));
        QWindow* top = widget.window()->windowHandle();
        // One drag in five may end anywhere in the window, so that releases outside the widget
        // occur as well.
        const QPoint way[] = {anywhereIn(widget), anywhereIn(widget), anywhereIn(below(5) ? widget : *widget.window())};
        QTest::mousePress(top, Qt::LeftButton, {}, way[0]);
        QTest::mouseMove(top, way[1]);
        // Lets the widget handle the press and the first move before the second move arrives.
        QCoreApplication::processEvents();
        QTest::mouseMove(top, way[2]);
        QTest::mouseRelease(top, Qt::LeftButton, {}, way[2]);
    }

    void turnWheelOver(QWidget& widget)
    {
        note("wheel over " + nameOf(widget));
        const QPoint point = anywhereIn(widget);
        // 120 is one notch of an ordinary wheel, here up or down with equal chance.
        QWheelEvent wheel(point, widget.window()->mapToGlobal(point), {}, {0, below(2) ? 120 : -120}, {}, {},
                          Qt::NoScrollPhase, false);
        QApplication::sendEvent(widget.window()->windowHandle(), &wheel);
    }

    void type(QWidget& top, const QString& keys)
    {
        note("keys " + keys);
        // Keys go to whatever has the focus, so the window has to be active before the first one
        // is sent.
        top.activateWindow();
        QCoreApplication::processEvents();
        // Each part between spaces is pressed on its own: "Ctrl+A 4 7" makes three key sequences.
        for (const QString& key : keys.split(' '))
            QTest::keySequence(top.windowHandle(), QKeySequence(key));
    }

    void pressAKey()
    {
        // Undo fills three of the thirty places, so that edits are often taken back.
        type(*window, oneOf<QString>({"Ctrl+O", "Ctrl+Shift+O", "Ctrl+Shift+N", "Ctrl+Shift+S", "Ctrl+N", "Ctrl+E",
                                      "Ctrl+Z", "Ctrl+Z",       "Ctrl+Z",       "Ctrl+Shift+Z", "Ctrl+R", "Ctrl+L",
                                      "Ctrl+I", "Ctrl+Shift+F", "Shift+C",      "Ctrl+-",       "Ctrl+=", "Ctrl+Tab",
                                      "Left",   "Right",        "Up",           "Down",         "PgUp",   "End",
                                      "Tab",    "Space",        "Return",       "Esc",          "Del",    "7"}));
    }

    void useAControlOf(QWidget& area)
    {
        const QList<QWidget*> controls = controlsIn(area);
        QWidget& control = controls.isEmpty() ? area : *oneOf(controls);
        // Walks outwards through all the scroll areas around the control; one that stayed scrolled
        // away could not be hit by a click at the window.
        for (QWidget* parent = control.parentWidget(); parent; parent = parent->parentWidget()) {
            if (auto* scroller = qobject_cast<QScrollArea*>(parent))
                scroller->ensureWidgetVisible(&control);
        }
        if (control.inherits("QLineEdit")) {
            clickOn(control);
            // The space between the digits is for type(), which splits there. "Ctrl+A - 4 7
            // Return" replaces the text with -47; one time in three a further 0 comes instead of
            // Return and the entry stays unconfirmed.
            const QString digits = QString("%1 %2").arg(below(10)).arg(below(10));
            type(*area.window(), "Ctrl+A " + oneOf<QString>({"", "- ", "1 "}) + digits + (below(3) ? " Return" : " 0"));
        } else if (below(12) == 0) {
            // One turn in twelve goes to the wheel. Of the rest, buttons are always clicked, while
            // other controls are dragged two times in three.
            turnWheelOver(control);
        } else if (control.inherits("QAbstractButton") || below(3) == 0) {
            clickOn(control);
        } else {
            dragFrom(control);
        }
    }

    // The collage and colour-splash pages have a centre widget of their own; the other pages share
    // the view.
    QWidget& centre() const
    {
        if (shell().tab() == kTabCollage)
            return *shell().collage->getSpliceView();
        return shell().tab() == kTabColorSplash ? static_cast<QWidget&>(*shell().canvas) : *shell().view;
    }

    void useTheCentre()
    {
        // Out of ten, one is a wheel turn, one a click, one a double click, three use a control
        // within the centre and four are drags.
        switch (below(10)) {
        case 0:
            return turnWheelOver(centre());
        case 1:
            return clickOn(centre(), below(2) ? Qt::LeftButton : Qt::RightButton);
        case 2:
            note("double click");
            return QTest::mouseDClick(window->windowHandle(), Qt::LeftButton, {}, anywhereIn(centre()));
        case 3:
        case 4:
        case 5:
            return useAControlOf(centre());
        default:
            return dragFrom(centre());
        }
    }

    void dropSomething()
    {
        note("drop");
        QMimeData data;
        // Three collage drops in four come from the thumbnail strip. The test for an empty strip
        // must come before oneOf(), which cannot choose from nothing.
        if (shell().tab() == kTabCollage && !shell().strip->isEmpty() && below(4) != 0) {
            data.setImageData(oneOf(shell().strip->items())->getIconimg());
            data.setText("fromthumbnail");
        } else {
            data.setUrls({QUrl::fromLocalFile(oneOf(files))});
        }
        // anywhereIn() answers in window coordinates, while the drop needs those of the centre
        // widget.
        test::dropOn(centre(), centre().mapFrom(window.get(), anywhereIn(centre())), data);
    }

    /// Chance alone hardly ever gets this far.
    void mergeTwoPhotos()
    {
        note("merge");
        // Empties the set first, so that it does not grow with each merge of a long run.
        shell().view->clearHDR();
        drop(files.first(2));
        clickOn(test::child(centre(), "startMergeHDRPushButton"));
    }

    /// Nor does it carry one picture through several pages and exports. The questions are still answered at random.
    void workThroughSomePages()
    {
        for (int page = 0; page < kPagesInARow; ++page) {
            // Without a picture the develop page would have nothing to edit or export, so the raw
            // file is opened first.
            if (shell().tab() == kTabDevelop && !shell().state.hasPicture)
                stepPatiently("develop", [this] { shell().opener->openFile({files.last()}); });
            if (shell().view->HDRIsVisible())
                stepPatiently("a set", [this] { mergeTwoPhotos(); });
            stepPatiently("edit", [this] { editThePicture(); });
            if (below(2))
                stepPatiently("export", [this] { shell().commands->action(Export)->trigger(); });
            // Quick adjust and effects are listed twice and so are chosen two times in nine each.
            const auto tab = oneOf<EToolTab>({kTabQuickAdjust, kTabQuickAdjust, kTabEffects, kTabEffects, kTabTiltShift,
                                              kTabColorSplash, kTabFineAdjust, kTabHdr, kTabDevelop});
            stepPatiently("change page", [&] { shell().commands->moduleAction(tab)->trigger(); });
        }
    }

    void editThePicture()
    {
        if (!shell().state.hasPicture)
            return;
        // Takes the first control that the page offers: the enhancer half the time where there is
        // one, then the saturation from -100 to 99, then the first slider of the effects page, and
        // anything in the panel otherwise.
        if (auto* enhancer = panel().findChild<QWidget*>("EnhancerRadioButton"); enhancer && below(2))
            clickOn(*enhancer);
        else if (panel().findChild<QSlider*>("saturationSlider"))
            test::dragSlider(panel(), "saturationSlider", below(200) - 100);
        else if (shell().tab() == kTabEffects)
            panel().findChild<QSlider*>()->setValue(below(100));
        else
            useAControlOf(panel());
    }

    void stepPatiently(const QString& name, const std::function<void()>& step)
    {
        // Steps are skipped after a failure, which keeps the diary at the fault, and while another
        // window is open, which might be in the way.
        if (HasFailure() || otherWindow())
            return;
        ++events;
        note(name);
        // Each step is watched by itself, so the window has settled and been checked before the
        // next one starts.
        watch(step);
    }

    /// No button leads to these.
    void useAnUnplacedAction()
    {
        const CCommands& commands = *shell().commands;
        QAction* action = oneOf<QAction*>({commands.moduleAction(kTabBrowse), commands.moduleAction(kTabFineAdjust),
                                           commands.action(Apply), commands.action(ResetAll), commands.action(Save)});
        note(nameOf(*action));
        // An action that is hidden on the current page could not be used, so it is noted but not
        // triggered.
        if (action->isVisible())
            action->trigger();
    }

    /// A list, the comparison, the preferences, the collage's tool box and the like.
    QWidget* otherWindow()
    {
        QList<QWidget*> windows = QApplication::topLevelWidgets();
        windows.removeIf([&](const QWidget* top) { return top == window.get() || !top->isVisible(); });
        // Qt lists its windows in no fixed order. Sorting them by name keeps the random choice the
        // same for the same seed.
        std::ranges::sort(windows, {}, [](const QWidget* top) { return nameOf(*top); });
        return windows.isEmpty() ? nullptr : oneOf(windows);
    }

    void act()
    {
        ++events;
        // The bands are cumulative: 10 to 34 is the panel, 35 to 54 the centre, and so on. A merge
        // that is not possible falls through to the next band, so a 5 then uses the panel.
        const int kind = below(100);
        const int angle = shell().view->m_iRotateAngle;
        QWidget* other = otherWindow();
        // A modal window blocks the main one, so it is always sent Esc. Any other window gets Esc
        // one time in eight and is otherwise used two times in three.
        if (other && (other->isModal() || below(8) == 0)) {
            type(*other, "Esc");
        } else if (other && below(3) != 0) {
            useAControlOf(*other);
        } else if (kind < 10 && shell().view->HDRIsVisible() && !shell().isBusy()) {
            mergeTwoPhotos();
        } else if (kind < 35) {
            useAControlOf(panel());
        } else if (kind < 55) {
            useTheCentre();
        } else if (kind < 67) {
            pressAKey();
        } else if (kind < 78) {
            useAControlOf(shell().strip->isVisible() ? static_cast<QWidget&>(*shell().strip) : *window);
        } else if (kind < 84) {
            useAControlOf(test::child(*window, "m_pMainToolBar"));
        } else if (kind < 93) {
            useAControlOf(test::child(*window, below(4) ? "m_pStatusTextToolBar" : "m_pSubToolBar"));
        } else if (kind < 97) {
            // While the window is busy, 99 triggers an action too, so that no resize happens then.
            dropSomething();
        } else if (kind < 99 || shell().isBusy()) {
            useAnUnplacedAction();
        } else {
            note("resize");
            window->showNormal();
            // Gives a width of 1136 to 1535 and a height of 700 to 899, with half of the heights
            // at exactly 700.
            window->resize(1136 + below(400), 700 + below(2) * below(200));
        }
        // Compared after the event, because a turn can come from a key, a button or a menu. The
        // flag gathers over a whole burst.
        turned |= angle != shell().view->m_iRotateAngle;
        QCoreApplication::processEvents();
    }

    /// Checks the window once it has come to rest after `use`.
    void watch(const std::function<void()>& use)
    {
        // Both values must be set before `use` runs: the answers given meanwhile may raise
        // mayLoseWork, and hadWork has to tell the state before them.
        const bool hadWork = window->isWindowModified();
        mayLoseWork = false;
        use();
        settle();

        // Work that was there may lose its mark only when an answer or a note has allowed it.
        EXPECT_TRUE(!hadWork || window->isWindowModified() || mayLoseWork);
        if (!window->findChild<CCompareSrcWidget*>()->isVisible())
            expectASoundWindow();
        expectNothingToLoseWithoutAQuestion();
    }

    void expectNothingToLoseWithoutAQuestion()
    {
        // Taken down before the early return, so a turn counts only for the check that follows it.
        const bool afterATurn = std::exchange(turned, false);
        if (window->isWindowModified())
            return;
        if (afterATurn)
            kept.noteTurn();
        EXPECT_TRUE(kept.holdsWhatIsShown()) << "the window would close unasked on a picture that no file holds";
    }

    void expectToHaveBeenEverywhere() const
    {
        for (const EToolTab tab : {kTabQuickAdjust, kTabEffects, kTabHdr, kTabDevelop}) {
            // Four pages with four steps each make sixteen places, and a single missing one fails
            // the run.
            for (const QString step : {"apply", "discard", "export", "Radiance export"})
                EXPECT_TRUE(reached.contains(placeOf(step, tab))) << qPrintable(placeOf(step, tab));
        }
    }

    void expectASoundWindow()
    {
        const bool hasPicture = shell().state.hasPicture;
        EXPECT_TRUE(isEnabled(OpenFile));
        EXPECT_TRUE(shell().commands->moduleAction(shell().tab())->isChecked());
        EXPECT_EQ(isEnabled(ZoomFit), hasPicture);
        // The canvas must be empty exactly when there is no picture. The view of the other pages
        // is held to less: it must show something when there is a picture, and may keep an image
        // when there is none.
        if (shell().tab() == kTabColorSplash)
            EXPECT_EQ(shell().canvas->shownImage().isNull(), !hasPicture);
        else
            EXPECT_TRUE(!hasPicture || !shell().view->m_imgShow.isNull());
    }

    std::mt19937 random;
    QStringList files;
    QStringList diary;
    QTimer menuCloser;
    int events = 0;
    /// The user has saved the work, or has given it up.
    bool mayLoseWork = false;
    bool turned = false;
    // Where the client was last asked to save; emptied once the export is noted or has failed.
    QString exportPath;
    // Exists before the body of the constructor runs, which connects the client's signal to it.
    test::CKeptPictures kept{shell(), folder.path("scratch.bmp")};
    /// How often each step that decides about saving was taken.
    QMap<QString, int> reached;
};

} // namespace

// Other runs: SOLVANE_RANDOM_EVENTS=20000 journeys_tests --gtest_filter='RandomUse.*' --gtest_random_seed=N
TEST_F(RandomUse, NeverHangsAndNeverLosesWorkUnasked)
{
    // Gives 0 when the variable is unset or no number, and the default count then applies.
    const int wanted = qEnvironmentVariableIntValue("SOLVANE_RANDOM_EVENTS");
    openFolder(folder.path("in"));
    // Stops at the first failure, so that the diary ends with the events that led to it.
    while (events < (wanted > 0 ? wanted : kDefaultEventCount) && !HasFailure()) {
        watch([this] {
            // below(4) gives 0 to 3 and the loop includes 0, so one to four events come before the
            // window may rest.
            for (int burst = below(4); burst >= 0; --burst)
                act();
        });
        if (below(15) == 0)
            workThroughSomePages();
    }
    // Puts the counts into the test report, where a short run shows which steps it missed.
    for (const auto& [place, count] : reached.asKeyValueRange())
        RecordProperty(place.toStdString(), count);
    if (events >= kLongRunEventCount)
        expectToHaveBeenEverywhere();
}
