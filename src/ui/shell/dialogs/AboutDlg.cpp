/*
 * Lays the version and an OK button at fixed places on a frameless dialog with a picture given to
 * its base.
 */
#include "ui/shell/dialogs/AboutDlg.h"

#include "ui/common/PictureButton.h"
#include "ui/shell/dialogs/FormParts.h"
#include "ui/shell/dialogs/ProgramVersion.h"

#include <QLabel>

CAboutDlg::CAboutDlg(QWidget* parent) : CFramelessDialog(parent, "CAboutDlg", "ToolBar/set/Info.png")
{
    setWindowTitle(tr("About"));
    QLabel* version = form::label(this, "version", withProgramVersion(tr("v%1.%2.%3")));
    version->setGeometry(227, 25, 121, 16);
    // Right-aligned, so a longer version grows to the left within its 121 pixels.
    version->setAlignment(Qt::AlignRight | Qt::AlignVCenter);

    auto* ok = new CPictureButton(this, "pushButton", tr("OK"),
                                  SButtonPictures::of("ToolBar/set/yes", {"", "_hover", "_pressed"}));
    ok->move(142, 127);
    // Lets Enter close the box as well.
    ok->setDefault(true);
    connect(ok, &QPushButton::clicked, this, &QWidget::close);
}
