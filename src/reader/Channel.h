#pragma once

#include <cerrno>
#include <cstddef>
#include <cstring>
#include <utility>

#include <sys/socket.h>
#include <unistd.h>

/// How the editor and its reader reach each other. Nothing here throws, and a lost other end shows as false.
namespace reader {

/// An opened file or one end of a connection, which closes with it.
class CDescriptor
{
public:
    CDescriptor() = default;
    explicit CDescriptor(int number) : m_iNumber(number) {}
    CDescriptor(CDescriptor&& other) noexcept : m_iNumber(std::exchange(other.m_iNumber, -1)) {}
    CDescriptor& operator=(CDescriptor&& other) noexcept
    {
        const CDescriptor old(std::exchange(m_iNumber, std::exchange(other.m_iNumber, -1)));
        return *this;
    }
    ~CDescriptor()
    {
        if (m_iNumber >= 0)
            ::close(m_iNumber);
    }

    explicit operator bool() const { return m_iNumber >= 0; }
    int number() const { return m_iNumber; }

private:
    int m_iNumber = -1;
};

/// Both ends of a connection. Programs that are started inherit neither.
inline std::pair<CDescriptor, CDescriptor> connectedPair(int type)
{
    int ends[2] = {-1, -1};
    ::socketpair(AF_UNIX, type | SOCK_CLOEXEC, 0, ends);
    return {CDescriptor(ends[0]), CDescriptor(ends[1])};
}

/// Repeats what a signal has interrupted.
template <typename Call>
ssize_t untilDone(Call call)
{
    ssize_t result = call();
    while (result < 0 && errno == EINTR)
        result = call();
    return result;
}

inline bool send(const CDescriptor& channel, const void* data, size_t length)
{
    for (size_t sent = 0; sent < length;) {
        const ssize_t more = untilDone([&] {
            return ::send(channel.number(), static_cast<const char*>(data) + sent, length - sent, MSG_NOSIGNAL);
        });
        if (more <= 0)
            return false;
        sent += size_t(more);
    }
    return true;
}

inline bool receive(const CDescriptor& channel, void* target, size_t length)
{
    for (size_t received = 0; received < length;) {
        const ssize_t more = untilDone([&] {
            return ::recv(channel.number(), static_cast<char*>(target) + received, length - received, MSG_WAITALL);
        });
        if (more <= 0)
            return false;
        received += size_t(more);
    }
    return true;
}

/// A message that carries a descriptor, and one byte, without which it would be none.
struct SDescriptorMessage
{
    int number = -1;
    char byte = 0;
    iovec part{&byte, 1};
    alignas(cmsghdr) char control[CMSG_SPACE(sizeof number)] = {};
    msghdr header = {.msg_name = nullptr,
                     .msg_namelen = 0,
                     .msg_iov = &part,
                     .msg_iovlen = 1,
                     .msg_control = control,
                     .msg_controllen = sizeof control,
                     .msg_flags = 0};
};

inline bool sendDescriptor(const CDescriptor& channel, const CDescriptor& sent)
{
    SDescriptorMessage message{.number = sent.number()};
    cmsghdr* attached = CMSG_FIRSTHDR(&message.header);
    attached->cmsg_level = SOL_SOCKET;
    attached->cmsg_type = SCM_RIGHTS;
    attached->cmsg_len = CMSG_LEN(sizeof message.number);
    std::memcpy(CMSG_DATA(attached), &message.number, sizeof message.number);
    return untilDone([&] { return ::sendmsg(channel.number(), &message.header, MSG_NOSIGNAL); }) == 1;
}

/// None when the other end has gone.
inline CDescriptor receiveDescriptor(const CDescriptor& channel)
{
    SDescriptorMessage message;
    if (untilDone([&] { return ::recvmsg(channel.number(), &message.header, MSG_CMSG_CLOEXEC); }) == 1) {
        const cmsghdr* attached = CMSG_FIRSTHDR(&message.header);
        if (attached && attached->cmsg_len == CMSG_LEN(sizeof message.number))
            std::memcpy(&message.number, CMSG_DATA(attached), sizeof message.number);
    }
    return CDescriptor(message.number);
}

} // namespace reader
