#pragma once

#include <QLabel>

/// Words to paint where they wrap. Chinese has no spaces, so a line could end within a word. With these it ends only at
/// punctuation and where there is a space.
QString keptInPhrases(const QString& words);

/// A label of plain text that wraps, and whose lines end at the phrases of Chinese.
class CPhraseLabel : public QLabel
{
    Q_OBJECT

public:
    explicit CPhraseLabel(QWidget* parent);

    [[nodiscard]] int heightForWidth(int width) const override;

protected:
    void paintEvent(QPaintEvent* event) override;
};
