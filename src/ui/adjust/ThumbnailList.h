#pragma once

#include <QMap>
#include <QWidget>

#include <array>

class CEffectThumnail;
class QScrollArea;
class QSlider;
class QVBoxLayout;

/// A scrolling list of effect thumbnails in two columns, of which at most one is highlighted. It only
/// reports clicks: its owner decides what is selected. GUI thread only.
class CThumbnailList : public QWidget
{
    Q_OBJECT

public:
    /// The parts are named `prefix` plus "ScrollArea", "LeftLayout", "BackgroundTop" and so on.
    CThumbnailList(const QString& prefix, QWidget* parent);

    /// Entries fill the rows from left to right.
    CEffectThumnail* addEntry(int id, const QString& name, const QImage& picture);
    /// Moves the highlight to an entry; an id that is not in the list only removes it.
    void highlight(int id);
    /// Brings the row of an entry to the top, as far as the list scrolls.
    void scrollTo(int id);
    void scrollToTop();
    /// Whether there are more rows than fit.
    bool overflows() const;

    /// Makes a vertical slider the list's scroll bar. Its maximum, at its top end, is the top of the list.
    void mirrorOn(QSlider* slider);
    QScrollArea* scrollArea() const { return m_pScrollArea; }

signals:
    void picked(int id);

private:
    struct SEntry
    {
        CEffectThumnail* thumbnail = nullptr;
        int row = 0;
    };

    QScrollArea* m_pScrollArea;
    std::array<QVBoxLayout*, 2> m_columns{};
    QMap<int, SEntry> m_entries;
    int m_count = 0;
    CEffectThumnail* m_pHighlighted = nullptr;
};
