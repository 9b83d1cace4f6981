#pragma once

#include <QWidget>

/// A panel for an empty picture area, with two large buttons that its owner connects to the open commands.
/// Nothing in the window shows it.
class CRenderOpenWidget : public QWidget
{
    Q_OBJECT

public:
    explicit CRenderOpenWidget(QWidget* parent);

signals:
    void openFileRequested();
    void openFolderRequested();
};
