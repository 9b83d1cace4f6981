#pragma once

#include "ui/common/FramelessDialog.h"

class QPushButton;

/// The share pop-up: two entries, for its owner to connect. It hides when it loses the focus.
class CShareMenu : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CShareMenu(QWidget* parent);

    QPushButton* const FaceBookBtn;
    QPushButton* const FlickrBtn;

protected:
    void focusOutEvent(QFocusEvent* event) override;
};
