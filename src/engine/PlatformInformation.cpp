#include "engine/PlatformInformation.h"

#include "engine/Log.h"

#include <QSysInfo>

#include <array>

#ifdef Q_PROCESSOR_X86
#include <cpuid.h>
#endif

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

using SRegisters = CPlatformInformation::SRegisters;
using Cpuid = CPlatformInformation::Cpuid;
using enum CPlatformInformation::CpuFeatures;

constexpr std::uint32_t kExtendedLeaves = 0x80000000;

/// In bit order.
constexpr std::array kFeatureNames{"SSE",      "SSE2", "SSE3", "MMX", "MMXEXT", "3DNOW",
                                   "3DNOWEXT", "CMOV", "TSC",  "FPU", "PRO",    "HT"};

QByteArray textOf(std::initializer_list<std::uint32_t> registers)
{
    return {reinterpret_cast<const char*>(std::data(registers)),
            static_cast<qsizetype>(registers.size() * sizeof(std::uint32_t))};
}

unsigned int when(std::uint32_t bits, int bit, unsigned int feature)
{
    return (bits >> bit & 1) != 0 ? feature : 0;
}

QString brandOf(const Cpuid& cpuid)
{
    const std::uint32_t last = std::min(cpuid(kExtendedLeaves).eax, kExtendedLeaves + 4);
    QByteArray text;
    for (std::uint32_t leaf = kExtendedLeaves + 2; leaf <= last; ++leaf) {
        const SRegisters part = cpuid(leaf);
        text += textOf({part.eax, part.ebx, part.ecx, part.edx});
    }
    return QString::fromLatin1(text.constData()).trimmed();
}

unsigned int commonFeatures(const SRegisters& basic)
{
    return when(basic.edx, 0, kFpu) | when(basic.edx, 4, kTsc) | when(basic.edx, 15, kCmov) |
           when(basic.edx, 23, kMmx) | when(basic.edx, 25, kSse) | when(basic.edx, 26, kSse2) |
           when(basic.ecx, 0, kSse3);
}

unsigned int intelFeatures(const Cpuid& cpuid)
{
    const SRegisters basic = cpuid(1);
    unsigned int features = commonFeatures(basic) | when(basic.edx, 25, kMmxExt);
    if (cpuid(0).eax > 2)
        features |= kPro;
    const std::uint32_t family = basic.eax >> 8 & 0xF;
    const std::uint32_t extendedFamily = basic.eax >> 20 & 0xF;
    if (extendedFamily != 0 || family == 0xF)
        features |= when(basic.edx, 28, kHyperThreading);
    return features;
}

unsigned int amdFeatures(const Cpuid& cpuid)
{
    unsigned int features = commonFeatures(cpuid(1)) | kPro;
    if (cpuid(kExtendedLeaves).eax > kExtendedLeaves) {
        const std::uint32_t extended = cpuid(kExtendedLeaves + 1).edx;
        features |= when(extended, 31, k3dNow) | when(extended, 30, k3dNowExt) | when(extended, 22, kMmxExt);
    }
    return features;
}

} // namespace

CPlatformInformation::SProcessor CPlatformInformation::identify(const Cpuid& cpuid)
{
    const SRegisters first = cpuid(0);
    if (first.eax == 0)
        return {u"X86"_s};

    const QString vendor = QString::fromLatin1(textOf({first.ebx, first.edx, first.ecx}));
    const QString brand = brandOf(cpuid);
    SProcessor found{brand.isEmpty() ? vendor : vendor + ": "_L1 + brand};
    if (vendor == "GenuineIntel"_L1)
        found.features = intelFeatures(cpuid);
    else if (vendor == "AuthenticAMD"_L1)
        found.features = amdFeatures(cpuid);
    return found;
}

const CPlatformInformation::SProcessor& CPlatformInformation::processor()
{
#ifdef Q_PROCESSOR_X86
    static const SProcessor found = identify([](std::uint32_t leaf) {
        SRegisters answer;
        __cpuid(leaf, answer.eax, answer.ebx, answer.ecx, answer.edx);
        return answer;
    });
#else
    static const SProcessor found{QSysInfo::currentCpuArchitecture()};
#endif
    return found;
}

void CPlatformInformation::log(CLog* log)
{
    constexpr int kLabelWidth = 8;
    const QString rule(25, u'-');
    log->logMessage(u"CPU Identifier & Features"_s);
    log->logMessage(rule);
    log->logMessage(u" *   CPU ID: "_s + getCpuIdentifier());
    for (size_t bit = 0; bit < kFeatureNames.size(); ++bit) {
        log->logMessage(
            u" * %1: %2"_s.arg(QLatin1StringView(kFeatureNames[bit]), kLabelWidth).arg(getCpuFeatures() >> bit & 1));
    }
    log->logMessage(rule);
}

} // namespace ZOR
