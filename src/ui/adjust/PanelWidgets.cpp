/*
 * Creates the labels and buttons that the adjustment panels have in common, and works out where a
 * slider's handle lies. The functions keep no state between calls.
 */
#include "ui/adjust/PanelWidgets.h"

#include "ui/common/PictureButton.h"

#include <QLabel>
#include <QSlider>
#include <QStyleOptionSlider>
#include <QVariant>

namespace panel {

QString translated(const char* text)
{
    return QCoreApplication::translate("CAdjustPanel", text);
}

QPushButton* resetButton(const char* name, QWidget* parent)
{
    auto* button =
        new CPictureButton(parent, name, translated("reset"),
                           SButtonPictures::of("Algorightm/reset", {"", "Hover", "Pressed", "", "Disabled"}));
    button->setEnabled(false);
    return button;
}

QLabel* captionLabel(const char* name, const QString& text, QWidget* parent)
{
    auto* label = named<QLabel>(name, parent);
    label->setProperty("role", "caption");
    label->setText(text);
    return label;
}

QRect handleRect(const QSlider& slider)
{
    QStyleOptionSlider option;
    // initFrom() copies only what all widgets have, so orientation, range and position are filled
    // in by hand. Without them the style would place the handle for the option's own defaults.
    option.initFrom(&slider);
    option.orientation = Qt::Horizontal;
    option.state |= QStyle::State_Horizontal;
    option.minimum = slider.minimum();
    option.maximum = slider.maximum();
    option.sliderPosition = slider.sliderPosition();
    const QRect handle = slider.style()->subControlRect(QStyle::CC_Slider, &option, QStyle::SC_SliderHandle, &slider);
    // Top and height come from the slider, so a point above or below the handle still counts as on
    // it.
    return {handle.left(), 0, handle.width(), slider.height()};
}

void setWidgetProperty(QObject* object, const char* property, const QWidget* partner)
{
    // The address is stored as a plain number, so the property does not notice when the partner is
    // destroyed.
    object->setProperty(property, static_cast<qulonglong>(reinterpret_cast<quintptr>(partner)));
}

} // namespace panel
