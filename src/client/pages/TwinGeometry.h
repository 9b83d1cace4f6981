#pragma once

#include "client/ClientTypes.h"

#include <QList>
#include <QSize>

// Geometry reaches the client in pixels of the full picture, and a small thread needs it in those of the twin.

namespace ZOR {

/// The values of a kApertureFocus command.
QVector<int> focusForTwin(QVector<int> focus, QSize full, QSize twin);

/// The values of a kFastCrop command.
QVector<double> cropForTwin(QVector<double> crop, QSize full, QSize twin);

} // namespace ZOR
