#pragma once

// FIRST CUT

#include <QImage>
#include <QWidget>

class IShellHost;

/// The canvas of the collage page.
class CSpliceView : public QWidget
{
    Q_OBJECT

public:
    CSpliceView(QWidget* parent, IShellHost* host);

    /// The latest composed collage; null before the first.
    QImage composedImage() const;
    void setIsSave(bool unsaved);
    void clearView();
    void closeTemplateTool();
};
