#pragma once

#include <QLabel>

/// A file name without its middle when it is wider than `width`: a photo's number and its suffix are at the end.
QString shortenedName(const QString& name, const QFontMetrics& metrics, int width);

/// One line, such as a file name, that loses its middle when it has too little room. `text()` stays whole, and so does
/// the tool tip.
class CElidedLabel : public QLabel
{
    Q_OBJECT

public:
    CElidedLabel(QWidget* parent, const QString& objectName, const QString& text = {});

    /// As much of the text as there is room for.
    [[nodiscard]] QString shownText() const;
    [[nodiscard]] QSize minimumSizeHint() const override;

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
};

/// For a tool tip, which has no plain-text mode, while a file may be named like markup.
QString plainToolTip(const QString& text);
