#pragma once

#include "ui/common/AnswerButtons.h"
#include "ui/common/InformationDlg.h"

#include <QSet>
#include <QTimer>

#include <deque>
#include <functional>

namespace test {

/// Plays the user in modal dialogs. Say beforehand which are to appear, in order, and how each is answered. Any other
/// message, question or file dialog fails the test and is dismissed; so does one that never appears.
class CDialogScript
{
public:
    CDialogScript();
    ~CDialogScript();

    void expectNote(ENote note, EAnswer answer = EAnswer::Ok);
    /// A note that is not answered, but closes by itself.
    void expectNoteThatGoes(ENote note);
    /// `words` must stand in the question, as No gives the work up.
    void expectSaveQuestion(EAnswer answer, const QString& words = "want to save");
    void expectApplyQuestion(EAnswer answer);
    /// Types the paths and accepts, or cancels when there are none. `filter` is a whole entry of the dialog's list.
    void expectFileDialog(const QStringList& paths, const QString& filter = {});
    /// Goes into the folder, and cancels.
    void expectVisit(const QString& folder);
    /// `words` must stand in the question.
    void expectOverwriteQuestion(EAnswer answer, const QString& words = {});

    /// Every expected dialog has been answered.
    bool isFinished() const { return m_steps.empty() && m_answering.isEmpty(); }

    /// Sees a dialog that nobody announced, and may announce it after all.
    std::function<void(const QDialog&)> improvise;

private:
    struct SStep
    {
        QString dialog;
        std::function<void(QDialog&)> answer;
    };

    void look();

    std::deque<SStep> m_steps;
    QSet<const QDialog*> m_answering;
    QTimer m_timer;
};

} // namespace test
