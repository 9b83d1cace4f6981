/*
 * Answers the modal dialogs that a test brings up, in the order in which the test announced them.
 * The expect methods append a step, a dialog's name with a function that answers it, and a timer
 * lets look() compare the dialog on the screen with the first step. A match is answered from the
 * event loop; a dialog that does not match fails the test and is rejected, so that its loop ends.
 * Steps still left at destruction are failures too.
 */
#include "DialogScript.h"

#include "support/Wait.h"
#include "ui/common/ApplyQuestion.h"
#include "ui/common/IsSave.h"

#include <QApplication>
#include <QFileDialog>
#include <QLineEdit>
#include <QMessageBox>
#include <QTest>
#include <gtest/gtest.h>

namespace test {
namespace {

QString nameOfNote(int note)
{
    return QString("note %1").arg(note);
}

/// Empty for the dialogs that a test works by itself.
QString nameOf(const QDialog& dialog)
{
    // A note is named by its number, so that a different note than the expected one does not pass.
    if (const auto* box = qobject_cast<const CInformationDlg*>(&dialog))
        return nameOfNote(box->note());
    for (const char* type : {"CIsSave", "CApplyQuestion", "QFileDialog", "QMessageBox"}) {
        // Goes by the class name and accepts derived classes too.
        if (dialog.inherits(type))
            return type;
    }
    return {};
}

std::function<void(QDialog&)> clicking(EAnswer answer)
{
    // The dialogs do not agree on the names of their buttons, so an answer lists the candidates
    // and the visible one is clicked.
    const QStringList names = answer == EAnswer::Ok    ? QStringList{"ok_btn"}
                              : answer == EAnswer::Yes ? QStringList{"yes_btn", "btn_Yes"}
                              : answer == EAnswer::No  ? QStringList{"no_btn", "btn_No"}
                                                       : QStringList{"btn_Close", "btn_Cancel"};
    return [names](QDialog& dialog) {
        for (QPushButton* button : dialog.findChildren<QPushButton*>()) {
            if (button->isVisible() && names.contains(button->objectName()))
                return QTest::mouseClick(button, Qt::LeftButton);
        }
        ADD_FAILURE() << "the dialog has no button " << names.first().toStdString();
        // Without this the modal dialog would stay open and the test would hang.
        dialog.reject();
    };
}

std::function<void(QDialog&)> reading(const QString& words, EAnswer answer)
{
    return [words, click = clicking(answer)](QDialog& dialog) {
        const QString question = dialog.findChild<CNoteLabel*>()->text();
        EXPECT_TRUE(question.contains(words)) << question.toStdString();
        // Answers even if the words were wrong, so that the test can go on.
        click(dialog);
    };
}

void choose(QFileDialog& dialog, const QStringList& paths, const QString& filter)
{
    if (!filter.isEmpty())
        dialog.selectNameFilter(filter);
    // Several names are quoted and separated by blanks, as in "a.png" "b.png", the form in which
    // QFileDialog reads more than one.
    const QString typed = paths.size() == 1 ? paths.first() : '"' + paths.join("\" \"") + '"';
    dialog.findChild<QLineEdit*>("fileNameEdit")->setText(typed);
    // accept() is protected in QFileDialog but public in QDialog. It is virtual, so the file
    // dialog's own version still runs.
    static_cast<QDialog&>(dialog).accept();
    if (dialog.isVisible()) {
        ADD_FAILURE() << "the file dialog refused " << typed.toStdString();
        dialog.reject();
    }
}

} // namespace

CDialogScript::CDialogScript()
{
    QObject::connect(&m_timer, &QTimer::timeout, [this] { look(); });
    // The timer also fires inside the event loop of a modal dialog, while the code that opened it
    // is still waiting.
    m_timer.start(5);
}

CDialogScript::~CDialogScript()
{
    for (const SStep& step : m_steps)
        ADD_FAILURE() << "never shown: " << step.dialog.toStdString();
}

void CDialogScript::expectNote(ENote note, EAnswer answer)
{
    m_steps.push_back({nameOfNote(note), clicking(answer)});
}

void CDialogScript::expectNoteThatGoes(ENote note)
{
    m_steps.push_back({nameOfNote(note), [](QDialog& dialog) {
                           // The dialog may be deleted while this waits, and the pointer is then
                           // null.
                           const QPointer shown(&dialog);
                           if (waitUntil([&] { return !shown || !shown->isVisible(); }, 20000))
                               return;
                           ADD_FAILURE() << "the note stays";
                           dialog.reject();
                       }});
}

void CDialogScript::expectSaveQuestion(EAnswer answer, const QString& words)
{
    m_steps.push_back({"CIsSave", reading(words, answer)});
}

void CDialogScript::expectApplyQuestion(EAnswer answer)
{
    m_steps.push_back({"CApplyQuestion", reading("Apply", answer)});
}

void CDialogScript::expectFileDialog(const QStringList& paths, const QString& filter)
{
    m_steps.push_back({"QFileDialog", [paths, filter](QDialog& dialog) {
                           // No paths stand for a user who cancels.
                           if (paths.isEmpty())
                               dialog.reject();
                           else
                               choose(static_cast<QFileDialog&>(dialog), paths, filter);
                       }});
}

void CDialogScript::expectVisit(const QString& folder)
{
    m_steps.push_back({"QFileDialog", [folder](QDialog& dialog) {
                           auto& files = static_cast<QFileDialog&>(dialog);
                           dialog.findChild<QLineEdit*>("fileNameEdit")->setText(folder);
                           // For a folder this goes into it and leaves the dialog open, so it has
                           // to be rejected afterwards.
                           dialog.accept();
                           EXPECT_EQ(files.directory().path(), folder);
                           dialog.reject();
                       }});
}

void CDialogScript::expectOverwriteQuestion(EAnswer answer, const QString& words)
{
    const auto button = answer == EAnswer::Yes ? QMessageBox::Yes : QMessageBox::No;
    m_steps.push_back({"QMessageBox", [button, words](QDialog& dialog) {
                           auto& box = static_cast<QMessageBox&>(dialog);
                           EXPECT_TRUE(box.text().contains(words)) << box.text().toStdString();
                           QTest::mouseClick(box.button(button), Qt::LeftButton);
                       }});
}

void CDialogScript::look()
{
    auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
    // A dialog whose answer is under way is skipped, as the timer goes on firing while it is still
    // open.
    const QString name = dialog && !m_answering.contains(dialog) ? nameOf(*dialog) : QString();
    if (name.isEmpty())
        return;
    // May announce the steps for this dialog, so the queue is looked at again below.
    if (m_steps.empty() && improvise)
        improvise(*dialog);
    if (m_steps.empty() || m_steps.front().dialog != name) {
        ADD_FAILURE() << "unexpected dialog: " << name.toStdString();
        dialog->reject();
        return;
    }

    // An answer may open the next dialog, and a timer does not fire inside its own slot.
    m_answering.insert(dialog);
    // The step is copied because it leaves the queue before the answer runs. The plain pointer
    // serves just as a key for m_answering; the dialog itself is reached through the QPointer.
    const auto answer = [this, dialog, shown = QPointer(dialog), step = m_steps.front()] {
        // It may have closed by itself meanwhile.
        if (shown && shown->isVisible())
            step.answer(*shown);
        m_answering.remove(dialog);
    };
    // Done before the answer, so that a dialog opened by it meets the next step.
    m_steps.pop_front();
    QMetaObject::invokeMethod(&m_timer, answer, Qt::QueuedConnection);
}

} // namespace test
