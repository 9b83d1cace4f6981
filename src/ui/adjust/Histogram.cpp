/*
 * Keeps the latest picture until a paint needs it, then counts it once into m_chart and lets it
 * go. Of several pictures set between two paints, only the last is counted.
 */
#include "ui/adjust/Histogram.h"

#include "ui/adjust/HistogramChart.h"

#include <QPainter>

namespace {

constexpr QSize kChartSize(154, 84);
constexpr QColor kFrameColor(109, 109, 109);

} // namespace

CHistogram::CHistogram(QWidget* parent) : QWidget(parent)
{
    setFixedSize(kChartSize);
}

void CHistogram::setHistogramData(const QImage& picture)
{
    m_uncountedPicture = picture;
    update();
}

void CHistogram::paintEvent(QPaintEvent*)
{
    // The optional tells "nothing new" from an empty picture, which must still reach
    // drawHistogram() to clear the chart.
    if (m_uncountedPicture) {
        if (m_chart.isNull())
            m_chart = QImage(kChartSize, QImage::Format_RGB888);
        drawHistogram(*m_uncountedPicture, m_chart);
        m_uncountedPicture.reset();
    }
    if (m_chart.isNull())
        return;

    QPainter painter(this);
    painter.drawImage(0, 0, m_chart);
    painter.setPen(kFrameColor);
    painter.drawRect(QRectF(m_chart.rect()).adjusted(0.5, 0.5, -0.5, -0.5));
}
