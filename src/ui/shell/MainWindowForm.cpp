/*
 * Builds the empty frame of the window: a top row, a middle row that takes the spare height and
 * the rows at the bottom. Three helpers make each layout or widget, name it and hang it into its
 * parent, and `setupUi` calls the row builders from top to bottom, which is also the order on
 * screen. The layouts kept as members are left empty here for the window's other code to fill, so
 * `setupUi` must run before anything is added to them.
 */
#include "ui/shell/MainWindowForm.h"

#include "ui/common/ElidedLabel.h"
#include "ui/common/Resources.h"

#include <QBoxLayout>
#include <QLabel>
#include <QMainWindow>

namespace {

constexpr int kPictureBorder = 5;

// With an owner the layout is installed on that widget; without one it must be handed to a parent
// layout, as `addLayout` does. Qt's default spacing and margins are zeroed so that the rows meet
// without gaps.
QBoxLayout* makeLayout(QBoxLayout::Direction direction, const char* name, QWidget* owner = nullptr)
{
    auto* layout = new QBoxLayout(direction, owner);
    layout->setObjectName(name);
    layout->setSpacing(0);
    layout->setContentsMargins(0, 0, 0, 0);
    return layout;
}

QBoxLayout* addLayout(QBoxLayout* parent, QBoxLayout::Direction direction, const char* name)
{
    QBoxLayout* layout = makeLayout(direction, name);
    parent->addLayout(layout);
    return layout;
}

template <class Widget = QWidget>
Widget* addWidget(QBoxLayout* parent, const char* name, int stretch = 0)
{
    // Made without a parent: adding it to a layout that is installed on a widget, directly or
    // through outer layouts, gives it that widget as parent and owner.
    auto* widget = new Widget;
    widget->setObjectName(name);
    parent->addWidget(widget, stretch);
    return widget;
}

} // namespace

void Ui_MainWindow::setupUi(QMainWindow* window)
{
    window->setObjectName("MainWindow");
    window->resize(1136, 770);
    window->setWindowIcon(QIcon(resources::imagePath("Other/HDR Kestrine Pro icon.png")));

    auto* central = new QWidget;
    central->setObjectName("m_pCentralWidget");
    window->setCentralWidget(central);

    QBoxLayout* rows = makeLayout(QBoxLayout::TopToBottom, "all", central);
    addTopRow(rows);
    addMiddleRow(rows);
    addBottomRow(rows);
}

void Ui_MainWindow::addTopRow(QBoxLayout* rows)
{
    QWidget* top = addWidget(rows, "topWidget");
    top->setFixedHeight(102);
    QBoxLayout* row = makeLayout(QBoxLayout::LeftToRight, "horizontalLayout", top);

    auto* name = addWidget<QLabel>(row, "appNameWidget");
    // As tall as the row, 102, so the picture fills it from top to bottom.
    name->setFixedSize(124, 102);
    name->setPixmap(resources::pixmap("Other/appName.png"));
    // The label shows only a picture, so a screen reader needs this text.
    name->setAccessibleName("Solvane");
    upToolBarLayout = addLayout(row, QBoxLayout::LeftToRight, "upToolBarLayout");
}

void Ui_MainWindow::addMiddleRow(QBoxLayout* rows)
{
    QBoxLayout* row = addLayout(rows, QBoxLayout::LeftToRight, "horizontalLayout_3");
    // The other rows keep a stretch of 0, so all spare height goes to this one. The row must
    // already be in `rows`, or the factor is not applied.
    rows->setStretchFactor(row, 1);
    downToolBarLayout = addLayout(row, QBoxLayout::TopToBottom, "downToolBarLayout");

    // The only stretch in this row; the tool bar on the left and the panels on the right keep
    // their own width.
    QWidget* frame = addWidget(row, "pictureFrame", 1);
    m_horizontalLayout = makeLayout(QBoxLayout::LeftToRight, "m_horizontalLayout", frame);
    // Set after `makeLayout`, which zeroes the margins.
    m_horizontalLayout->setContentsMargins(kPictureBorder, kPictureBorder, kPictureBorder, kPictureBorder);

    m_AlgorithmsWidgetLayout = addLayout(row, QBoxLayout::TopToBottom, "m_AlgorithmsWidgetLayout");
}

void Ui_MainWindow::addBottomRow(QBoxLayout* rows)
{
    m_statusbarhLayout = addLayout(rows, QBoxLayout::LeftToRight, "m_statusbarhLayout");
    m_IconhLayout = addLayout(rows, QBoxLayout::LeftToRight, "m_IconhLayout");

    bottomWidget = addWidget(rows, "bottomWidget");
    bottomWidget->setFixedHeight(21);
    QBoxLayout* bar = makeLayout(QBoxLayout::LeftToRight, "horizontalLayout_2", bottomWidget);
    bar->setContentsMargins(8, 0, 0, 0);
    directoryLabel = new CElidedLabel(bottomWidget, "directoryLabel");
    // With `Ignored` the text's width does not count in the layout, so a long file name cannot
    // force the window wider.
    directoryLabel->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    bar->addWidget(directoryLabel);
}
