#pragma once

#include "reader/Protocol.h"

#include <functional>
#include <memory>
#include <streambuf>

namespace reader {

class CDecoder;

/// Takes an answer with the bytes that follow it.
using Teller = std::function<void(const SAnswer& answer, const void* bytes)>;

/// Answers the questions about one file.
class CCameraFile
{
public:
    CCameraFile(std::streambuf& file, int64_t length);
    ~CCameraFile();

    /// Throws `std::bad_alloc`.
    void answer(const SQuestion& question, const Teller& tell);

private:
    /// Null when there is no more to be said; `answer` then has the reason.
    std::unique_ptr<CDecoder> open(SAnswer& answer);

    std::streambuf& m_file;
    const int64_t m_length;
    /// Has read the header, and nothing since.
    std::unique_ptr<CDecoder> m_pOpened;
};

} // namespace reader
