#pragma once

#include "engine/property/PropertyDef.h"

#include <functional>
#include <vector>

namespace ZOR {

class CDescribedNode;
class IPropertyBase;

/// What setting a property to a new value does. Loading a project never does anything.
enum class EOnChange {
    AnnounceAndRun, ///< Fires the change signal, then runs the node.
    Run,
    Nothing,
};

/// Marks a text property that names an image entity. All such properties offer the scene's entities as options.
enum class EEntityRole {
    None,
    Input,   ///< Read by the node, and in its context list.
    Output,  ///< Written by the node, and in its context list.
    Named,   ///< Not in the context list.
    Offered, ///< Not in the context list, and a fresh ("init") node does not preset it.
};

/// One property of a node kind. Make rows with CDescribedNode::row and refine them with the calls below.
struct SPropertyRow
{
    QString key;
    QString displayName;
    QString description;
    EPropertyType type;
    /// Makes the property in a node and stores it in the node's member.
    std::function<void(CDescribedNode& node, CPropertyDef* definition, EOnChange onChange)> create;
    EOnChange change = EOnChange::AnnounceAndRun;
    EEntityRole role = EEntityRole::None;
    /// Replaces the usual description of the entity in the context list.
    QString contextText = {};
    PropertyOptions options = {};
    bool writable = true;
    bool preset = true;

    SPropertyRow onChange(EOnChange reaction) &&;
    SPropertyRow entity(EEntityRole entityRole, const QString& text = {}) &&;
    /// Tells a host that the node itself fills in the value.
    SPropertyRow readOnly() &&;
    /// Keeps a fresh ("init") node from presetting this input or output.
    SPropertyRow notPreset() &&;
    SPropertyRow choices(PropertyOptions list) &&;
};

/// All that differs between the factories of two node kinds.
struct SNodeDescription
{
    /// The "typename" of project files.
    QString typeName;
    QString displayName;
    unsigned int objectType;
    QString icon = QStringLiteral("images/scenelogic.svg");
    /// A fresh node is named with this, "#" and a number.
    QString instanceName;
    std::vector<SPropertyRow> properties;
};

} // namespace ZOR
