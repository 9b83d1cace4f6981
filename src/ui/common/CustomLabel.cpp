/*
 * Changes style sheets as the pointer crosses the label. Both handlers go through apply(), which
 * ignores a disabled label and serves the two companions in turn.
 */
#include "ui/common/CustomLabel.h"

CCustomLabel::CCustomLabel(QWidget* parent) : QLabel(parent) {}

void CCustomLabel::changeBackgroundImage(QWidget* companion, const QString& companionSheet, const QString& ownSheet)
{
    if (companion)
        companion->setStyleSheet(companionSheet);
    setStyleSheet(ownSheet);
}

void CCustomLabel::enterEvent(QEnterEvent*)
{
    apply(m_enter);
}

void CCustomLabel::leaveEvent(QEvent*)
{
    apply(m_leave);
}

void CCustomLabel::apply(const SSheets& sheets)
{
    if (!isEnabled())
        return;
    const QString& own = m_bIsSuccess ? sheets.successLabel : sheets.label;
    changeBackgroundImage(m_pWidget, sheets.companion, own);
    // Sets the label's own sheet a second time, with the same value; what this call adds is the
    // second companion.
    changeBackgroundImage(m_pCancelWidget, sheets.cancel, own);
}
