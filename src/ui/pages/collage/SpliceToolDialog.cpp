/*
 * Lays out the controls around a CSpliceNavigation and turns button clicks and slider moves into
 * calls on it. The navigation holds the cell being edited; the dialog only relays its cellEdited
 * signal. As each edit is announced at once, closing has nothing left to commit, and accept and
 * reject both merely hide the box. Call initSpliceTool with a cell before showing it.
 */
#include "ui/pages/collage/SpliceToolDialog.h"

#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/common/Theme.h"
#include "ui/pages/collage/SpliceNavigation.h"

#include <QGridLayout>
#include <QLabel>
#include <QMouseEvent>
#include <QSlider>

namespace {

constexpr int kTitleHeight = 30;
/// The well in the background picture.
constexpr QRect kNavigationArea(10, 28, 160, 156);

} // namespace

CSpliceToolDialog::CSpliceToolDialog(QWidget* parent)
    : CFramelessDialog(parent, "SpliceToolDialog", "Splice/spliceToolWidgetBack.png"),
      m_pNavigation(new CSpliceNavigation(this)), m_pZoomSlider(new QSlider(Qt::Horizontal, this))
{
    setWindowFlag(Qt::WindowStaysOnTopHint);
    setWindowOpacity(0.95);
    setWindowTitle(tr("Adjust Photo"));
    auto* heading = new QLabel(windowTitle(), this);
    heading->setFont(theme::font(theme::kFontSize, QFont::DemiBold));
    heading->setGeometry(12, 5, 130, 19);

    auto* close = new CPictureButton(this, "closePushButton", tr("Close"),
                                     SButtonPictures::of("Splice/close", {"", "_hover", "_presse"}));
    close->move(155, 7);
    connect(close, &QPushButton::clicked, this, &QDialog::reject);

    auto* well = new QWidget(this);
    well->setObjectName("navigationBackWidget");
    well->setGeometry(kNavigationArea);
    auto* centring = new QGridLayout(well);
    centring->setObjectName("navigationLayout");
    centring->setContentsMargins({});
    // The navigation takes a new fixed size with each photo or turn, so the layout keeps it in the
    // middle of the well.
    centring->addWidget(m_pNavigation, 0, 0, Qt::AlignCenter);
    connect(m_pNavigation, &CSpliceNavigation::cellEdited, this, &CSpliceToolDialog::cellEdited);

    addTurnButtons();
    addZoomSlider();
    connect(addButton("deleteImageBtn", tr("Remove the photo"), "deleteImage", {28, 262}), &QPushButton::clicked, this,
            &CSpliceToolDialog::onDeleteImage);
    // The dialog itself has to hold the focus, because focusOutEvent is what closes it when the
    // user goes elsewhere.
    setFocus();
}

QPushButton* CSpliceToolDialog::addButton(const char* name, const QString& words, const QString& picture,
                                          QPoint position)
{
    auto* button = new CPictureButton(this, name, words,
                                      SButtonPictures::of("Splice/" + picture, {"_default", "_hover", "_pressed"}));
    button->move(position);
    return button;
}

void CSpliceToolDialog::addTurnButtons()
{
    QPoint position(15, 191);
    // position is captured by reference and moves 40 pixels with each call, so the order of the
    // calls is the order on screen: x is 15, 55, 95 and 135.
    const auto add = [&](const char* name, const QString& words, const char* picture,
                         void (CSpliceToolDialog::*action)()) {
        connect(addButton(name, words, picture, position), &QPushButton::clicked, this, action);
        position.rx() += 40;
    };
    add("rotateClockwiseBtn", tr("Rotate clockwise"), "clockwise", &CSpliceToolDialog::onRotateClockwise);
    add("rotateCounterClockwiseBtn", tr("Rotate counter-clockwise"), "counter_clockwise",
        &CSpliceToolDialog::onRotateCounterClockwise);
    add("vFlipBtn", tr("Flip top to bottom"), "vFlip", &CSpliceToolDialog::onVFlip);
    add("hFlipBtn", tr("Flip left to right"), "hFlip", &CSpliceToolDialog::onHFlip);
}

void CSpliceToolDialog::addZoomSlider()
{
    resources::pictureLabel(this, "imageSizeLabel", "Splice/imageSize.png", tr("Zoom"))->move(15, 235);
    m_pZoomSlider->setObjectName("zoomSlider");
    m_pZoomSlider->setAccessibleName(tr("Zoom"));
    // In percent: 100 shows the photo at zoom 1, and 200 at zoom 2.
    m_pZoomSlider->setRange(100, 200);
    m_pZoomSlider->setGeometry(58, 232, 107, 20);
    // If the slider could take the focus, a click on it would take it from the dialog, and
    // focusOutEvent would close the box.
    m_pZoomSlider->setFocusPolicy(Qt::NoFocus);
    connect(m_pZoomSlider, &QSlider::valueChanged, this, &CSpliceToolDialog::onZoomChanged);
}

void CSpliceToolDialog::initSpliceTool(const ZOR::spliceParam& cell)
{
    // The navigation must have the cell before the slider moves. setValue may emit valueChanged,
    // which ends in setZoomValue; there the percentage already equals the new cell's zoom and is
    // dropped. In the other order the zoom would be applied to the previous cell and announced as
    // an edit.
    m_pNavigation->setNavigationImage(cell);
    m_pZoomSlider->setValue(qRound(cell.m_dZoom * 100));
}

void CSpliceToolDialog::onRotateClockwise()
{
    m_pNavigation->setRotate(90);
}

void CSpliceToolDialog::onRotateCounterClockwise()
{
    m_pNavigation->setRotate(-90);
}

void CSpliceToolDialog::onHFlip()
{
    m_pNavigation->setFlip(true);
}

void CSpliceToolDialog::onVFlip()
{
    m_pNavigation->setFlip(false);
}

void CSpliceToolDialog::onDeleteImage()
{
    accept();
    // Emits the cell with its photo flag cleared, on which CSpliceView restores the empty cell of
    // the template and drops the selection.
    m_pNavigation->deleteSpliceView();
}

void CSpliceToolDialog::onZoomChanged(int percent)
{
    m_pNavigation->setZoomValue(percent);
}

void CSpliceToolDialog::mousePressEvent(QMouseEvent* event)
{
    // Only the top 30 pixels reach the base class's handling of a press; a press below them ends
    // any drag of the window.
    if (event->position().y() < kTitleHeight)
        CFramelessDialog::mousePressEvent(event);
    else
        endDrag();
}

void CSpliceToolDialog::focusOutEvent(QFocusEvent*)
{
    // May also run when the box is already being hidden by a button; a second accept does no harm,
    // as nothing depends on the result.
    accept();
}
