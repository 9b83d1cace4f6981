/*
 * Passes an entity's name and a flag to the shell's updateWidget at each step, without looking the
 * entity up or altering it. Both properties are set to run the node when they change, and the step
 * lets the chain continue without looking at the call's outcome.
 */
#include "nodes/io/WidgetNotifier.h"

#include "engine/ShellSystem.h"

namespace ZOR {

const SNodeDescription& CWidgetNotifier::description()
{
    using Self = CWidgetNotifier;
    static const SNodeDescription kind{
        .typeName = "WidgetNotifier",
        .displayName = "Widget Notifier",
        .objectType = 16,
        .icon = "images/particle.svg",
        .instanceName = "Widget Notifier",
        .properties = {
            row(&Self::m_psEntityName, "entity_name", "Entity Name", "notify updated image entity name")
                .entity(EEntityRole::Named)
                .onChange(EOnChange::Run),
            row(&Self::m_piUpdateFlag, "update_flag", "Update Flag", "notify update flag").onChange(EOnChange::Run),
        }};
    return kind;
}

EChain CWidgetNotifier::step()
{
    shell().updateWidget(m_psEntityName->get(), m_piUpdateFlag->get());
    return EChain::Continue;
}

} // namespace ZOR
