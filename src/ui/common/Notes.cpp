/*
 * Holds the sign, the answers and the English words of each note in one constant table. Dialogs
 * and labels come in through `findNote` with a number, take the translated text from `words()`,
 * and size the label with `noteRoom`.
 */
#include "ui/common/Notes.h"

#include "platform/RowTable.h"

#include <QCoreApplication>

namespace {

using enum EAnswers;

// A row pairs a note with the sign, answers and words that belong to it. The sign is the middle of
// a file name: "done" makes `CNoteLabel` load "Other/sign_done.png". `QT_TRANSLATE_NOOP` only
// marks a text for the translation tools and leaves the English literal in place, which is what
// lets the table be `constexpr`.
constexpr TRowTable<ENote, kNoteCount, SNote> kNotes{
    {kNoteSaved, {"done", Ok, QT_TRANSLATE_NOOP("Notes", "Image is saved successfully!")}},
    {kNoteSaveFailed, {"failed", Ok, QT_TRANSLATE_NOOP("Notes", "Failed to save the image!")}},
    {kNoteProcessing, {"wait", Ok, QT_TRANSLATE_NOOP("Notes", "Image is being processed, please wait ...")}},
    {kNoteLeaveHdr,
     {"question", YesNo, QT_TRANSLATE_NOOP("Notes", "Leave the HDR module and drop the selected photos?")}},
    {kNoteSizesDiffer,
     {"warning", Ok, QT_TRANSLATE_NOOP("Notes", "Please make sure the image sizes and image formats are the same!")}},
    {kNoteSamePicture, {"info", Ok, QT_TRANSLATE_NOOP("Notes", "Same picture exists!")}},
    {kNoteCannotLoad, {"broken", Ok, QT_TRANSLATE_NOOP("Notes", "Image cannot be loaded!")}},
    {kNoteEmptyMergeSet, {"question", YesNo, QT_TRANSLATE_NOOP("Notes", "Do you want to empty the selected photos?")}},
    {kNoteNoImage, {"info", Ok, QT_TRANSLATE_NOOP("Notes", "Please select an image to edit!")}},
    {kNoteUpdate, {"update", YesNo, QT_TRANSLATE_NOOP("Notes", "A new version is available. Update now?")}},
    {kNoteApply,
     {"question", YesNoCancel,
      QT_TRANSLATE_NOOP("Notes", "Apply your changes before leaving this page?\nNo discards them for good.")}},
    {kNotePrecisionChanged, {"info", Ok, QT_TRANSLATE_NOOP("Notes", "Precision changed!")}},
    {kNoteHdrFileInMergeSet,
     {"info", Ok, QT_TRANSLATE_NOOP("Notes", "This is already an HDR picture. Open it on the Develop page.")}},
    {kNoteTokenExpired, {"warning", Ok, QT_TRANSLATE_NOOP("Notes", "The token has expired!\nPlease sign in again.")}},
    {kNoteLoadHdr, {"question", YesNo, QT_TRANSLATE_NOOP("Notes", "Do you want to load this HDR image?")}},
    {kNoteWrongSize, {"warning", Ok, QT_TRANSLATE_NOOP("Notes", "Please input the right size!")}},
    {kNoteNotAligned,
     {"warning", Ok, QT_TRANSLATE_NOOP("Notes", "Not all photos could be aligned. Please check the result.")}},
    {kNoteSavedWithoutEdits,
     {"warning", Ok, QT_TRANSLATE_NOOP("Notes", "The HDR file was saved without your edits. They are still unsaved.")}},
    {kNoteShuttingDown, {"wait", Ok, QT_TRANSLATE_NOOP("Notes", "Shutting down, please wait ...")}},
    {kNoteSave,
     {"question", YesNoCancel, QT_TRANSLATE_NOOP("Notes", "The picture has been changed.\nDo you want to save it?")}},
    {kNoteSaveBeforeNewHdr,
     {"question", YesNoCancel,
      QT_TRANSLATE_NOOP("Notes", "Do you want to save the picture before starting a new HDR image?")}},
    {kNoteSaveBeforeHdr,
     {"question", YesNoCancel, QT_TRANSLATE_NOOP("Notes", "Do you want to save the picture before switching to HDR?")}},
    {kNoteSaveBeforeCollage,
     {"question", YesNoCancel,
      QT_TRANSLATE_NOOP("Notes", "Do you want to save the picture before switching to Collage?")}},
    {kNoteSaveBeforeSplash,
     {"question", YesNoCancel,
      QT_TRANSLATE_NOOP("Notes", "Do you want to save the picture before switching to Color Splash?")}},
    {kNoteApplyHdr,
     {"question", YesNoCancelExplained,
      QT_TRANSLATE_NOOP("Notes", "Apply the HDR result before leaving? It becomes an ordinary picture, and its "
                                 "tone mapping can no longer be changed.")}},
    {kNoteApplyDeveloped,
     {"question", YesNoCancelExplained,
      QT_TRANSLATE_NOOP("Notes", "Apply the developed result before leaving? It becomes an ordinary picture, and "
                                 "these settings can no longer be changed.")}},
};

} // namespace

// `Ok` and `YesNo` have to share one size, because `CInformationDlg` makes its label once for `Ok`
// and then shows both sorts in it.
QSize noteRoom(EAnswers answers)
{
    switch (answers) {
    case Ok:
    case YesNo:
        return {237, 47};
    case YesNoCancel:
        return {337, 44};
    // The last case leaves the switch for the return below, so the function returns a value on
    // every path. With no `default`, a compiler can warn when a new kind of answer has no case.
    case YesNoCancelExplained:
        break;
    }
    return {325, 68};
}

// Translates at each call, so a change of language shows the next time a note is put up. The
// context "Notes" must match the one in the table; otherwise the lookup fails and the English
// source comes back.
QString SNote::words() const
{
    return QCoreApplication::translate("Notes", source);
}

// The pointer leads into the constant table, so it stays valid and the caller must not delete it.
const SNote* findNote(int note)
{
    // The range is checked before the table is touched. With 25 as the last note, `kNoteCount` is
    // 26: 25 gives a row, while 26 and -1 give null.
    return note >= 0 && note < kNoteCount ? &kNotes[ENote(note)] : nullptr;
}
