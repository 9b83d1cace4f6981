// A plug-in that adds the node kind "Greeter", and logs each call that it gets.

#include "engine/Base.h"
#include "engine/node/PipelineNode.h"
#include "engine/plugin/Plugin.h"
#include "engine/scene/ObjectManager.h"

namespace {

class CGreeter : public ZOR::CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;

    // Built at the first call and then shared. Its row ties the property "whom" to the member
    // m_psWhom.
    static const ZOR::SNodeDescription& description()
    {
        static const ZOR::SNodeDescription kind{
            .typeName = "Greeter",
            .displayName = "Greeter",
            .objectType = 50,
            .instanceName = "Greeter",
            .properties = {row(&CGreeter::m_psWhom, "whom", "Whom", "who is greeted")},
        };
        return kind;
    }

private:
    ZOR::EChain step() override
    {
        log().logMessage("Hello, " + m_psWhom->get());
        return ZOR::EChain::Continue;
    }

    // Null at first, and step() uses it unchecked, so the property must be bound before the first
    // step.
    ZOR::TProperty<QString>* m_psWhom = nullptr;
};

class CSamplePlugin : public ZOR::IPlugin
{
public:
    const QString& getName() const override { return m_name; }
    bool install() override { return true; }
    bool initialise() override
    {
        return engine->m_pObjectMgr->registerObjectFactory(this, ZOR::makeFactory<ZOR::TNodeFactory<CGreeter>>(engine));
    }
    void shutdown() override { engine->m_pLog->logMessage("shutdown"); }
    void uninstall() override { engine->m_pLog->logMessage("uninstall"); }

    // Set by ZORStartPlugin. The methods above use it unchecked, so none but getName() and
    // install() may run earlier.
    ZOR::CBase* engine = nullptr;

private:
    // The engine gets a pointer to this static object, which is valid only while the library stays
    // loaded.
    const QString m_name = "Sample";
} g_plugin;

} // namespace

extern "C" int ZORGetVersion()
{
    return PLUGIN_VERSION;
}

extern "C" void ZORStartPlugin(ZOR::CBase* engine)
{
    // This must precede installPlugin(), which may already call methods that need the engine.
    g_plugin.engine = engine;
    engine->installPlugin(&g_plugin);
}

extern "C" void ZORStopPlugin()
{
    // Uses the engine stored at the start, so it must not be called before ZORStartPlugin.
    g_plugin.engine->m_pLog->logMessage("stop");
}
