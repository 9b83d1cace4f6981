#pragma once

#include "ui/common/FramelessDialog.h"

class QLabel;
class QLineEdit;
class QTextEdit;

/// The feedback dialog: a suggestion and a way to reach its writer go to the web API.
class CSuggestionDlg : public CFramelessDialog
{
    Q_OBJECT

public:
    /// Whether there is a server to send it to.
    static bool isAvailable();

    explicit CSuggestionDlg(QWidget* parent);

    /// Back to an empty form. The outcome of a send that is still on its way is not shown any more.
    void initInterface();
    /// Whether it is open and has not been sent.
    bool isBeingWritten() const;
    void sendInfo();

private:
    enum class EState { Fresh, Failed, Sent };

    QPushButton* addButton(const char* objectName, const QString& words, const QString& picture, int left);
    void showState(EState state);

    QTextEdit* m_pSuggestion;
    QLineEdit* m_pContact;
    QWidget* m_pTip;
    QLabel* m_pInfo;
    QPushButton* m_pSend;
    QPushButton* m_pRetry;
    QPushButton* m_pClose;
    QPushButton* m_pOk;
    /// Counts the resets.
    int m_iForm = 0;
};
