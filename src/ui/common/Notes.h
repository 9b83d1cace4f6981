#pragma once

#include <QSize>
#include <QString>

/// Everything that the program tells or asks in a box of its own.
enum ENote : int {
    kNoteSaved = 0,
    kNoteSaveFailed = 1,
    kNoteProcessing = 2,
    kNoteLeaveHdr = 3,
    kNoteSizesDiffer = 4,
    kNoteSamePicture = 5,
    kNoteCannotLoad = 6,
    kNoteEmptyMergeSet = 7,
    kNoteNoImage = 8,
    kNoteUpdate = 9,
    kNoteApply = 10,
    kNotePrecisionChanged = 11,
    kNoteHdrFileInMergeSet = 12,
    kNoteTokenExpired = 13,
    kNoteLoadHdr = 14,
    kNoteWrongSize = 15,
    kNoteNotAligned = 16,
    kNoteSavedWithoutEdits = 17,
    kNoteShuttingDown = 18,
    kNoteSave = 19,
    kNoteSaveBeforeNewHdr = 20,
    kNoteSaveBeforeHdr = 21,
    kNoteSaveBeforeCollage = 22,
    kNoteSaveBeforeSplash = 23,
    kNoteApplyHdr = 24,
    kNoteApplyDeveloped = 25,
    kNoteCount,
};

/// What the dialog of a note offers. Notes with the same answers have the same room for their words.
enum class EAnswers {
    Ok,
    YesNo,
    YesNoCancel,
    /// One below the other, each with its meaning.
    YesNoCancelExplained,
};

/// The size of the `CNoteLabel` beside such answers.
QSize noteRoom(EAnswers answers);

struct SNote
{
    /// What `CNoteLabel` draws in front of the words.
    const char* sign;
    EAnswers answers;
    /// In English; `words()` is in the user's language.
    const char* source;

    [[nodiscard]] QString words() const;
};

/// Null for a number that is no `ENote`.
const SNote* findNote(int note);
