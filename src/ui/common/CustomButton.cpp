/*
 * Changes style sheets as the pointer crosses the button: the enter and leave handlers choose a
 * pair of stored sheets, and changeBackgroundImage() sets them on the companion and the button.
 */
#include "ui/common/CustomButton.h"

CCustomButton::CCustomButton(QWidget* parent) : QPushButton(parent) {}

void CCustomButton::changeSlefBackgroundImage(const QString& sheet)
{
    setStyleSheet(sheet);
}

void CCustomButton::changeBackgroundImage(QWidget* companion, const QString& companionSheet, const QString& ownSheet)
{
    // The companion is optional, and the QPointer passed here turns null once that widget is
    // destroyed.
    if (companion)
        companion->setStyleSheet(companionSheet);
    setStyleSheet(ownSheet);
}

void CCustomButton::enterEvent(QEnterEvent*)
{
    if (isEnabled())
        changeBackgroundImage(m_pWidget, m_sEnterImage, m_sBtnEnterImage);
}

void CCustomButton::leaveEvent(QEvent*)
{
    if (isEnabled() && m_bIsLeave)
        changeBackgroundImage(m_pWidget, m_sLeaveImage, m_sBtnLeaveImage);
}
