#pragma once

#include <QWidget>

class QCheckBox;
class QLabel;
class QProgressBar;
class QPushButton;

/// The foot of the merge page: the start button and the two options, or the progress of the merge. GUI thread only.
class CMergeStartPanel : public QWidget
{
    Q_OBJECT

public:
    explicit CMergeStartPanel(QWidget* parent);

    bool aligns() const;
    bool removesGhosts() const;
    void setStartEnabled(bool enabled);

    /// Puts the controls away and shows an empty progress bar, or the other way round.
    void showMerging(bool merging);
    /// Takes a worker's report for a merge of `photoCount` photos. `channel` is a ZOR::ELogChannel, and each stage
    /// of the merge has a stretch of the bar. The bar never moves back.
    void showProgress(int channel, int percent, int photoCount);

signals:
    void startClicked();

private:
    QCheckBox* createOption(const char* name, const QString& words, const QString& picture, int left);
    QWidget* createMergingNote();
    QWidget* createProgressStrip();

    QLabel* m_pBack;
    QPushButton* m_pStartButton;
    QCheckBox* m_pAlignCheckBox;
    QCheckBox* m_pRemoveGhostCheckBox;
    QWidget* m_pMergingNote = nullptr;
    QProgressBar* m_pProgressBar = nullptr;
    QWidget* m_pProgressStrip = nullptr;
    int m_iLoadProgressValue = 0;
};
