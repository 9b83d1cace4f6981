#pragma once

#include "ui/common/FramelessDialog.h"

#include <QLabel>
#include <QPushButton>

/// The question whether to save. Cancel and Escape reject it; the owner connects Yes and No to slots of its own,
/// which end the dialog.
class CIsSave : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CIsSave(QWidget* parent);

    /// The picture that states the question, such as "Other/attention_save.png".
    void setQuestion(const QString& picture);

    QLabel* const noteTip;
    QPushButton* const btn_Yes;
    QPushButton* const btn_No;
    QPushButton* const btn_Close;

public slots:
    void closeDlg();
};
