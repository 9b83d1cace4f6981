#pragma once

#include <QPointer>
#include <QPushButton>

/// A button that swaps its own style sheet, and a companion's, as the pointer enters and leaves.
/// Every "image path" is a whole style sheet.
/// No window of the program has one.
class CCustomButton : public QPushButton
{
    Q_OBJECT

public:
    explicit CCustomButton(QWidget* parent);

    void setWidget(QWidget* companion) { m_pWidget = companion; }
    void setEnterImagePath(const QString& sheet) { m_sEnterImage = sheet; }
    void setLeaveImagePath(const QString& sheet) { m_sLeaveImage = sheet; }
    void setBtnEnterImagePath(const QString& sheet) { m_sBtnEnterImage = sheet; }
    void setBtnLeaveImagePath(const QString& sheet) { m_sBtnLeaveImage = sheet; }
    /// With false, the entered look stays when the pointer leaves.
    void setIsLeave(bool restores) { m_bIsLeave = restores; }
    [[nodiscard]] bool getIsLeave() const { return m_bIsLeave; }

    void changeSlefBackgroundImage(const QString& sheet);
    void changeBackgroundImage(QWidget* companion, const QString& companionSheet, const QString& ownSheet);

protected:
    void enterEvent(QEnterEvent* event) override;
    void leaveEvent(QEvent* event) override;

private:
    QPointer<QWidget> m_pWidget;
    QString m_sEnterImage;
    QString m_sLeaveImage;
    QString m_sBtnEnterImage;
    QString m_sBtnLeaveImage;
    bool m_bIsLeave = true;
};
