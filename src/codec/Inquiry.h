#pragma once

#include "reader/Channel.h"
#include "reader/Protocol.h"

#include <QString>
#include <opencv2/core/mat.hpp>

#include <functional>

namespace codec {

/// Questions about one file to the process that reads it. A crafted file may have taken that over, so what comes back
/// is looked at before it is used. One thread uses it.
class CInquiry
{
public:
    /// The memory that the bytes of an answer are to fill, or none for an answer that cannot be true.
    using Target = std::function<cv::Mat(const reader::SAnswer& answer)>;

    /// `formatName` is for messages.
    CInquiry(const QString& path, const QString& formatName) : m_path(path), m_formatName(formatName) {}
    /// Asks whoever is at the other end about a file of this length.
    CInquiry(reader::CDescriptor channel, uint64_t length) : m_length(length), m_channel(std::move(channel)) {}

    /// Throws `SReaderLost`, and from then on each time.
    reader::SAnswer ask(const reader::SQuestion& question, const Target& target = {},
                        const std::function<void()>& onDecoded = {});

private:
    void start();
    reader::SAnswer receiveAnswer();
    void receiveBytes(const reader::SAnswer& answer, const Target& target);
    [[noreturn]] void refuse(const QString& reason);

    const QString m_path;
    const QString m_formatName;
    uint64_t m_length = 0;
    reader::CDescriptor m_channel;
    bool m_bRefused = false;
};

} // namespace codec
