#pragma once

/// What can happen to the user's work.
enum class EWorkEvent {
    /// The current page has changed the picture, or has made one.
    Edited,
    /// The page's result has become the working picture.
    Applied,
    /// The page's changes are gone, and the working picture is shown again.
    Discarded,
    ExportBegan,
    /// A file holds all that was shown when the export began.
    Exported,
    /// The page says that its own changes need no question. It does not speak for the working picture beneath them.
    PageSettled,
    /// The picture is gone, or the user has given it up.
    Dropped,
};

/// Decides whether the window shows something that no file holds.
///
/// There are two pictures to answer for: the page's result, and the working picture from which the page started and
/// to which a discard returns. An export saves the second only while the page has not changed it.
class CUnsavedWork
{
public:
    void note(EWorkEvent event);
    [[nodiscard]] bool isUnsaved() const;

private:
    enum class EPage { Untouched, Unsaved, Saved };

    EPage m_page = EPage::Untouched;
    bool m_bWorkingPictureUnsaved = false;
    bool m_bEditedSinceExportBegan = false;
};
