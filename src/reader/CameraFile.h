#pragma once

#include "reader/Teller.h"

#include <memory>
#include <streambuf>

namespace reader {

class CDecoder;

/// Answers the questions about one camera file.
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
