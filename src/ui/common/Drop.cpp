#include "ui/common/Drop.h"

#include <QDropEvent>

void acceptDrop(QDropEvent* event)
{
    event->acceptProposedAction();
    if (event->source())
        return;
    event->setDropAction(Qt::CopyAction);
    // A source that offers nothing but a move keeps its file when no action is reported.
    if (event->type() == QEvent::Drop && event->dropAction() != Qt::CopyAction)
        event->setDropAction(Qt::IgnoreAction);
}
