/*
 * Keeps one state for the page's result and one flag for the working picture beneath it, and moves
 * both on with each event.
 */
#include "ui/shell/UnsavedWork.h"

void CUnsavedWork::note(EWorkEvent event)
{
    switch (event) {
    case EWorkEvent::Edited:
        m_page = EPage::Unsaved;
        m_bEditedSinceExportBegan = true;
        break;
    case EWorkEvent::Applied:
        // Must come before the page is reset, because isUnsaved still reads the page here: an
        // Unsaved page hands true down, an untouched one leaves the flag as it was.
        m_bWorkingPictureUnsaved = isUnsaved();
        m_page = EPage::Untouched;
        break;
    case EWorkEvent::Discarded:
        m_page = EPage::Untouched;
        break;
    case EWorkEvent::ExportBegan:
        m_bEditedSinceExportBegan = false;
        break;
    case EWorkEvent::Exported:
        if (m_page == EPage::Untouched)
            m_bWorkingPictureUnsaved = false;
        else if (!m_bEditedSinceExportBegan)
            m_page = EPage::Saved;
        break;
    case EWorkEvent::PageSettled:
        if (m_page == EPage::Unsaved)
            m_page = EPage::Saved;
        break;
    case EWorkEvent::Dropped:
        *this = {};
        break;
    }
}

bool CUnsavedWork::isUnsaved() const
{
    return m_page == EPage::Untouched ? m_bWorkingPictureUnsaved : m_page == EPage::Unsaved;
}
