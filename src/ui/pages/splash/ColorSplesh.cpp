/*
 * Provides the side panel of the color splash page: which view is shown, which tool is in hand,
 * and the diameter, softness and opacity of the brush. It does no painting; each change leaves as
 * a signal, and brush(), paintObject() and isSliderHeld() let the owner ask for the present
 * settings. The button groups use the values of ColorVer and EPaintObject as ids, so an id turns
 * into the value by a cast. Pressing a slider announces a preview, moving it announces preview and
 * brush, and letting go ends the preview.
 */
#include "ui/pages/splash/ColorSplesh.h"

#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/common/Slider.h"

#include <QBoxLayout>
#include <QButtonGroup>
#include <QGridLayout>
#include <QLabel>

namespace {

constexpr int kPanelWidth = 200;
// Marks a tool that acts at once instead of staying selected. It must differ from the ids of the
// real paint objects.
constexpr int kNoPaintObject = -1;

QString picturePath(const QString& name)
{
    return "ColorSplesh/" + name;
}

struct STool
{
    const char* button;
    const char* picture;
    const char* caption;
    const char* captionPicture;
    const char* words;
    int paintObject;
};

// The order is the order on screen, two to a row: color and gray above, pan and clear below. The
// words are only marked for translation here and are translated by tr() in addToolButtons, so the
// context named has to remain the class name.
constexpr std::array kTools{
    STool{"colorBtn", "Pen_pic", "lblPen", "Pen_text.png", QT_TRANSLATE_NOOP("CColorSplesh", "Paint color"),
          kPaintColor},
    STool{"grayscaleBtn", "EraseBrush", "label_5", "Erase_text.png", QT_TRANSLATE_NOOP("CColorSplesh", "Paint gray"),
          kPaintGray},
    STool{"panBtn", "move_pic", "label_6", "move_text.png", QT_TRANSLATE_NOOP("CColorSplesh", "Move the picture"),
          kPaintPan},
    STool{"clearBtn", "Clear", "label_10", "qingchu.png", QT_TRANSLATE_NOOP("CColorSplesh", "Clear all strokes"),
          kNoPaintObject},
};

} // namespace

// What addSlider needs for one slider. The value, the limits and the signals are in slider steps;
// only the number shown beside the slider is divided by stepsPerUnit.
struct CColorSplesh::SSliderRow
{
    const char* name;
    QString title;
    /// The object names of the title, the number and the pictures at the two ends.
    std::array<const char*, 4> labels;
    const char* endPictures;
    int minimum;
    int maximum;
    int value;
    /// Steps of the slider to one unit of the number beside it.
    float stepsPerUnit;
};

CColorSplesh::CColorSplesh(QWidget* parent)
    : QWidget(parent), m_pViews(new QButtonGroup(this)), m_pTools(new QButtonGroup(this))
{
    setObjectName("ColorSplesh");
    setFixedWidth(kPanelWidth);
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(12, 14, 12, 9);
    column->setSpacing(18);
    addViewButtons(*column);
    addToolButtons(*column);

    // A default-constructed brush supplies the starting values here and in init(), so the two
    // cannot drift apart.
    const SSplashBrush start;
    m_pDiameterSlider = addSlider(*column, {.name = "diameterSlider",
                                            .title = tr("笔刷大小"),
                                            .labels = {"label", "label_9", "label_7", "label_11"},
                                            .endPictures = "lblBrush",
                                            .minimum = 20,
                                            .maximum = 100,
                                            .value = start.diameter,
                                            .stepsPerUnit = 1});
    m_pSoftnessSlider = addSlider(*column, {.name = "softnessSlider",
                                            .title = tr("画笔柔和度"),
                                            .labels = {"label_2", "label_4", "label_12", "label_13"},
                                            .endPictures = "xuhua",
                                            .minimum = 0,
                                            .maximum = SSplashBrush::kMaxSoftness,
                                            .value = start.softness,
                                            .stepsPerUnit = 2});
    m_pOpacitySlider = addSlider(*column, {.name = "opacitySlider",
                                           .title = tr("画笔透明度"),
                                           .labels = {"label_3", "label_8", "label_14", "label_15"},
                                           .endPictures = "opcity",
                                           .minimum = 0,
                                           .maximum = SSplashBrush::kMaxOpacity,
                                           .value = start.opacity,
                                           .stepsPerUnit = 2.55f});
    column->addStretch();

    auto* invert = new CPictureButton(this, "inurtBtn", tr("Invert"),
                                      SButtonPictures::of(picturePath("Selectback"), {"", "_hover", "_pressed"}));
    invert->setCheckable(true);
    invert->hide();
    column->addWidget(invert);
}

void CColorSplesh::addViewButtons(QBoxLayout& column)
{
    auto* row = new QHBoxLayout;
    row->setSpacing(0);
    // Captures by reference, which is fine because it is called only within this function.
    const auto add = [&](const char* name, const QString& words, const char* picture, ColorVer view) {
        auto* button = new CPictureButton(this, name, words,
                                          SButtonPictures::of(picturePath(picture), {"", "_hover", "_selected"}));
        button->setCheckable(true);
        // Checked before the group is connected below, so building the panel sends no signal.
        button->setChecked(view == kRealColors);
        m_pViews->addButton(button, view);
        row->addWidget(button);
    };
    row->addStretch();
    add("beforBtn", tr("Show the painted area in its real colors"), "Before", kRealColors);
    add("showBtn", tr("Show the painted area in red"), "After", kAuxiliaryLayer);
    row->addStretch();
    column.addLayout(row);

    // A switch toggles two buttons, one off and one on; the test on checked turns that into a
    // single signal. Since idToggled also reports changes made by code, the setChecked in init()
    // is announced as well.
    connect(m_pViews, &QButtonGroup::idToggled, this, [this](int view, bool checked) {
        if (checked)
            emit signalBeforOrNext(ColorVer(view));
    });
}

void CColorSplesh::addToolButtons(QBoxLayout& column)
{
    auto* grid = new QGridLayout;
    grid->setContentsMargins(14, 0, 14, 4);
    grid->setVerticalSpacing(12);
    for (int place = 0; const STool& tool : kTools) {
        auto* button = new CPictureButton(this, tool.button, tr(tool.words),
                                          SButtonPictures::of(picturePath(tool.picture), {"", "_hover", "_pressed"}));
        // Clear stays out of the group: it cannot be checked, and clicking it leaves the chosen
        // tool selected.
        if (tool.paintObject == kNoPaintObject) {
            connect(button, &QPushButton::clicked, this, &CColorSplesh::signalClearBtnClicked);
        } else {
            button->setCheckable(true);
            button->setChecked(tool.paintObject == kPaintColor);
            m_pTools->addButton(button, tool.paintObject);
        }

        auto* cell = new QVBoxLayout;
        cell->setSpacing(4);
        cell->addWidget(button, 0, Qt::AlignHCenter);
        cell->addWidget(resources::pictureLabel(this, tool.caption, picturePath(tool.captionPicture), tr(tool.words)),
                        0, Qt::AlignHCenter);
        // Places 0 to 3 become the cells (0,0), (0,1), (1,0) and (1,1).
        grid->addLayout(cell, place / 2, place % 2);
        ++place;
    }
    column.addLayout(grid);
    connect(m_pTools, &QButtonGroup::idClicked, this, &CColorSplesh::spleshBtnGrpUpdate);
}

QSlider* CColorSplesh::addSlider(QBoxLayout& column, const SSliderRow& row)
{
    // Takes the names in the order title, number, low end, high end, so the arrays in the
    // constructor have to keep to it.
    const auto [titleName, numberName, lowName, highName] = row.labels;
    auto* title = new QLabel(row.title, this);
    title->setObjectName(titleName);
    title->setProperty("role", "caption");
    auto* number = new QLabel(this);
    number->setObjectName(numberName);
    auto* slider = new CSlider(Qt::Horizontal, this);
    slider->setObjectName(row.name);
    slider->setAccessibleName(row.title);
    // The range has to be set before the value, which a slider forces into its present range; with
    // the default limit of 99 a value of 100 would be cut.
    slider->setRange(row.minimum, row.maximum);
    slider->setValue(row.value);

    auto* heading = new QHBoxLayout;
    heading->setContentsMargins(7, 0, 7, 0);
    heading->addWidget(title, 1);
    heading->addWidget(number);
    auto* track = new QHBoxLayout;
    track->setSpacing(0);
    track->addWidget(resources::pictureLabel(this, lowName, picturePath(row.endPictures) + "_min.png"));
    track->addWidget(slider, 1);
    track->addWidget(resources::pictureLabel(this, highName, picturePath(row.endPictures) + "_max.png"));
    auto* both = new QVBoxLayout;
    both->setSpacing(4);
    both->addLayout(heading);
    both->addLayout(track);
    column.addLayout(both);

    // Captures the label and the factor by value, because row is a temporary that is gone when the
    // slider moves. The cast drops the fraction: an opacity of 128 with 2.55 steps to the unit
    // shows 50, and a softness of 31 with 2 shows 15.
    const auto showNumber = [number, steps = row.stepsPerUnit](int value) {
        number->setNum(int(float(value) / steps));
    };
    // The value was set before the connection below exists, so the first number has to be written
    // by hand.
    showNumber(row.value);
    connect(slider, &QSlider::valueChanged, this, [this, showNumber](int value) {
        showNumber(value);
        spleshBrushWgtUpdateforValue();
    });
    connect(slider, &QSlider::sliderPressed, this, &CColorSplesh::spleshBrushWgtUpdate);
    connect(slider, &QSlider::sliderReleased, this, &CColorSplesh::spleshBrushWgtStop);
    return slider;
}

// Puts the controls back to their starting values and announces what that changes. A slider
// already at its value sends nothing, whereas the tool is announced in any case.
void CColorSplesh::init()
{
    const SSplashBrush start;
    m_pDiameterSlider->setValue(start.diameter);
    m_pSoftnessSlider->setValue(start.softness);
    m_pOpacitySlider->setValue(start.opacity);
    // Differs from the constructor, which checks the real colors: after init() the painted area is
    // shown in red.
    m_pViews->button(kAuxiliaryLayer)->setChecked(true);
    spleshBtnGrpUpdate(kPaintColor);
}

void CColorSplesh::enabled()
{
    setEnabled(true);
}

void CColorSplesh::disabled()
{
    setEnabled(false);
}

SSplashBrush CColorSplesh::brush() const
{
    // The values are matched by position, so the order has to remain that of the members of
    // SSplashBrush.
    return {m_pDiameterSlider->value(), m_pSoftnessSlider->value(), m_pOpacitySlider->value()};
}

EPaintObject CColorSplesh::paintObject() const
{
    // The group is exclusive and starts with the color tool checked, so there is a checked id to
    // convert.
    return EPaintObject(m_pTools->checkedId());
}

bool CColorSplesh::isSliderHeld() const
{
    return m_pDiameterSlider->isSliderDown() || m_pSoftnessSlider->isSliderDown() || m_pOpacitySlider->isSliderDown();
}

// Serves clicks and init() alike. The id has to be one in the tool group; for kNoPaintObject the
// group has no button and the pointer would be null.
void CColorSplesh::spleshBtnGrpUpdate(int id)
{
    m_pTools->button(id)->setChecked(true);
    emit sigSelectPaintObject(id);
}

void CColorSplesh::spleshBrushWgtUpdate()
{
    // False tells the receiver that the slider was only taken hold of and its value is still the
    // same.
    announcePreview(false);
}

// Also runs when init() moves a slider. No release follows then to send sigStopBrushWidget, so a
// receiver can use isSliderHeld() to tell the cases apart.
void CColorSplesh::spleshBrushWgtUpdateforValue()
{
    announcePreview(true);
    announceBrush();
}

void CColorSplesh::spleshBrushWgtStop()
{
    emit sigStopBrushWidget();
    announceBrush();
}

void CColorSplesh::announcePreview(bool valueChanged)
{
    // The preview is made from the sliders as they stand and for the pixel ratio of this widget's
    // screen.
    emit sigUpdateBrushWidget(QPixmap::fromImage(brush().preview(devicePixelRatio())), valueChanged);
}

void CColorSplesh::announceBrush()
{
    // Read once, so the three numbers sent belong together. They are slider steps and not the
    // numbers shown: an opacity displayed as 50 may be sent as 128.
    const SSplashBrush settings = brush();
    emit signalEllipseParaChange(settings.diameter, settings.softness, settings.opacity);
}
