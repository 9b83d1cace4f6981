#pragma once

#include "engine/property/PropertyValue.h"

class QDomElement;

/// Reads the elements of a project file. Nothing in a file is trusted.
namespace ZOR {

class CCustomPropertySet;
class CLog;
struct SProjectOptions;

/// Adds what the "Project" element holds to the options.
void loadProjectOptions(const QDomElement& project, SProjectOptions& options);

/// The creation map of an "Object" element; empty when it lacks a name or a type name.
PropertyMap readObjectProperties(const QDomElement& object);

/// Names that the set has are skipped. Types that it cannot hold are skipped and logged.
void readCustomPropertySet(const QDomElement& element, CCustomPropertySet& set, CLog& log);

/// The child elements of that name, or all of them.
QVector<QDomElement> childElements(const QDomElement& parent, const QString& name = {});

} // namespace ZOR
