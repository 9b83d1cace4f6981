/*
 * Replaces getaddrinfo to hold back one name while a CSilentNameServer lives and to give another
 * name two addresses; other look-ups pass straight through. Two atomic flags connect the object
 * with the threads that look up names.
 */
#include "support/net/SilentNameServer.h"

#include <atomic>
#include <cstring>

#include <dlfcn.h>
#include <netdb.h>

namespace {

std::atomic<bool> g_silent = false;
std::atomic<bool> g_asked = false;

} // namespace

/// Stands before the system's for the whole test program and its libraries, and gives "two.example" the addresses
/// 127.0.0.1 and 127.0.0.2.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* wanted, addrinfo** found)
{
    if (g_silent && name && std::strcmp(name, "slow.example") == 0) {
        g_asked = true;
        // Sleeps until the flag is false; the look-up then goes on to the system's function.
        g_silent.wait(true);
    }
    static const auto next = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!name || std::strcmp(name, "two.example") != 0)
        return next(name, service, wanted, found);
    // The second result is hung onto the first as its next entry. If the first look-up fails, its
    // error is returned.
    const int first = next("127.0.0.1", service, wanted, found);
    return first == 0 ? next("127.0.0.2", service, wanted, &(*found)->ai_next) : first;
}

namespace test {

CSilentNameServer::CSilentNameServer()
{
    // Cleared before the silence starts, or the mark of an early look-up could be wiped out.
    g_asked = false;
    g_silent = true;
}

CSilentNameServer::~CSilentNameServer()
{
    // The flag must change before the threads are woken, as they check it again and would go on
    // sleeping.
    g_silent = false;
    g_silent.notify_all();
}

bool CSilentNameServer::wasAsked() const
{
    return g_asked;
}

} // namespace test
