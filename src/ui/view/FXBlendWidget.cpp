/*
 * Joins a slider and a percent label in a small fixed-size panel. Each change of the slider's
 * value, by the user or through setStrength(), updates the label and is then passed on as
 * strengthChanged(). The slider itself holds the strength; no second copy is kept.
 */
#include "ui/view/FXBlendWidget.h"

#include "ui/common/Resources.h"
#include "ui/common/Slider.h"

#include <QBoxLayout>
#include <QLabel>
#include <QPainter>

namespace {

QString percentText(int percent)
{
    return QStringLiteral("%1%").arg(percent);
}

} // namespace

CFXBlendWidget::CFXBlendWidget(QWidget* parent)
    : QWidget(parent), m_pFXBlendSlider(new CSlider(Qt::Horizontal, this)),
      m_pFXBlendLabel(new QLabel(percentText(kFullStrength), this))
{
    setObjectName("m_pFXBlendWidget");
    setFixedSize(327, 65);
    setCursor(Qt::ArrowCursor);

    m_pFXBlendSlider->setObjectName("m_pFXBlendSlider");
    m_pFXBlendSlider->setAccessibleName(tr("Strength"));
    m_pFXBlendSlider->setFixedWidth(169);
    m_pFXBlendSlider->setRange(0, kFullStrength);
    // Set before the connection below is made, so building the panel emits no strengthChanged().
    // The label was given its text already.
    m_pFXBlendSlider->setValue(kFullStrength);
    m_pFXBlendLabel->setObjectName("m_pFXBlendLabel");
    m_pFXBlendLabel->setFixedWidth(50);
    m_pFXBlendLabel->setAlignment(Qt::AlignCenter);

    auto* layout = new QHBoxLayout(this);
    // Leaves 327 - 90 - 10 = 227 pixels, enough for the slider's 169, the label's 50 and a gap.
    layout->setContentsMargins(90, 0, 10, 0);
    layout->addWidget(m_pFXBlendSlider);
    layout->addWidget(m_pFXBlendLabel);

    connect(m_pFXBlendSlider, &QSlider::valueChanged, this, [this](int percent) {
        m_pFXBlendLabel->setText(percentText(percent));
        emit strengthChanged(percent);
    });
}

int CFXBlendWidget::strength() const
{
    return m_pFXBlendSlider->value();
}

void CFXBlendWidget::setStrength(int percent)
{
    // The slider holds the value to its range, so 150 becomes 100. Setting the value it already
    // has emits nothing.
    m_pFXBlendSlider->setValue(percent);
}

void CFXBlendWidget::hideEvent(QHideEvent* event)
{
    dropFocusOf(*this, *event);
}

void CFXBlendWidget::paintEvent(QPaintEvent*)
{
    QPainter(this).drawPixmap(rect(), resources::pixmap("Other/blendBackground.png"));
}
