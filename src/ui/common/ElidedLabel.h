#pragma once

#include <QLabel>

/// One line, such as a file name, that gives up its middle when it has too little room: both a photo's number and its
/// suffix are at the end. `text()` stays whole, and so does the tool tip.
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
