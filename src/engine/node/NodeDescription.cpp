#include "engine/node/NodeDescription.h"

namespace ZOR {

SPropertyRow SPropertyRow::onChange(EOnChange reaction) &&
{
    change = reaction;
    return std::move(*this);
}

SPropertyRow SPropertyRow::entity(EEntityRole entityRole, const QString& text) &&
{
    contextText = text;
    role = entityRole;
    if (change == EOnChange::AnnounceAndRun)
        change = EOnChange::Run;
    return std::move(*this);
}

SPropertyRow SPropertyRow::readOnly() &&
{
    writable = false;
    return std::move(*this);
}

SPropertyRow SPropertyRow::notPreset() &&
{
    preset = false;
    return std::move(*this);
}

SPropertyRow SPropertyRow::choices(PropertyOptions list) &&
{
    options = std::move(list);
    return std::move(*this);
}

} // namespace ZOR
