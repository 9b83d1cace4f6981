#pragma once

#include "ui/common/FramelessDialog.h"

#include <atomic>

class QLabel;
class QProgressBar;

/// The progress window. Only `onClose` closes it; any other attempt is a cancel for as long as there can be one.
class UpdateDialog : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit UpdateDialog(QWidget* parent = nullptr);

    /// Any thread may read it.
    const std::atomic<bool>& cancelFlag() const { return m_bCancelByUser; }

public slots:
    void cancelByUsr();
    void onDownloadProcess(int v);
    void onSetText(const QString& s);
    void onClose();
    void onDisableBtn();
    void reject() override;

private:
    QLabel* m_pText;
    QProgressBar* m_pProgress;
    QPushButton* m_pCancelButton;
    std::atomic<bool> m_bCancelByUser = false;
};
