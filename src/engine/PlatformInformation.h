#pragma once

#include <QString>

#include <cstdint>
#include <functional>

namespace ZOR {

class CLog;

/// Tells which processor this is. It is asked once for the process; any thread may use the answers.
class CPlatformInformation
{
public:
    enum CpuFeatures : unsigned int {
        kSse = 1 << 0,
        kSse2 = 1 << 1,
        kSse3 = 1 << 2,
        kMmx = 1 << 3,
        kMmxExt = 1 << 4,
        k3dNow = 1 << 5,
        k3dNowExt = 1 << 6,
        kCmov = 1 << 7,
        kTsc = 1 << 8,
        kFpu = 1 << 9,
        kPro = 1 << 10,
        kHyperThreading = 1 << 11,
    };

    struct SRegisters
    {
        std::uint32_t eax = 0, ebx = 0, ecx = 0, edx = 0;
    };
    struct SProcessor
    {
        QString identifier;
        unsigned int features = 0;
    };
    using Cpuid = std::function<SRegisters(std::uint32_t leaf)>;

    CPlatformInformation() = delete;

    static const QString& getCpuIdentifier() { return processor().identifier; }
    static unsigned int getCpuFeatures() { return processor().features; }
    static bool hasCpuFeature(CpuFeatures feature) { return (getCpuFeatures() & feature) != 0; }
    static void log(CLog* log);

    /// Interprets a processor's answers to the CPUID instruction.
    static SProcessor identify(const Cpuid& cpuid);

private:
    static const SProcessor& processor();
};

} // namespace ZOR
