#pragma once

#include "nodes/creative/SpliceParam.h"
#include "ui/common/FramelessDialog.h"

class CSpliceNavigation;
class QSlider;

/// The floating tool box of one collage cell: crop, turn, mirror, zoom and remove. It hides when it loses the focus.
class CSpliceToolDialog : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CSpliceToolDialog(QWidget* parent);

    void initSpliceTool(const ZOR::spliceParam& cell);

signals:
    void cellEdited(const ZOR::spliceParam& cell);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    QPushButton* addButton(const char* name, const QString& words, const QString& picture, QPoint position);
    void addTurnButtons();
    void addZoomSlider();

    void onRotateClockwise();
    void onRotateCounterClockwise();
    void onHFlip();
    void onVFlip();
    void onDeleteImage();
    void onZoomChanged(int percent);

    CSpliceNavigation* m_pNavigation;
    QSlider* m_pZoomSlider;
};
