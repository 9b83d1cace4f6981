#include "platform/Peer.h"

#include <algorithm>
#include <cerrno>
#include <memory>

#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace platform {
namespace {

/// A socket that is connected to an IPv4 address, or may soon be. -1 when there is no way to it.
int startToConnect(quint32 address, quint16 port)
{
    sockaddr_in target{};
    target.sin_family = AF_INET;
    target.sin_addr.s_addr = htonl(address);
    target.sin_port = htons(port);
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (socket < 0 || ::connect(socket, reinterpret_cast<const sockaddr*>(&target), sizeof target) == 0 ||
        errno == EINPROGRESS)
        return socket;
    ::close(socket);
    return -1;
}

bool isConnected(int socket)
{
    int error = 0;
    socklen_t size = sizeof error;
    return ::getsockopt(socket, SOL_SOCKET, SO_ERROR, &error, &size) == 0 && error == 0;
}

} // namespace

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

qintptr connectTo(const std::vector<quint32>& addresses, quint16 port, QDeadlineTimer deadline,
                  const std::function<bool()>& givesUp)
{
    constexpr qint64 kLongestPatienceMs = 100;

    // An address whose share is over may still answer while the others are tried.
    std::vector<pollfd> attempts;
    auto next = addresses.begin();
    QDeadlineTimer turn(0);
    int connected = -1;
    while (connected < 0 && !(attempts.empty() && next == addresses.end()) && !deadline.hasExpired() && !givesUp()) {
        if (next != addresses.end() && (attempts.empty() || turn.hasExpired())) {
            turn.setRemainingTime(deadline.remainingTime() / (addresses.end() - next));
            if (const int socket = startToConnect(*next++, port); socket >= 0)
                attempts.push_back({socket, POLLOUT, 0});
        }
        const auto patience = int(std::clamp<qint64>(turn.remainingTime(), 1, kLongestPatienceMs));
        if (::poll(attempts.data(), attempts.size(), attempts.empty() ? 0 : patience) <= 0)
            continue;
        std::erase_if(attempts, [&](const pollfd& attempt) {
            if (attempt.revents == 0)
                return false;
            if (connected < 0 && isConnected(attempt.fd))
                connected = attempt.fd;
            else
                ::close(attempt.fd);
            return true;
        });
    }
    for (const pollfd& attempt : attempts)
        ::close(attempt.fd);
    return connected;
}

} // namespace platform
