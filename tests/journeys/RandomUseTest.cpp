#include "Journey.h"

#include "support/codec/PictureFiles.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/CompareSrcWidget.h"
#include "ui/view/FullScreenWidget.h"

#include <QAction>
#include <QFileDialog>

#include <random>

using enum ECommand;
using enum EAnswer;

namespace {

/// An impatient user who clicks anything, seldom waits, and answers every question at random.
class RandomUse : public Journey
{
protected:
    RandomUse() : random(static_cast<unsigned>(GTEST_FLAG_GET(random_seed)))
    {
        files = {picture("in/a.png", test::photoLike(300, 200)), picture("in/b.png", test::photoLike(300, 200) / 2),
                 picture("in/c.jpg", test::photoLike(900, 1400)), folder.write("in/d.jpg", "damaged"),
                 folder.write("in/e.dng", test::dngOf(test::gradient(240, 160)))};
        dialogs.improvise = [this](const QDialog& dialog) { answer(dialog); };
    }

    int below(qsizetype count) { return static_cast<int>(random() % count); }

    template <class Value>
    Value oneOf(const QList<Value>& values)
    {
        return values[below(values.size())];
    }

    void answer(const QDialog& dialog)
    {
        asked = true;
        if (const auto* box = qobject_cast<const CInformationDlg*>(&dialog)) {
            const bool isQuestion = test::child(*box, "yes_btn").isVisible();
            dialogs.expectNote(ENote(box->note()), isQuestion ? oneOf<EAnswer>({Yes, No}) : Ok);
        } else if (const auto* chooser = qobject_cast<const QFileDialog*>(&dialog)) {
            dialogs.expectFileDialog(below(5) == 0 ? QStringList() : choiceFor(*chooser));
        } else if (dialog.inherits("CIsSave")) {
            dialogs.expectSaveQuestion(oneOf<EAnswer>({Yes, No, Cancel}));
        } else {
            dialogs.expectApplyQuestion(oneOf<EAnswer>({Yes, No, Cancel}));
        }
    }

    QStringList choiceFor(const QFileDialog& chooser)
    {
        if (chooser.acceptMode() == QFileDialog::AcceptSave)
            return {folder.path(QString::number(random()))};
        return {chooser.fileMode() == QFileDialog::Directory ? folder.path("in") : oneOf(files)};
    }

    void useAControl()
    {
        QList<QWidget*> controls = panel().findChildren<QWidget*>();
        controls.removeIf([](const QWidget* control) {
            return !control->isVisible() || !(control->inherits("QAbstractButton") || control->inherits("QSlider"));
        });
        if (!controls.isEmpty() && !test::child(*window, "m_pAdjustMask").isVisible())
            dragAnywhereIn(*oneOf(controls));
    }

    void dragAnywhereIn(QWidget& widget)
    {
        const auto anywhere = [&] { return QPoint(below(widget.width() + 1), below(widget.height() + 1)); };
        test::drag(widget, anywhere(), anywhere());
    }

    void act()
    {
        static const QList<ECommand> commands{OpenFile, OpenDir,    AddImages,    Export,        NewHdr,
                                              ClearAll, Undo,       Redo,         SplashUndo,    SplashRedo,
                                              Compare,  FullScreen, NextImage,    PreviousImage, RotateClockwise,
                                              ZoomIn,   ZoomFit,    ZoomOriginal, ShowThumbnails};
        const int kind = below(12);
        if (kind < 3) {
            QAction* action = shell().commands->action(oneOf(commands));
            if (action->isVisible())
                action->trigger();
        } else if (kind < 5) {
            shell().commands->moduleAction(below(kToolTabCount))->trigger();
        } else if (kind < 7 && !shell().strip->isEmpty()) {
            QTest::mouseClick(oneOf(shell().strip->items()), Qt::LeftButton);
        } else if (kind < 9) {
            dragAnywhereIn(*window->childAt(window->rect().center()));
        } else {
            useAControl();
        }
    }

    void closePictureWindows()
    {
        window->findChild<CCompareSrcWidget*>()->close();
        shell().fullScreen->close();
    }

    std::mt19937 random;
    QStringList files;
    bool asked = false;
};

} // namespace

// Other runs: --gtest_random_seed=N.
TEST_F(RandomUse, NeverHangsAndNeverLosesWorkUnasked)
{
    openFolder(folder.path("in"));
    for (int round = 0; round < 150; ++round) {
        SCOPED_TRACE(round);
        const bool hadWork = window->isWindowModified();
        asked = false;
        for (int burst = below(4); burst >= 0; --burst) {
            act();
            QCoreApplication::processEvents();
            closePictureWindows();
        }
        settle();
        closePictureWindows();

        ASSERT_TRUE(!hadWork || window->isWindowModified() || asked);
        ASSERT_TRUE(isEnabled(OpenFile));
        ASSERT_TRUE(shell().commands->moduleAction(shell().tab())->isChecked());
        ASSERT_EQ(isEnabled(ZoomFit), shell().state.hasPicture);
    }
}
