#pragma once

#include "ui/shell/ShellPart.h"

class ActionLabel;

/// Keeps the strip's check marks in step with the photos of the HDR merge page. A photo that was dropped on the
/// page has no item in the strip, and so no mark.
class CMergeSet : public CShellPart
{
public:
    explicit CMergeSet(SShell& shell);

    /// The New HDR command, which asks about unsaved work first.
    void onMergeToHDR();
    /// The Clear All command.
    void onClearHDR();

    /// Drops the merged picture and shows the merge page, empty or holding `first`.
    void startNewSet(ActionLabel* first = nullptr);
    /// Adds the item's photo to the set, or removes it when it is in it.
    void addImageForHDR(ActionLabel* item);
    /// Shows or leaves the merge page, with the commands that belong to it.
    void showHDR(bool show);
    /// Leaves the merge page for its result, and shows the set as the strip's selection.
    void showMergedPicture();

    void clearGouGouList();
    void cancelSingleGouGou(const QString& path);
    /// Empties the set before the strip's items are deleted.
    void forgetItems();

    /// Whether the items could be merged: one size, one format, and no Radiance or OpenEXR file.
    static bool getAlignmentProperty(const QList<ActionLabel*>& items);

private:
    void cancelAllGouGou(bool tick);

    QList<ActionLabel*> m_listGouGou;
};
