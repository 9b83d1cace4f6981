#pragma once

#include "ArtworkError.h"

#include <QHash>
#include <QList>
#include <QRect>
#include <QString>

namespace artwork {

enum class EState { Normal, Hover, Pressed, Checked, Disabled };

/// One kind drawn into one rectangle of a picture.
struct SLayer
{
    QRect rect;
    QString kind;
    QHash<QString, QString> attributes;
};

struct SPicture
{
    QString path;   ///< below the picture root, as "ToolBar/undo.png"
    QString origin; ///< table file and line, for error messages
    QSize size;
    EState state = EState::Normal;
    QList<SLayer> layers;
};

/// Reads one table; docs/interface-pictures.md describes the rows.
[[nodiscard]] QList<SPicture> readTable(const QString& fileName, const QString& text);

} // namespace artwork
