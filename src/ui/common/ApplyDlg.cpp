#include "ui/common/ApplyDlg.h"

#include "ui/common/Resources.h"

#include <QCoreApplication>
#include <QLabel>

CApplyDlg::CApplyDlg(QWidget* parent) : CApplyQuestion(parent, "IsSave", "Other/saveWindowBg.png")
{
    setWindowTitle(QCoreApplication::translate("IsSave", "Information"));
    resources::pictureLabel(this, "noteTip", "Other/attention_apply.png",
                            tr("Apply your changes before leaving this page?"))
        ->move(65, 22);
    addButtons({40, 87}, {101, 0}, "btn_Close");
}
