#pragma once

// FIRST CUT

#include <QWidget>

class CSpliceView;
class IShellHost;

/// Holds the collage canvas in the centre of the window.
class CSpliceViewWidget : public QWidget
{
    Q_OBJECT

public:
    CSpliceViewWidget(QWidget* parent, IShellHost* host, int width, int height);

    CSpliceView* getSpliceView() const;
    /// Whether the collage has unsaved changes.
    bool getIsSaveSplice() const;
    void setIsSave(bool unsaved);
    /// Shows the note of success or failure itself. False when the file was not written.
    bool save(const QString& path);

private:
    CSpliceView* m_pSpliceView;
};
