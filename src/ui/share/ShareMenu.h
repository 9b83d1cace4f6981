#pragma once

// FIRST CUT

#include <QDialog>

class QPushButton;

/// The share pop-up.
class CShareMenu : public QDialog
{
    Q_OBJECT

public:
    explicit CShareMenu(QWidget* parent);

    QPushButton* const FlickrBtn;
    QPushButton* const FaceBookBtn;
};
