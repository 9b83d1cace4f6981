#pragma once

#include <QIODevice>
#include <QtEndian>

#include <algorithm>
#include <array>
#include <stdexcept>

/// Taking files apart that have no library of their own. Everything here throws where a file ends early.
namespace codec {

inline void readExactly(QIODevice& file, void* bytes, qint64 count)
{
    if (file.read(static_cast<char*>(bytes), count) != count)
        throw std::runtime_error("The file ends early");
}

inline void seekTo(QIODevice& file, qint64 position)
{
    if (!file.seek(position))
        throw std::runtime_error("The file ends early");
}

template <typename Number>
Number readLittleEndian(QIODevice& file)
{
    Number number = 0;
    readExactly(file, &number, sizeof number);
    return qFromLittleEndian(number);
}

/// What follows in a file, one byte after the other. Reads ahead, so that the file's own position means nothing later.
class CByteStream
{
public:
    explicit CByteStream(QIODevice& file) : m_file(file) {}

    uint8_t next()
    {
        if (m_position == m_end)
            fill();
        return m_buffer[m_position++];
    }

    void read(uint8_t* bytes, qint64 count)
    {
        while (count > 0) {
            if (m_position == m_end)
                fill();
            const qint64 here = std::min(count, m_end - m_position);
            bytes = std::copy_n(&m_buffer[m_position], here, bytes);
            m_position += here;
            count -= here;
        }
    }

private:
    void fill()
    {
        m_position = 0;
        m_end = m_file.read(reinterpret_cast<char*>(m_buffer.data()), m_buffer.size());
        if (m_end <= 0)
            throw std::runtime_error("The file ends early");
    }

    QIODevice& m_file;
    std::array<uint8_t, 16384> m_buffer;
    qint64 m_position = 0;
    qint64 m_end = 0;
};

} // namespace codec
