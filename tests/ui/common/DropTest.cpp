/*
 * Passes acceptDrop an enter and a drop event for several sets of offered actions. A source that
 * hears "moved" may delete its file, so a drop must report a copy or nothing.
 */
#include "ui/common/Drop.h"

#include <QDropEvent>
#include <QMimeData>
#include <gtest/gtest.h>

TEST(Drop, NeverReportsAFileOfAnotherProgramAsMoved)
{
    const QMimeData data;
    const struct
    {
        Qt::DropActions offered;
        Qt::DropAction reported;
    } cases[] = {
        {Qt::CopyAction, Qt::CopyAction},
        {Qt::CopyAction | Qt::MoveAction | Qt::LinkAction, Qt::CopyAction},
        {Qt::MoveAction, Qt::IgnoreAction},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(int(row.offered));
        QDragEnterEvent enter({}, row.offered, &data, Qt::LeftButton, {});
        acceptDrop(&enter);
        EXPECT_TRUE(enter.isAccepted());
        EXPECT_NE(enter.dropAction(), Qt::IgnoreAction) << "the drop would never come";
        QDropEvent drop({}, row.offered, &data, Qt::LeftButton, {});
        // Starts from the dangerous answer, so acceptDrop has to replace it. Where moving is all
        // that is offered, the drop is still accepted but reported as ignored.
        drop.setDropAction(Qt::MoveAction);
        acceptDrop(&drop);
        EXPECT_TRUE(drop.isAccepted());
        EXPECT_EQ(drop.dropAction(), row.reported);
    }
}
