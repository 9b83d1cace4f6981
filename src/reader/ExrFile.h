#pragma once

#include "reader/Teller.h"

#include <memory>
#include <streambuf>

namespace reader {

/// Answers the questions about one OpenEXR file.
class CExrFile
{
public:
    CExrFile(std::streambuf& file, int64_t length);
    ~CExrFile();

    /// Throws `std::bad_alloc`.
    void answer(const SQuestion& question, const Teller& tell);

    /// 0 before the first answer.
    int64_t pixels() const;

private:
    class CPicture;

    std::streambuf& m_file;
    const int64_t m_length;
    std::unique_ptr<CPicture> m_pPicture;
};

} // namespace reader
