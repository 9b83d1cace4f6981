#pragma once

#include "client/ClientTypes.h"
#include "client/FileFacts.h"
#include "pixel/Image.h"

#include <QImage>
#include <QString>

namespace ZOR {

struct SOutcome
{
    /// Below 0 on failure.
    int code = 0;
    QString message = {};

    static SOutcome failure(const QString& message) { return {-1, message}; }
    bool ok() const { return code >= 0; }
};

enum class EAnswer {
    Preview,
    FullScreen,
    /// The page at full size, to be applied or saved.
    Whole,
};

/// What a worker reports of one command. It holds that command's own pictures, which later commands cannot touch.
struct SWorkerResult
{
    E_TOOL_PAGE page = kPageBrowse;
    int cmdId = kCmdNone;
    SOutcome outcome = {};
    EAnswer answer = EAnswer::Preview;
    /// For the client to keep or to pass to another worker.
    pixel::SharedImage picture = {};
    /// For the window; converted by the worker, so that the GUI thread need not.
    QImage shown = {};
    /// Of the file that was read, as it was before.
    SFileFacts file = {};
};

} // namespace ZOR
