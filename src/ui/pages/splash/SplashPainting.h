#pragma once

#include "ui/pages/splash/SplashTypes.h"

#include <QImage>
#include <QList>

#include <opencv2/core/mat.hpp>

#include <deque>

/// A photo under a grey copy of itself, and the mask that says how much of the grey is left, with its history.
///
/// Strokes work on a copy of at most 1800 pixels a side, so they cost the same on any photo; only `result` looks at
/// the whole one. One thread at a time.
class CSplashPainting
{
public:
    /// `picture` is not null.
    explicit CSplashPainting(const QImage& picture);

    /// The working size, in which strokes are measured.
    [[nodiscard]] QSize size() const { return m_workImage.size(); }

    /// Dabs `stamp` (see `SSplashBrush::stamp`) at `from` and along the line to `to`. Returns the area touched.
    QRect stroke(const QImage& stamp, QPoint from, QPoint to, EPaintObject brush);
    /// Makes the strokes since the last call one step of the history.
    void recordStroke();

    [[nodiscard]] bool canUndo() const { return m_historyIndex > 0; }
    [[nodiscard]] bool canRedo() const { return m_historyIndex + 1 < m_history.size(); }
    void undo();
    void redo();
    /// All grey again, without a history.
    void clear();

    /// A quarter turn. It is no step of the history: earlier steps turn with it.
    void rotate(bool clockwise);

    /// The rectangle `part` of the painting as it looks when scaled to `shownSize`.
    [[nodiscard]] QImage render(QSize shownSize, const QRect& part, ColorVer view) const;
    /// The painting at the photo's own size, in its real colours.
    [[nodiscard]] QImage result() const;

    /// One point for each pixel of the line, from the smaller coordinate up to just before the larger.
    [[nodiscard]] static QList<QPoint> getLineFromPoints(QPoint first, QPoint second);

private:
    QRect dab(const QImage& stamp, QPoint centre, EPaintObject brush);
    void restore(std::size_t index);
    const QImage& pictureFor(QSize shownSize) const;

    QImage m_srcImage;
    QImage m_workImage;
    /// The working picture as last shown smaller than it is.
    mutable QImage m_reduced;
    /// 255 where the painting is grey, 0 where it has its full colour.
    cv::Mat m_mask;
    /// Reduced copies of the mask, the oldest first.
    std::deque<cv::Mat> m_history;
    std::size_t m_historyIndex = 0;
};
