#pragma once

#include "client/FileFacts.h"

#include <QImage>
#include <QPixmap>
#include <QWidget>

class QDrag;

/// One picture of the thumbnail strip. It also carries "src_path", "src_positionNumbers", "src_width" and
/// "src_height" as dynamic properties.
class ActionLabel : public QWidget
{
    Q_OBJECT

public:
    static constexpr int kWidth = 88;
    static constexpr int kHeight = 85;

    /// `position` counts from 1.
    ActionLabel(QWidget* parent, const QString& path, int position);

    QString path() const;
    int position() const;
    /// The size of the picture itself; 0 by 0 until its thumbnail has arrived.
    QSize sourceSize() const;
    /// The suffix in upper case.
    QString getFormat() const;
    bool isOrdinaryPicture() const { return m_bOrdinary; }

    /// The file as it was when its thumbnail was read.
    const ZOR::SFileFacts& file() const { return m_file; }
    void setFile(const ZOR::SFileFacts& file) { m_file = file; }

    /// Takes the client's answer. A null icon is a failure.
    void updateImg(const QImage& icon, QSize sourceSize);
    /// Frees the icon, which is a hundred times larger than the thumbnail that the strip shows.
    void dropIcon() { m_icon = {}; }
    /// The thumbnail is there, and its icon has been dropped.
    bool lacksIcon() const { return m_bIconLoaded && !m_thumbnail.isNull() && m_icon.isNull(); }
    /// For when the file has changed. The old thumbnail stays in view until the next answer, but cannot be used.
    void forgetIcon();
    bool isIconLoaded() const { return m_bIconLoaded; }
    /// The cached thumbnail if there is one, else the icon, or the small thumbnail where that has been dropped.
    QImage getIconimg() const;
    /// For a drag that waits for an icon which will not come.
    void cancelDrag() { m_bDragArmed = m_bDragDelayed = false; }

    /// False gives the look of a selected item.
    void updateBackground(bool normal);
    bool isSelected() const { return !m_bNormal; }
    void setIsSelectedForMergeHdr(bool selected);
    bool getIsSelectedForMergeHdr() const { return m_bSelectedForMergeHdr; }

signals:
    void pressClicked();
    void doubleClicked();
    /// The receiver runs the drag, or leaves it.
    void dragImage(QDrag* drag);

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    void startDrag();

    ZOR::SFileFacts m_file;
    QImage m_icon;
    QPixmap m_thumbnail;
    bool m_bOrdinary;
    bool m_bIconLoaded = false;
    bool m_bNormal = true;
    bool m_bSelectedForMergeHdr = false;
    bool m_bDragArmed = false;
    bool m_bDragDelayed = false;
};
