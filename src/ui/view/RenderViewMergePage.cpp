// The view as the host of the HDR merge page.

#include "ui/view/RenderViewWidget.h"

#include "ui/view/MergePage.h"

#include <QBoxLayout>

void CRenderViewWidget::setMergePage(CMergePage* page)
{
    // The layout makes the page a child of the view and lets it fill the whole of it. A widget
    // takes only one layout, so this is to be called once.
    m_pMergeHDRWidget = page;
    auto* layout = new QHBoxLayout(this);
    layout->setObjectName("HDRVerticalLayout");
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(page);
    page->hide();
}

void CRenderViewWidget::hideMergeHDRPanel(bool hide)
{
    // A child is visible only if its parent is, so the view comes first. Hiding the page leaves
    // the view itself showing.
    if (!hide)
        show();
    if (m_pMergeHDRWidget)
        m_pMergeHDRWidget->setVisible(!hide);
    update();
}

bool CRenderViewWidget::HDRIsVisible() const
{
    // False also while the view is hidden, whatever the page's own setting.
    return m_pMergeHDRWidget && m_pMergeHDRWidget->isVisible();
}

bool CRenderViewWidget::switchHDRInfo()
{
    // With no page there are no photos to ask about, and leaving is allowed.
    return !m_pMergeHDRWidget || m_pMergeHDRWidget->switchHDRInfo();
}

void CRenderViewWidget::startMergeToHDR()
{
    // The rotation starts afresh with each merge and is cleared again in merHdrOK(), even when
    // there is no page.
    m_iRotateAngle = 0;
    if (m_pMergeHDRWidget)
        m_pMergeHDRWidget->startMergeToHDR();
}

void CRenderViewWidget::merHdrOK()
{
    if (m_pMergeHDRWidget)
        m_pMergeHDRWidget->merHdrEnd();
    m_iRotateAngle = 0;
}

void CRenderViewWidget::clearHDR()
{
    if (m_pMergeHDRWidget)
        m_pMergeHDRWidget->onclearAllImages();
}

void CRenderViewWidget::deleteImageLabelInMergeHdr(const QString& path)
{
    if (m_pMergeHDRWidget)
        m_pMergeHDRWidget->deleteAImageLabel(path);
}

void CRenderViewWidget::setDropMergeFiles(const QStringList& paths)
{
    if (m_pMergeHDRWidget)
        m_pMergeHDRWidget->addDropPhoto(paths);
}

void CRenderViewWidget::setMergeFiles(const QStringList& paths)
{
    // Replaces the photos listed so far; dropped files take the other way, through addDropPhoto().
    if (m_pMergeHDRWidget)
        m_pMergeHDRWidget->addImages(paths, CMergePage::kReplacePhotos);
}

bool CRenderViewWidget::isHDRFileListSizeEmpty() const
{
    // No page counts as an empty list, whereas the state queries below answer false without one.
    return !m_pMergeHDRWidget || m_pMergeHDRWidget->isFileListEmpty();
}

bool CRenderViewWidget::isHDRPanelLoadingImage() const
{
    return m_pMergeHDRWidget && m_pMergeHDRWidget->isLoadingImage();
}

bool CRenderViewWidget::getIsRemoveGhostValue() const
{
    return m_pMergeHDRWidget && m_pMergeHDRWidget->getIsRemoveGhostValue();
}

bool CRenderViewWidget::getIsAlginValue() const
{
    return m_pMergeHDRWidget && m_pMergeHDRWidget->getIsAlginValue();
}

bool CRenderViewWidget::getTheMergeHdrWidget_FlashImageIconTimer_IsActive() const
{
    return m_pMergeHDRWidget && m_pMergeHDRWidget->getTheFlashImageIconTimerState_isActive();
}
