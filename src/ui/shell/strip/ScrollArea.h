#pragma once

#include <QScrollArea>
#include <QTimer>

class QPushButton;

/// The sideways-scrolling frame of the thumbnail strip, with two buttons that appear under the pointer and move it
/// by one item for as long as they are held.
class CScrollArea : public QScrollArea
{
    Q_OBJECT

public:
    explicit CScrollArea(QWidget* parent = nullptr);

signals:
    /// The strip has come to rest somewhere else. While it keeps moving, at most twice a second.
    void moveEnd();

protected:
    void enterEvent(QEnterEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    QPushButton* addNavigatorBtn(const char* name, const QString& caption, const QString& picture, int step);
    void setNavigatorBtnVisible(bool visible);
    void moveOneStep();
    void onCloseMove();

    QPushButton* m_pLeftBtn;
    QPushButton* m_pRightBtn;
    QTimer m_repeatTimer;
    QTimer m_settleTimer;
    int m_iStep = 0;
};
