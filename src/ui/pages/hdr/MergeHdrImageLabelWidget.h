#pragma once

#include "ui/pages/hdr/Bracket.h"

#include <QWidget>

class QPushButton;

/// One square of the merge page: a photo with its delete button, or the note that asks for photos. GUI thread only.
class CMergeHdrImageLabelWidget : public QWidget
{
    Q_OBJECT

public:
    static constexpr int kSide = 150;

    /// A photo, waiting for its thumbnail and locked. Without a path, the note.
    explicit CMergeHdrImageLabelWidget(QWidget* parent, const QString& path = {});

    const SBracket& photo() const { return m_photo; }
    bool isWaiting() const { return m_state == EState::Waiting; }

    /// Ends the wait. A photo that could not be read has neither thumbnail nor size, and shows the empty frame.
    void setThumbnail(const QImage& thumbnail, QSize sourceSize);
    void setPositionNumber(int position) { setProperty("src_positionNumber", position); }
    /// The delete button does nothing until this is set.
    void setIsLoadingImageFinished(bool finished) { m_bIsLoadingImageFinished = finished; }

public slots:
    void changeSelectState();
    void setFullScreen();

signals:
    /// False when the photo is to leave the set.
    void changeState(bool selected);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent*) override {}
    void mouseMoveEvent(QMouseEvent*) override {}

private:
    enum class EState {
        Note,
        Waiting,
        Dressed,
    };

    void paintPhoto(QPainter& painter) const;
    void paintNote(QPainter& painter) const;

    SBracket m_photo;
    EState m_state;
    /// Scaled to fill the cell, and smaller for under the pointer, so that more of it shows.
    QPixmap m_filling;
    QPixmap m_reduced;
    QPushButton* m_pSelectButton;
    bool m_bSelected = true;
    bool m_bIsLoadingImageFinished = false;
};
