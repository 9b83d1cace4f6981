#pragma once

#include <QString>

/// The text of a project file's elements.
namespace ZOR {

class CBaseObject;
class CCustomPropertySet;
struct SProjectOptions;

/// A whole file: the options and, unless `root` is null, every serializable object below it, parents first.
QString getProjectSaveString(const SProjectOptions& options, CBaseObject* root, bool saveAs);

QString getObjectSaveString(CBaseObject* object, int indent, bool withId, bool withParent);
/// Empty for a null set.
QString getCustomPropertySaveString(const CCustomPropertySet* set, int indent);
/// A "UserData" block for other serializers; project files have none. Empty for a null or empty set.
QString getUserDataSaveString(const CCustomPropertySet* set, int indent);

} // namespace ZOR
