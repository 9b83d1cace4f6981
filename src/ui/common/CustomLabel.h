#pragma once

#include <QLabel>
#include <QPointer>

/// A label that swaps its own style sheet, and those of up to two companions, as the pointer enters and leaves.
/// Every "image path" is a whole style sheet.
/// No window of the program has one.
class CCustomLabel : public QLabel
{
    Q_OBJECT

public:
    explicit CCustomLabel(QWidget* parent);

    void setWidget(QWidget* companion) { m_pWidget = companion; }
    void setCancelWidget(QWidget* companion) { m_pCancelWidget = companion; }
    void setEnterImagePath(const QString& sheet) { m_enter.companion = sheet; }
    void setLeaveImagePath(const QString& sheet) { m_leave.companion = sheet; }
    void setLblEnterImagePath(const QString& sheet) { m_enter.label = sheet; }
    void setLblLeaveImagePath(const QString& sheet) { m_leave.label = sheet; }
    void setEnterCancelImagePath(const QString& sheet) { m_enter.cancel = sheet; }
    void setLeaveCancelImagePath(const QString& sheet) { m_leave.cancel = sheet; }
    void setSuccessLblEnterImagePath(const QString& sheet) { m_enter.successLabel = sheet; }
    void setSuccessLblLeaveImagePath(const QString& sheet) { m_leave.successLabel = sheet; }
    /// Chooses the label's success sheets from the next crossing on.
    void setIsSuccess(bool success) { m_bIsSuccess = success; }

    void changeBackgroundImage(QWidget* companion, const QString& companionSheet, const QString& ownSheet);

protected:
    void enterEvent(QEnterEvent* event) override;
    void leaveEvent(QEvent* event) override;

private:
    struct SSheets
    {
        QString companion;
        QString cancel;
        QString label;
        QString successLabel;
    };

    void apply(const SSheets& sheets);

    QPointer<QWidget> m_pWidget;
    QPointer<QWidget> m_pCancelWidget;
    SSheets m_enter;
    SSheets m_leave;
    bool m_bIsSuccess = false;
};
