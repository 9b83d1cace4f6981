#pragma once

#include <QVariantMap>

class QIODevice;

/// The settings file's format: an XML property list whose one dictionary has flat keys. The key "group/name" is
/// stored as "group.name". Values are booleans, integers, reals, strings, lists of strings, bytes and rectangles.
namespace platform {

/// A file that is not such a list gives false and no values.
bool readPropertyList(QIODevice& device, QVariantMap& values);
bool writePropertyList(QIODevice& device, const QVariantMap& values);

} // namespace platform
