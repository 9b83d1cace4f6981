#pragma once

#include "ui/common/FramelessDialog.h"

#include <QPointer>

#include <functional>

class CAboutDlg;
class CSuggestionDlg;

/// The pop-up under the settings button: preferences, web pages, feedback and about. It hides at any click of its
/// buttons and when it loses the focus.
class CInfoDlg : public CFramelessDialog
{
    Q_OBJECT

public:
    /// The about box and the feedback dialog are children of `window`, so that they outstay the pop-up.
    explicit CInfoDlg(QWidget* window);
    ~CInfoDlg() override;

    /// Shows the pop-up near the top-right corner of its window.
    void showInfo();

signals:
    void settingsRequested();

protected:
    void focusOutEvent(QFocusEvent* event) override;

private:
    QPushButton* addButton(const char* objectName, const QString& words, const QString& picture,
                           const std::function<void()>& action);

    QPointer<CAboutDlg> m_pAboutDlg;
    QPointer<CSuggestionDlg> m_pSuggestionDlg;
    /// The buttons are two pixels higher together than the pop-up.
    int m_iNextButtonTop = -1;
};
