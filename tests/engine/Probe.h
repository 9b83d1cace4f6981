/*
 * Supplies the engine tests with a node whose work can be read from the log and a scene able to
 * create it. The scene hands its factories to the test engine at construction; a test then builds
 * nodes with probe() and reads back what run() returns.
 */
#pragma once

#include "engine/image/ImageEntity.h"
#include "engine/node/PipelineNode.h"
#include "support/engine/TestEngine.h"

#include <gmock/gmock.h>

#include <stdexcept>

namespace test {

/// A node that logs its name and amount when it runs. Two amounts make it fail.
class CProbe : public ZOR::CPipelineNode
{
public:
    static constexpr int kFails = -1;
    static constexpr int kThrows = -2;

    using CPipelineNode::CPipelineNode;

    static const ZOR::SNodeDescription& description()
    {
        static const ZOR::SNodeDescription kind{
            .typeName = "Probe",
            .displayName = "Probe",
            .objectType = 20,
            .instanceName = "Probe",
            .properties = {sourceRow(), targetRow(), row(&CProbe::m_piAmount, "amount", "Amount", "amount", 0)},
        };
        return kind;
    }

    bool update(float) override { return ++updates > 0; }

    ZOR::TProperty<int>* m_piAmount = nullptr;
    int updates = 0;

private:
    // Amount 0 logs the bare name, while 7 on a node N logs N=7. The row in description() ties
    // m_piAmount to the property read here.
    ZOR::EChain step() override
    {
        const int amount = m_piAmount->get();
        if (amount == kFails)
            return failWithoutSource("No picture in:%1");
        if (amount == kThrows)
            throw std::runtime_error("out of film");
        log().logMessage(amount == 0 ? getName() : getName() + '=' + QString::number(amount));
        return ZOR::EChain::Continue;
    }
};

// The order counts: a plugin test takes entry 0 as the entity factory.
inline constexpr ZOR::FactoryMaker kProbeTypes[] = {ZOR::makeFactory<ZOR::CImageEntityFactory>,
                                                    ZOR::makeFactory<ZOR::TNodeFactory<CProbe>>};

/// A scene that knows entities and probes.
class CProbeScene : public CTestEngine
{
public:
    explicit CProbeScene(const QString& configFile = {}) : CTestEngine(kProbeTypes, configFile) {}

    CProbe& probe(const QString& name, ZOR::CBaseObject* parent = nullptr, ZOR::PropertyMap values = {})
    {
        return add<CProbe>("Probe", name, std::move(values), parent);
    }

    /// What is logged when the object works.
    QStringList run(const QString& name)
    {
        log.clear();
        // The name must exist, since the found object is used unchecked.
        scene().findObject(name)->work(true);
        return log.messages();
    }
};

} // namespace test
