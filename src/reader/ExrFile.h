#pragma once

#include "reader/Teller.h"

#include <memory>
#include <streambuf>

namespace reader {

/// Answers the questions about one OpenEXR file.
class CExrFile
{
public:
    /// `memory` is what reading may take in all.
    CExrFile(std::streambuf& file, int64_t length, uint64_t memory);
    ~CExrFile();

    /// Throws `std::bad_alloc`.
    void answer(const SQuestion& question, const Teller& tell);

    /// 0 before the first answer.
    int64_t pixels() const;

private:
    class CPicture;

    std::streambuf& m_file;
    const int64_t m_length;
    const uint64_t m_memory;
    std::unique_ptr<CPicture> m_pPicture;
};

} // namespace reader
