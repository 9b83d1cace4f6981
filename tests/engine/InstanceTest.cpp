/*
 * Checks what surrounds the scene: starting and ending an engine, its configuration, the routing
 * of picture library messages, the log and the processor report. Engines are created singly, side
 * by side and on several threads, because the codec messages reach them through a common entry
 * point. The log cases build a CLog directly and compare what goes to its listeners, its file and
 * standard output. Processor data comes from a made-up register table, so those results do not
 * depend on the machine.
 */
#include "Probe.h"

#include "codec/MessageHandler.h"
#include "engine/PlatformInformation.h"

#include <QRegularExpression>
#include <QtEndian>

#include <thread>

namespace ZOR {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Instance, ReadsItsConfigurationAndNeverWritesIt)
{
    const test::CTemporaryFolder folder;
    // Includes a stray byte in an open section, a line with neither key nor value and a variant
    // cut short. Reading must get past these and still find Console.
    const QByteArray text = "[ZOR]\nConsole=true\n[\xff\n=\n[Plugins]\nSlot=@Variant(\\0\\0\nSlot2=\n";
    const QString path = folder.write("main.cfg", text);
    {
        const test::CTestEngine engine({}, path);
        EXPECT_TRUE(engine.base().getConfigValue("ZOR", "Console").toBool());
        EXPECT_FALSE(engine.base().getConfigValue("Project", "PipelineFile").isValid());
        EXPECT_EQ(engine.base().getConfigValue("Project", "Console", 7), 7);
        // The change lives in memory only. The engine is destroyed at the end of this block,
        // before the file is compared, so a write on closing would show up as well.
        engine.base().setConfigValue("ZOR", "Console", false);
        EXPECT_FALSE(engine.base().getConfigValue("ZOR", "Console").toBool());
    }
    EXPECT_EQ(test::contentsOf(path), text);
}

TEST(Instance, LeavesASceneManagerThatTheHostMade)
{
    const test::CSilentOutput silence;
    CBase engine("missing.cfg", {});
    // Made before initialise, so the engine finds a manager in place and must neither replace it
    // nor destroy it in shutdown. As the later local it also goes before its engine.
    const CObjectManager manager(&engine);

    engine.initialise(nullptr);
    EXPECT_EQ(engine.m_pObjectMgr, &manager);
    engine.shutdown();
    EXPECT_EQ(engine.m_pObjectMgr, &manager);
}

TEST(Instance, PictureLibraryMessagesGoToTheOldestLivingEngine)
{
    // On the heap, so that the older engine can end before the younger one.
    auto first = std::make_unique<test::CTestEngine>();
    const test::CTestEngine second;

    codec::reportMessage("JPEG", "torn");
    // The heading is 23 + 20 + 23 = 66 characters wide, which the closing row matches. Without a
    // format name the second line is left out, hence three messages further down.
    EXPECT_THAT(first->log.messages(), ElementsAre("\n" + QString(23, '*') + " Picture File Error " + QString(23, '*'),
                                                   "\tJPEG Format", "torn", QString(66, '*') + "\n"));
    EXPECT_THAT(second.log.messages(), IsEmpty());

    first.reset();
    // With the first engine gone, messages pass to the next oldest instead of to a dead log.
    codec::reportMessage({}, "unknown");
    EXPECT_THAT(second.log.messages(), ElementsAre(testing::_, "unknown", testing::_));
}

TEST(Instance, EnginesComeAndGoOnSeveralThreadsAtOnce)
{
    const test::CTemporaryFolder folder;
    const QString project = folder.write("p.zor", R"(<ZOR_PROJECT><Object name="A" typename="Probe"/></ZOR_PROJECT>)");
    const test::CSilentOutput silence;
    std::atomic<int> loaded = 0;
    {
        // The inner block joins the threads before the total is read: 4 threads with 10 rounds
        // each make 40.
        std::vector<std::jthread> threads;
        for (int i = 0; i < 4; ++i) {
            threads.emplace_back([&] {
                for (int round = 0; round < 10; ++round) {
                    CBase engine("missing.cfg", {}, test::kProbeTypes);
                    engine.initialise(nullptr);
                    codec::reportMessage({}, "noise");
                    // Adds 1 only if the scene loaded and its node can be found, so a single bad
                    // round lowers the total.
                    loaded += engine.m_pObjectMgr->loadScene(project) == 1 && engine.m_pObjectMgr->findObject("A");
                }
            });
        }
    }
    EXPECT_EQ(loaded, 40);
}

TEST(Log, FiltersByDetailAndFeedsListenersEvenWhenSilent)
{
    CLog log("ZOR.log", nullptr, true, true);
    test::CLogRecorder heard;
    log.m_bEnabled = false;
    log.addListener(&heard);
    // Registrations are counted: after two additions and one removal the listener still hears each
    // message, and hears it once.
    log.addListener(&heard);
    log.removeListener(&heard);

    testing::internal::CaptureStdout();
    // Each step lets more through: errors alone, then warnings, then information as well. Of the
    // three progress calls just one is heard.
    for (const auto detail : {ELoggingLevel::Errors, ELoggingLevel::Warnings, ELoggingLevel::Everything}) {
        log.setLogDetail(detail);
        log.logMessage("info");
        log.logMessage("warning", ELogMessageLevel::Warning);
        // The pieces are gathered and leave as one message when the temporary stream ends with the
        // statement.
        log.stream(ELogMessageLevel::Error, kMessageChannel) << "err"
                                                             << "or";
        log.logProgress(kMergeChannel, 40);
    }

    EXPECT_EQ(testing::internal::GetCapturedStdout(), "");
    EXPECT_THAT(heard.messages(), ElementsAre("error", "warning", "error", "info", "warning", "error"));
    EXPECT_THAT(heard.progress(kMergeChannel), ElementsAre(40));
}

TEST(Log, WritesStampedLinesToItsFileAndEchoesProgressOnlyForDebugging)
{
    const test::CTemporaryFolder folder;
    // The old content must be gone afterwards, as the pattern below has to match the whole file.
    const QString path = folder.write("engine.log", "old");
    CLog log(path, nullptr, false, false);
    log.setLogDetail(ELoggingLevel::Everything);

    testing::internal::CaptureStdout();
    log.logMessage("a");
    log.setTimeStampEnabled(false);
    log.logProgress(kNoiseChannel, 10);
    log.setDebugOutputEnabled(true);
    log.logProgress(kNoiseChannel, 20);

    // Standard output gets the message without its time stamp. The 10 went to the file alone
    // because debug output was still off.
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "a\n20\n");
    // The log is still open here, so lines have to reach the file as they are written.
    EXPECT_THAT(test::contentsOf(path).toStdString(),
                testing::MatchesRegex("[0-2][0-9]:[0-5][0-9]:[0-5][0-9]: a\r\n10\r\n20\r\n"));
}

TEST(Processor, ReadsVendorBrandAndFeatures)
{
    using Info = CPlatformInformation;
    // Feature bits 25 and 28 of the EDX register, for SSE and hyper-threading.
    constexpr std::uint32_t kSseAndThreads = 1 << 25 | 1 << 28;
    const struct
    {
        const char* vendor;
        std::uint32_t family;
        unsigned int features;
    } cases[] = {
        {"GenuineIntel", 0x600, Info::kSse | Info::kMmxExt | Info::kPro},
        {"GenuineIntel", 0xF00, Info::kSse | Info::kMmxExt | Info::kPro | Info::kHyperThreading},
        {"AuthenticAMD", 0xF00, Info::kSse | Info::kPro | Info::k3dNow},
        {"SomebodyElse", 0xF00, 0},
    };
    for (const auto& row : cases) {
        const auto word = [](const char* text) { return qFromUnaligned<std::uint32_t>(text); };
        const std::map<std::uint32_t, Info::SRegisters> leaves{
            {0, {3, word(row.vendor), word(row.vendor + 8), word(row.vendor + 4)}},
            {1, {row.family, 0, 0, kSseAndThreads}},
            {0x80000000, {0x80000002}},
            {0x80000001, {0, 0, 0, 1U << 31}},
            {0x80000002, {word("  Fa"), word("st \0")}},
        };
        const Info::SProcessor found = Info::identify([&](std::uint32_t leaf) { return leaves.at(leaf); });
        EXPECT_EQ(found.identifier, QString(row.vendor) + ": Fast");
        EXPECT_EQ(found.features, row.features) << row.vendor;
    }
    EXPECT_EQ(Info::identify([](std::uint32_t) { return Info::SRegisters{}; }).identifier, "X86");

    const test::CTestEngine engine;
    Info::log(engine.base().m_pLog.get());
    const QStringList report = engine.log.messages();
    EXPECT_EQ(report.size(), 16);
    // Twelve of the 16 lines are feature flags, each with its name padded to eight characters and
    // a 0 or 1.
    EXPECT_EQ(report.filter(QRegularExpression(R"(^ \* [ A-Z23]{8}: [01]$)")).size(), 12);
}

} // namespace
} // namespace ZOR
