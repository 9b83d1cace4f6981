#include "platform/Peer.h"

#include <cerrno>
#include <memory>

#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace platform {

bool isPeerSameUser(qintptr socket)
{
    ucred peer{};
    socklen_t size = sizeof peer;
    return ::getsockopt(static_cast<int>(socket), SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0 &&
           peer.uid == ::geteuid();
}

std::vector<quint32> findHost(const std::string& name)
{
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (::getaddrinfo(name.c_str(), nullptr, &wanted, &found) != 0)
        return {};
    const std::unique_ptr<addrinfo, decltype(&::freeaddrinfo)> owner(found, ::freeaddrinfo);
    std::vector<quint32> addresses;
    for (const addrinfo* entry = found; entry; entry = entry->ai_next)
        addresses.push_back(ntohl(reinterpret_cast<const sockaddr_in*>(entry->ai_addr)->sin_addr.s_addr));
    return addresses;
}

qintptr connectTo(quint32 address, quint16 port, const std::function<bool()>& givesUp)
{
    constexpr int kPatienceMs = 100;
    sockaddr_in target{};
    target.sin_family = AF_INET;
    target.sin_addr.s_addr = htonl(address);
    target.sin_port = htons(port);
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (socket < 0)
        return -1;

    int error = ::connect(socket, reinterpret_cast<const sockaddr*>(&target), sizeof target) == 0 ? 0 : errno;
    if (error == EINPROGRESS) {
        pollfd writable{socket, POLLOUT, 0};
        while (::poll(&writable, 1, kPatienceMs) <= 0 && !givesUp()) {
        }
        socklen_t size = sizeof error;
        if (writable.revents != 0)
            ::getsockopt(socket, SOL_SOCKET, SO_ERROR, &error, &size);
    }
    if (error == 0)
        return socket;
    ::close(socket);
    return -1;
}

} // namespace platform
