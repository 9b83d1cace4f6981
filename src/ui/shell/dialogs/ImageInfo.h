#pragma once

#include <QDialog>

/// The panel with the facts of the current picture. It floats inside the main window, and hides when it loses the
/// focus.
class CImageInfo : public QDialog
{
    Q_OBJECT

public:
    explicit CImageInfo(QWidget* parent);

    /// The arguments are those of `showPictureFacts`; empty ones clear the panel.
    void setExifValue(const QStringList& exif, const QString& path, const QString& dimensions, int kind);
    /// The picture has got another size since.
    void showDimensions(QSize size);

protected:
    void focusOutEvent(QFocusEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
};
