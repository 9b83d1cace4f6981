// The functions that libFuzzer calls. See scripts/fuzz.
//
//     solvane_fuzz                                     lists the targets
//     solvane_fuzz --TARGET [options] FOLDER | FILE    fuzzes from the seeds and that corpus, or runs that one input

#include "Target.h"
#include "platform/Assert.h"
#include "platform/SafeFile.h"

#include <QCoreApplication>
#include <QDir>

#include <cstdio>
#include <random>

extern "C" size_t LLVMFuzzerMutate(uint8_t* data, size_t size, size_t maxSize);

namespace {

const fuzz::STarget* g_pTarget = nullptr;

const fuzz::STarget& chosenTarget(int argc, char** argv)
{
    for (const auto& [name, target] : fuzz::targets()) {
        if (argc > 1 && argv[1] == "--" + name)
            return target;
    }
    for (const auto& entry : fuzz::targets())
        std::puts(entry.first.c_str());
    std::exit(argc > 1 ? EXIT_FAILURE : EXIT_SUCCESS);
}

/// What stands between the quotes of an attribute or between two tags, next after a random place. Empty without one.
std::string_view someXmlValue(std::string_view text, std::minstd_rand& random)
{
    const bool inAttribute = text.find("=\"") != text.npos;
    const std::string_view opening = inAttribute ? "=\"" : ">";
    const size_t found = text.find(opening, random() % (text.size() + 1));
    const std::string_view rest = text.substr(found == text.npos ? text.size() : found + opening.size());
    return rest.substr(0, rest.find(inAttribute ? '"' : '<'));
}

} // namespace

extern "C" int LLVMFuzzerInitialize(int* argc, char*** argv)
{
    g_pTarget = &chosenTarget(*argc, *argv);
    static int programNameOnly = 1;
    static const QCoreApplication application(programNameOnly, *argv);
    fuzz::enterSandbox();

    if (const QDir corpus(QFile::decodeName((*argv)[*argc - 1])); corpus.isAbsolute() && corpus.exists()) {
        int number = 0;
        for (const QByteArray& seed : g_pTarget->seeds())
            SOLVANE_ASSERT(platform::writeFileSafely(corpus.filePath(QString("seed%1").arg(++number)), seed));
    }
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    g_pTarget->run(QByteArray(reinterpret_cast<const char*>(data), qsizetype(size)));
    return 0;
}

/// Blind changes seldom leave XML well formed. Most of the time this changes one value only, or copies another to it.
extern "C" size_t LLVMFuzzerCustomMutator(uint8_t* data, size_t size, size_t maxSize, unsigned seed)
{
    constexpr size_t kLongestValue = 48;
    std::minstd_rand random(seed);
    std::string text(data, data + size);
    if (!text.starts_with('<') || random() % 4 == 0)
        return LLVMFuzzerMutate(data, size, maxSize);

    const std::string_view place = someXmlValue(text, random);
    std::string value(random() % 2 ? place : someXmlValue(text, random));
    if (value == place) {
        const size_t kept = random() % 2 ? std::min(value.size(), kLongestValue) : 0;
        value.resize(kLongestValue);
        value.resize(LLVMFuzzerMutate(reinterpret_cast<uint8_t*>(value.data()), kept, value.size()));
    }
    text.replace(place.data() - text.data(), place.size(), value);
    return text.copy(reinterpret_cast<char*>(data), maxSize);
}
