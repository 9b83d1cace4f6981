/*
 * Builds a fixed column of centred labels: the program's picture, name, version and rights.
 */
#include "ui/shell/dialogs/AboutApplicationDlg.h"

#include "ui/common/Resources.h"
#include "ui/shell/dialogs/FormParts.h"
#include "ui/shell/dialogs/ProgramVersion.h"

#include <QBoxLayout>
#include <QCoreApplication>
#include <QLabel>

CAboutApplicationDlg::CAboutApplicationDlg(QWidget* parent) : QDialog(parent)
{
    setObjectName("AboutApplication");
    QLabel* mark = resources::pictureLabel(this, "graphicsView", "Other/HDR Kestrine Pro icon.png");
    // Scales the picture to the label's 100 x 100, whatever its own size.
    mark->setScaledContents(true);
    mark->setFixedSize(100, 100);

    auto* layout = new QVBoxLayout(this);
    // Ties the dialog to the size its labels need, so the user cannot resize it and a longer
    // translation widens it.
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->setContentsMargins(40, 20, 40, 20);
    layout->setSpacing(8);
    // The texts are looked up under the context "AboutApplication", not the class name, so
    // changing it loses their translations.
    const QString rights = QCoreApplication::translate("AboutApplication", "Copyright Morvale. All rights reserved.");
    for (QLabel* label :
         {mark, form::label(this, "label", QCoreApplication::translate("AboutApplication", "Solvane Pro")),
          form::label(this, "version", withProgramVersion(QDialog::tr("Version %1.%2.%3"))),
          form::label(this, "label_2", rights)})
        layout->addWidget(label, 0, Qt::AlignHCenter);
}
