#pragma once

#include <QImage>
#include <QWidget>

#include <optional>

/// Shows the red, green and blue histograms of a picture. Every panel is handed every small preview,
/// so the chart is only computed when it is about to be painted. GUI thread only.
class CHistogram : public QWidget
{
    Q_OBJECT

public:
    explicit CHistogram(QWidget* parent = nullptr);

    /// An empty picture clears the chart. Nothing is painted before the first call.
    void setHistogramData(const QImage& picture);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    std::optional<QImage> m_uncountedPicture;
    QImage m_chart;
};
