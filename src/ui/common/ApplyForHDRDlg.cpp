#include "ui/common/ApplyForHDRDlg.h"

#include <QCoreApplication>

CApplyForHDRDlg::CApplyForHDRDlg(QWidget* parent) : CApplyQuestion(parent, "ApplyForHDR", "Other/HDRToApllyBack.png")
{
    setWindowTitle(QCoreApplication::translate("ApplyForHDR", "Dialog"));
    setAccessibleName(tr("Apply the HDR result before leaving?"));
    addButtons({38, 104}, {0, 40}, "btn_Cancel");
}

void CApplyForHDRDlg::setRawBackImage()
{
    setBackground("Other/RAWToApllyBack.png");
    setAccessibleName(tr("Apply the developed result before leaving?"));
}
