// The two functions that libFuzzer calls. See scripts/fuzz.
//
//     solvane_fuzz                                     lists the targets
//     solvane_fuzz --TARGET [options] FOLDER | FILE    fuzzes from the seeds and that corpus, or runs that one input

#include "Target.h"
#include "platform/Assert.h"
#include "platform/SafeFile.h"

#include <QCoreApplication>
#include <QDir>

#include <cstdio>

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
