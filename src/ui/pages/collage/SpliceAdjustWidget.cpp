/*
 * Builds a scrolling grid with a row of background swatches above two columns of template
 * thumbnails, and passes the choices on to the CSpliceView. A press on a choice arrives as its
 * updateTemplate signal with the position captured when the button was made. Each SChoices
 * remembers its current position, and a press on that position is ignored. The highlight of a
 * template moves only after the view has accepted it.
 */
#include "ui/pages/collage/SpliceAdjustWidget.h"

#include "platform/Folders.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/pages/collage/SpliceTemplate.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/TemplateFiles.h"

#include <QBoxLayout>
#include <QGridLayout>
#include <QScrollArea>

namespace {

constexpr int kPanelWidth = 200;
constexpr int kSideMargin = 17;
constexpr int kColumns = 2;

/// In the order of `ZOR::spliceParam::m_iBackColor`.
constexpr std::array kBackgroundNames{
    QT_TRANSLATE_NOOP("CSpliceAdjustWidget", "White background"),
    QT_TRANSLATE_NOOP("CSpliceAdjustWidget", "Black background"),
    QT_TRANSLATE_NOOP("CSpliceAdjustWidget", "Gray background"),
    QT_TRANSLATE_NOOP("CSpliceAdjustWidget", "Olive background"),
};

} // namespace

// The position becomes current even when highlighted is false; then no button is marked, which is
// the state after initSpliceParam.
void CSpliceAdjustWidget::SChoices::choose(int position, bool highlighted)
{
    current = position;
    for (int index = 0; index < buttons.size(); ++index)
        buttons[index]->updateBackground(highlighted && index == position);
}

CSpliceAdjustWidget::CSpliceAdjustWidget(QWidget* parent, CSpliceView* view) : QWidget(parent), m_pView(view)
{
    setObjectName("SpliceAdjustWidget");
    setFixedWidth(kPanelWidth);

    // Made without a parent, since setWidget below hands it to the scroll area, which then owns
    // it.
    auto* catalogue = new QWidget;
    auto* grid = new QGridLayout(catalogue);
    grid->setObjectName("gridLayout");
    // The scroll bar stands in the right margin.
    grid->setContentsMargins(kSideMargin, 6, 0, 9);
    grid->setSpacing(0);
    grid->setAlignment(Qt::AlignTop | Qt::AlignLeft);
    initSpliceTemplate(*grid);

    auto* scrollArea = new QScrollArea(this);
    scrollArea->setObjectName("templateScrollArea");
    scrollArea->setFrameShape(QFrame::NoFrame);
    scrollArea->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scrollArea->setWidgetResizable(true);
    scrollArea->setWidget(catalogue);

    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(0, 9, 0, 0);
    column->setSpacing(6);
    column->addWidget(new CPictureButton(this, "templateBtn", tr("Templates"), {"Splice/template_checked.png"}), 0,
                      Qt::AlignHCenter);
    column->addWidget(scrollArea, 1);
    // Comes last because it goes through the buttons that initSpliceTemplate has put into both
    // sets.
    initSpliceParam();
}

void CSpliceAdjustWidget::initSpliceTemplate(QGridLayout& grid)
{
    addSwatches(grid);
    addTemplates(grid);
}

void CSpliceAdjustWidget::addSwatches(QGridLayout& grid)
{
    auto* row = new QHBoxLayout;
    row->setObjectName("topLayout");
    row->setContentsMargins(0, 0, 0, 10);
    grid.addLayout(row, 0, 0, 1, kColumns);
    for (int position = 0; const char* name : kBackgroundNames) {
        auto* swatch = new CSpliceTemplate(this, CSpliceTemplate::EKind::Swatch);
        swatch->setObjectName(QString("swatch%1").arg(position));
        swatch->setProperty("src_positionNumbers", position);
        // tr() finds the text because the names were marked for translation under this class's
        // context.
        resources::describe(swatch, tr(name));
        // The pictures count from 1 and the positions from 0, so position 0 shows C1.png.
        swatch->updateImg(resources::pixmap(QString("SpliceTemplateIcon/C%1.png").arg(position + 1)));
        // The position is captured by value, as the loop goes on changing it.
        connect(swatch, &CSpliceTemplate::updateTemplate, this, [this, position] { onUpdateBackTexture(position); });
        // Adding the swatch to the row also moves it from the panel into the catalogue widget, so
        // it scrolls with the templates.
        row->addWidget(swatch, 1, Qt::AlignCenter);
        m_swatches.buttons << swatch;
        ++position;
    }
}

void CSpliceAdjustWidget::addTemplates(QGridLayout& grid)
{
    const int count = collage::countTemplates();
    for (int position = 0; position < count; ++position) {
        const QString name = collage::templateName(position);
        auto* thumbnail = new CSpliceTemplate(this, CSpliceTemplate::EKind::Thumbnail);
        thumbnail->setObjectName(name);
        thumbnail->setProperty("src_positionNumbers", position);
        thumbnail->setProperty("src_template", name);
        thumbnail->setAccessibleName(tr("Template %1").arg(position + 1));
        thumbnail->updateImg(resources::pixmap(platform::resourcePath(name + "/icon.png")));
        connect(thumbnail, &CSpliceTemplate::updateTemplate, this, [this, position] { onUpdateTemplate(position); });
        // Row 0 belongs to the swatches. With two columns, position 3 lands in row 1 + 3 / 2 = 2,
        // column 1.
        grid.addWidget(thumbnail, 1 + position / kColumns, position % kColumns);
        m_templates.buttons << thumbnail;
    }
}

void CSpliceAdjustWidget::initSpliceParam()
{
    m_templates.choose(0, false);
    m_swatches.choose(0, false);
    m_pView->init();
}

void CSpliceAdjustWidget::showTemplate()
{
    // Goes straight to loadTemplate, because initSpliceParam has already made 0 current without
    // loading anything, and onUpdateTemplate would take it for a repeated choice.
    loadTemplate(0);
}

void CSpliceAdjustWidget::loadTemplate(int position)
{
    // When the view refuses the elements, both sets keep their marks, so the panel still matches
    // the collage that is on the canvas.
    if (!m_pView->setTemplateMap(collage::readXML(collage::templateName(position))))
        return;
    m_templates.choose(position);
    m_swatches.choose(0);
}

void CSpliceAdjustWidget::onUpdateTemplate(int position)
{
    if (position != m_templates.current)
        loadTemplate(position);
}

void CSpliceAdjustWidget::onUpdateBackTexture(int position)
{
    if (position == m_swatches.current)
        return;
    m_swatches.choose(position);
    m_pView->setBackgroundTexture(position);
}
