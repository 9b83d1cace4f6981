/*
 * Puts CFileBuffer and std::filebuf through the same random seeks and reads of one file, and
 * requires equal results, bytes and positions after each step. The standard buffer thus serves as
 * the specification, also for places outside the file.
 */
#include "reader/FileBuffer.h"

#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include <fcntl.h>
#include <unistd.h>

namespace reader {
namespace {

TEST(FileBuffer, ReadsWhatTheStandardOneReads)
{
    constexpr int kLength = 50'000;
    constexpr int kSteps = 20'000;
    char path[] = "/tmp/file-buffer-XXXXXX";
    const int file = ::mkstemp(path);
    // Without a seed it starts from the same state, so a step that fails will fail again in the
    // next run.
    std::minstd_rand random;
    std::string bytes(kLength, '\0');
    for (char& byte : bytes)
        byte = char(random());
    ASSERT_EQ(::write(file, bytes.data(), kLength), kLength);

    std::filebuf standard;
    // This opens by path and so must come before the unlink, while the descriptor given to ours
    // keeps the file alive after it.
    ASSERT_TRUE(standard.open(path, std::ios::in | std::ios::binary));
    ::unlink(path);
    CFileBuffer ours(file, kLength);
    std::string target[2];
    for (int step = 0; step < kSteps; ++step) {
        // Now and then beyond the end, or before the start.
        const auto place = std::streamoff(random() % (kLength + 2000)) - 100;
        const auto near = std::streamoff(random() % 200) - 100;
        const auto length = std::streamsize(random() % (step % 50 ? 100 : 30'000));
        const auto act = [&](std::streambuf& buffer, std::string& read) -> std::streamoff {
            switch (step % 5) {
            case 0:
                return buffer.pubseekoff(place, std::ios::beg);
            case 1:
                return buffer.pubseekoff(near, std::ios::cur);
            case 2:
                return buffer.sbumpc();
            case 3:
                return buffer.sgetc();
            default:
                // Bytes that a short read does not reach stay zero in both strings.
                read.assign(size_t(length), '\0');
                return buffer.sgetn(read.data(), length);
            }
        };
        ASSERT_EQ(act(ours, target[0]), act(standard, target[1])) << step;
        ASSERT_EQ(target[0], target[1]) << step;
        ASSERT_EQ(ours.pubseekoff(0, std::ios::cur), standard.pubseekoff(0, std::ios::cur)) << step;
    }
    ::close(file);
}

} // namespace
} // namespace reader
