#pragma once

// FIRST CUT

#include <QDialog>

/// The dialog that uploads the picture to a web service.
class CShareView : public QDialog
{
    Q_OBJECT

public:
    explicit CShareView(QWidget* parent);

    void setDisplayImage(const QImage& preview, int mode);
    void setSaveParam(const QString& path, int toolPage, bool saved);
};
