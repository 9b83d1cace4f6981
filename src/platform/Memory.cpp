#include "platform/Memory.h"

#include <malloc.h>
#include <memory>
#include <sys/mman.h>

namespace platform {

void expectToFill(void* buffer, size_t size)
{
    constexpr size_t kLargePage = 2 << 20;
    if (size >= 4 * kLargePage && std::align(kLargePage, kLargePage, buffer, size))
        ::madvise(buffer, size - size % kLargePage, MADV_HUGEPAGE);
}

void returnFreedMemory()
{
#ifdef __GLIBC__
    ::malloc_trim(0);
#endif
}

} // namespace platform
