#pragma once

// FIRST CUT

#include <QImage>
#include <QWidget>

class CColorSplesh;
class IShellHost;

/// The canvas of the colour-splash page.
class CColorSpleshViewWidget : public QWidget
{
    Q_OBJECT

public:
    CColorSpleshViewWidget(QWidget* parent, IShellHost* host, CColorSplesh* panel);

    /// The picture as painted so far, at the working size; null when the canvas is empty.
    QImage shownImage() const;
    QImage getSaveImage();
    void setCurrentShowImg(const QImage& picture);
    void initCurShowImg();
    void setMapChangeImage(const QImage& picture);
    void setRenderImageAndPoint(const QImage& picture, const QPoint& point);
    void showWaitIcon();
    void showWaitIconIndexChange();
    void setSaveNote(int type);
    /// Asks about unsaved strokes: 1 saved, 0 discarded or nothing to ask, -1 cancelled or not written.
    int isSave();
    /// Shows the note of success or failure itself. False when the file was not written.
    bool saveColorSplesh(const QString& path, const QString& filter, int quality);
    double getFitScale();
    void setScaled(double scale);
    void setFitScaled(double scale);
    void onLeftRound();
    void onRightRound();
    void undo();
    void redo();

signals:
    void dropData(const QStringList& paths);
};
