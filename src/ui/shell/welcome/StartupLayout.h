#pragma once

#include "ui/common/FramelessDialog.h"

#include <QStringList>

class QCheckBox;
class QComboBox;

/// The welcome dialog: open pictures, open a folder, choose the precision. Its owner reads the choice afterwards.
/// Nothing in the window opens it.
class CStartupLayout : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CStartupLayout(QWidget* parent);

    /// Shows the stored precision.
    void getPrecisionValue();
    /// Stores the precision that is shown; the dialog never does so by itself.
    void setPrecisionValue();

    QString m_sSelectedDir;
    QStringList m_lstSelectedFiles;
    /// Which of the two holds the choice.
    bool m_bSelectedFiles = true;

protected:
    void mouseMoveEvent(QMouseEvent* event) override;

private:
    void onNewImage();
    void onOpenImages();
    void onCheckBox();

    QCheckBox* m_pCheckBox;
    QComboBox* m_pPrecisionBox;
    QPushButton* m_pOpenFilesButton = nullptr;
    QPushButton* m_pOpenFolderButton = nullptr;
};
