/*
 * Builds a background picture centred in the panel and puts a column of two buttons on it. Each
 * click is passed straight on as a signal, so the panel opens nothing itself.
 */
#include "ui/shell/welcome/RenderOpenWidget.h"

#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"

#include <QBoxLayout>
#include <QLabel>

CRenderOpenWidget::CRenderOpenWidget(QWidget* parent) : QWidget(parent)
{
    setObjectName("renderOpenWidget");
    resize(865, 714);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);

    QLabel* box = resources::pictureLabel(this, "renderOpenBack", "RenderOpen/RenderOpenBack.png");
    (new QVBoxLayout(this))->addWidget(box, 0, Qt::AlignCenter);
    auto* column = new QVBoxLayout(box);
    column->setContentsMargins(0, 24, 0, 24);
    column->setSpacing(0);

    // The name serves as both object name and picture stem: openFile with _hover belongs to
    // RenderOpen/openFile. The last argument is a signal of this class, which the click emits
    // directly.
    const auto add = [&](const QString& name, const QString& words, void (CRenderOpenWidget::*signal)()) {
        auto* button = new CPictureButton(
            box, name, words, SButtonPictures::of("RenderOpen/" + name, {"_default", "_hover", "_pressed"}));
        column->addWidget(button, 0, Qt::AlignHCenter);
        connect(button, &QPushButton::clicked, this, signal);
    };
    add("openFile", tr("Open Files"), &CRenderOpenWidget::openFileRequested);
    add("openFolder", tr("Open a Folder"), &CRenderOpenWidget::openFolderRequested);
}
