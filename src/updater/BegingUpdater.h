#pragma once

#include "updater/UpdateDialog.h"

/// Runs the update on a thread of its own and carries its reports to the progress window.
class CBegingUpdater : public QObject
{
    Q_OBJECT

public:
    CBegingUpdater();

    /// Shows the window until the update has ended, and returns its `updater::EResult`.
    unsigned run(bool mayInstall);

    void SetTextValue(const QString& text);

signals:
    void downloadProgress(int v);
    void setText(const QString& s);
    void closedlg();
    void disableButton();

private:
    /// On the download thread.
    void prog_report(unsigned code);

    UpdateDialog m_dialog;
    std::atomic<unsigned> m_uErr = 0;
};

/// The whole program: the update, then the message box with its outcome. While another process updates this
/// installation, only a box that says so. Returns the exit status.
int runUpdater();
