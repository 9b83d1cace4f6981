#pragma once

#include "ui/pages/effects/EffectCatalogue.h"

#include <QWidget>

class CThumbnailList;

/// One list of the catalogue as thumbnails, with a slider and two buttons beside it that scroll it. GUI thread only.
class CPagedList : public QWidget
{
    Q_OBJECT

public:
    static constexpr int kPagerWidth = 12;

    /// It is named `prefix` plus "Widget", and its parts `prefix` plus "Slider", "SubPage", "AddPage" and so on.
    CPagedList(const QString& prefix, const catalogue::SList& entries, int listWidth, QWidget* parent);

    CThumbnailList& thumbnails() const { return *m_pList; }
    /// From now on slider and buttons are shown only while there is something to scroll.
    void hidePagerWhenAllFit();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void initEffectIcons(const catalogue::SList& entries);
    void createPager(const QString& prefix);

    CThumbnailList* m_pList;
    QWidget* m_pPager;
};
