/*
 * Lays out the three answers and turns each click into a result code and the end of the dialog.
 * Each slot stores the code before it closes, so that it is ready when exec() returns.
 */
#include "ui/common/ApplyQuestion.h"

#include "ui/common/AnswerButtons.h"

#include <QPushButton>

void CApplyQuestion::addButtons(const QPoint& first, const QPoint& step, const QString& cancelName)
{
    QPoint position = first;
    const auto add = [&](const QString& name, EAnswer answer, void (CApplyQuestion::*slot)()) {
        QPushButton* button = answerButton(this, name, answer);
        button->move(position);
        button->setDefault(answer == EAnswer::Yes);
        connect(button, &QPushButton::clicked, this, slot);
        // `position` is shared by the calls below, so their order is the order on screen.
        position += step;
    };
    add("btn_Yes", EAnswer::Yes, &CApplyQuestion::onOK);
    add("btn_No", EAnswer::No, &CApplyQuestion::onNO);
    add(cancelName, EAnswer::Cancel, &CApplyQuestion::onCancel);
}

void CApplyQuestion::onOK()
{
    m_iResult = kAnswerApply;
    accept();
}

void CApplyQuestion::onNO()
{
    // No and Cancel both reject, so only m_iResult tells them apart.
    m_iResult = kAnswerDiscard;
    reject();
}

void CApplyQuestion::onCancel()
{
    m_iResult = kAnswerStay;
    reject();
}
