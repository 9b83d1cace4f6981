#pragma once

class QBoxLayout;
class QLabel;
class QMainWindow;
class QWidget;

/// The frame of the main window: three rows, with a named layout for everything that goes into them.
class Ui_MainWindow
{
public:
    void setupUi(QMainWindow* window);

    /// The module tool bar, beside the program's name.
    QBoxLayout* upToolBarLayout = nullptr;
    /// The file tool bar, down the left edge.
    QBoxLayout* downToolBarLayout = nullptr;
    /// The collage view, the image view and the colour-splash canvas, of which one is shown.
    QBoxLayout* m_horizontalLayout = nullptr;
    /// The tab container, down the right edge.
    QBoxLayout* m_AlgorithmsWidgetLayout = nullptr;
    QBoxLayout* m_statusbarhLayout = nullptr;
    /// The thumbnail strip.
    QBoxLayout* m_IconhLayout = nullptr;
    /// The bar under the strip, and the file name in it.
    QWidget* bottomWidget = nullptr;
    QLabel* directoryLabel = nullptr;

private:
    void addTopRow(QBoxLayout* rows);
    void addMiddleRow(QBoxLayout* rows);
    void addBottomRow(QBoxLayout* rows);
};
