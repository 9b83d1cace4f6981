/*
 * Replays short sequences of work events on CUnsavedWork and checks whether unsaved changes
 * remain. Pending edits lie on top of applied ones: Discarded drops the pending edits and brings
 * the applied state back. An export saves the state in which it began, and counts only once
 * Exported arrives.
 */
#include "ui/shell/UnsavedWork.h"

#include <gtest/gtest.h>

#include <vector>

using enum EWorkEvent;

TEST(UnsavedWork, FollowsFromWhatHappened)
{
    constexpr bool kUnsaved = true;
    constexpr bool kSaved = false;
    // The order decides. Edit, apply, export, edit, discard is saved, because the applied state
    // itself was exported. If the export held a further edit, discarding returns to an applied
    // state that was never written, so work is unsaved.
    const struct
    {
        const char* story;
        std::vector<EWorkEvent> events;
        bool unsaved;
    } cases[] = {
        {"just opened", {}, kSaved},
        {"applied without a change", {Applied}, kSaved},
        {"edited", {Edited}, kUnsaved},
        {"edit discarded", {Edited, Discarded}, kSaved},
        {"edit applied", {Edited, Applied}, kUnsaved},
        {"a discard keeps what was applied", {Edited, Applied, Edited, Discarded}, kUnsaved},
        {"exported", {Edited, ExportBegan, Exported}, kSaved},
        {"export failed", {Edited, ExportBegan}, kUnsaved},
        {"edited during the export", {Edited, ExportBegan, Edited, Exported}, kUnsaved},
        {"edited after the export", {Edited, ExportBegan, Exported, Edited}, kUnsaved},
        {"exported, then applied", {Edited, Applied, Edited, ExportBegan, Exported, Applied}, kSaved},
        {"applied, then exported", {Edited, Applied, ExportBegan, Exported, Edited, Discarded}, kSaved},
        {"back from an export to the opened picture", {Edited, ExportBegan, Exported, Discarded}, kSaved},
        {"back from an export to an applied edit",
         {Edited, Applied, Edited, ExportBegan, Exported, Discarded},
         kUnsaved},
        {"a page settles its own changes", {Edited, Applied, Edited, PageSettled}, kSaved},
        {"but not those beneath them", {Edited, Applied, Edited, PageSettled, Discarded}, kUnsaved},
        {"nor those of an earlier page", {Edited, Applied, PageSettled}, kUnsaved},
        {"dropped", {Edited, Applied, Edited, Dropped}, kSaved},
    };
    // A new object for each story keeps the rows independent.
    for (const auto& [story, events, unsaved] : cases) {
        CUnsavedWork work;
        for (const EWorkEvent event : events)
            work.note(event);
        EXPECT_EQ(work.isUnsaved(), unsaved) << story;
    }
}
