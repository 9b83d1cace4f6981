#pragma once

#include "ui/shell/strip/ScrollArea.h"

#include <QStringList>

class ActionLabel;
class QBoxLayout;
class QDrag;

/// The row of opened pictures: their order, the current one and the selection. `CThumbnailLoader` fills in the
/// thumbnails.
class CThumbnailStrip : public CScrollArea
{
    Q_OBJECT

public:
    enum EDirection { kBackward = -1, kForward = 1 };

    explicit CThumbnailStrip(QWidget* parent = nullptr);

    const QList<ActionLabel*>& items() const { return m_items; }
    QStringList paths() const;
    bool isEmpty() const { return m_items.isEmpty(); }
    void append(const QStringList& paths);
    void clearMinimapList();

    /// The picture being edited; null without one.
    ActionLabel* current() const { return m_pRecordIcon; }
    void setCurrent(ActionLabel* item) { m_pRecordIcon = item; }
    /// The next shown item beside the current one; null at the end. Without a current one, forward is the first.
    ActionLabel* neighbour(EDirection direction) const;
    void scrollTo(const ActionLabel& item);
    void scrollToEnd();

    QList<ActionLabel*> selection() const;
    void select(ActionLabel* item);
    void clear_m_set();
    /// Toggles the item in the selection and makes it the current one.
    void onCtrlSelectImages(ActionLabel* item);
    /// Selects everything from the current item to this one.
    void onShiftSelectImages(const ActionLabel* item);

    /// The develop page shows only RAW and HDR files.
    void hideLDRImage(bool hide);
    /// The shown items, from the first one in view to the end, and then those before it.
    QList<ActionLabel*> shownItemsFromView() const;

signals:
    void pressed(ActionLabel* item);
    void dragStarted(QDrag* drag);
    /// Other items than before may be in view.
    void viewChanged();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    bool isShown(const ActionLabel& item) const;
    QList<ActionLabel*> shownItems() const;
    void fitContents();

    QBoxLayout* m_pDirLayout;
    QList<ActionLabel*> m_items;
    ActionLabel* m_pRecordIcon = nullptr;
    bool m_bHideOrdinary = false;
};
