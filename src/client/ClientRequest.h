#pragma once

#include "client/ClientTypes.h"

#include <QList>
#include <QMetaType>
#include <QPoint>
#include <QString>

namespace ZOR {

enum class ERequest {
    Set,     ///< algorithm and its payload, droppable
    Enable,  ///< algorithm; value is 1 or 0
    Preview, ///< doubles {view width, view height, x, y, width, height, scale}; value is the angle
    FullScreen,
    Apply,         ///< value is the next page
    ApplyPainting, ///< value is the next page
    Save,          ///< path; ints {colour space, quality, 16 bits}; value is the next page
    Import,        ///< path; ints {align, remove ghosts, width, height, full size, RAW preview}
    StopImport,
    Icon,    ///< path; ints {width, height}
    HdrIcon, ///< path; ints {width, height}
    ToneMap, ///< ints are the tone-mapping block
    Resize,  ///< ints {from the crop, width, height}; doubles are the region
    ResetResize,
    Collage, ///< value is the number of elements
    CreatePipeline,
    DestroyPipeline,
};

/// One call on the processing client, as CIPClient::requested announces it.
struct SClientRequest
{
    ERequest kind = ERequest::Set;
    E_TOOL_PAGE page = kPageBrowse;
    int algorithm = -1;
    int value = -1;
    QList<int> ints = {};
    QList<double> doubles = {};
    QList<QPoint> points = {};
    QString path = {};
    int cmdId = kCmdNone;
    bool droppable = false;

    bool operator==(const SClientRequest&) const = default;
};

} // namespace ZOR

Q_DECLARE_METATYPE(ZOR::SClientRequest)
