#pragma once

#include "ui/view/PictureWindow.h"

#include <QImage>

class QLabel;

/// Shows the unedited and the edited picture side by side.
class CCompareSrcWidget : public CPictureWindow
{
    Q_OBJECT

public:
    explicit CCompareSrcWidget(QWidget* parent);

    /// Also shows the window.
    void compare(const QImage& before, const QImage& after);
    void setCompareImage(const QImage& before, const QImage& after);
    void updateCurImage(const QImage& before, const QImage& after) { setCompareImage(before, after); }

signals:
    /// The user has closed the window, by its button, by Escape or through the window manager.
    void cancelFullSrc();

public slots:
    void onUpdateCompareImage();
    void onCancelFullSrc();

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void closeEvent(QCloseEvent* event) override;

private:
    struct SSide
    {
        QImage picture;
        QImage scaled;
        QRect place;
        QLabel* badge = nullptr;
    };

    void arrange();

    SSide m_before;
    SSide m_after;
};
