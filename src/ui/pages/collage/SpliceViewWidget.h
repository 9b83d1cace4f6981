#pragma once

#include <QWidget>

class CSpliceView;
class IShellHost;

/// Holds the collage canvas in the centre of the window, as large as fits.
class CSpliceViewWidget : public QWidget
{
    Q_OBJECT

public:
    CSpliceViewWidget(QWidget* parent, IShellHost* host, int width, int height);

    [[nodiscard]] CSpliceView* getSpliceView() const { return m_pSpliceView; }
    /// Whether the collage has unsaved changes.
    [[nodiscard]] bool getIsSaveSplice() const;
    void setIsSave(bool unsaved);
    /// Shows the note of success or failure itself. False when the file was not written.
    bool save(const QString& path);

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    CSpliceView* m_pSpliceView;
};
