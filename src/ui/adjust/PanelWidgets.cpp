#include "ui/adjust/PanelWidgets.h"

#include "ui/common/PictureButton.h"

#include <QLabel>
#include <QVariant>

namespace panel {

QPushButton* resetButton(const char* name, const char* context, QWidget* parent)
{
    const QString text = QCoreApplication::translate(context, "reset");
    auto* button = new CPictureButton(
        parent, name, text, SButtonPictures::of("Algorightm/reset", {"", "Hover", "Pressed", "", "Disabled"}));
    button->setToolTip(text);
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

void setWidgetProperty(QObject* object, const char* property, const QWidget* partner)
{
    object->setProperty(property, static_cast<qulonglong>(reinterpret_cast<quintptr>(partner)));
}

} // namespace panel
