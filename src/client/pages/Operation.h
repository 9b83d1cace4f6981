#pragma once

#include "client/ClientTypes.h"
#include "pixel/Image.h"

#include <QList>
#include <QPoint>

namespace ZOR {

/// The payload of a command; each algorithm reads the fields that it needs.
struct SOperateParam
{
    int iValue = -1;
    QVector<int> vecInt = {};
    QVector<double> vecDouble = {};
    QVector<QPoint> vecPoint = {};
    bool bValue = false;
    /// For an apply or a save: a picture to render in place of the thread's source.
    pixel::SharedImage source = {};

    bool operator==(const SOperateParam&) const = default;
};

/// One command to a page thread.
struct SOperation
{
    E_TOOL_PAGE page = kPageBrowse;
    /// An id of the thread's family.
    int algorithm = -1;
    SOperateParam param = {};
    int iCmdId = kCmdNone;
    bool bDropIfBusy = false;

    bool operator==(const SOperation&) const = default;
};

} // namespace ZOR
