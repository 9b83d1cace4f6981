/*
 * Ends the program when the copying any_cast asks for a type that is not held, after printing both
 * types.
 */
#include "engine/property/Any.h"

#include "platform/Assert.h"

#include <cstdio>
#include <cstdlib>

namespace ZOR {

void failBadCast(const std::type_info& from, const std::type_info& to)
{
    std::fprintf(stderr, "ZOR::any_cast:Bad cast from type '%s' to '%s'\n", from.name(), to.name());
    SOLVANE_ASSERT(0);
    std::abort();
}

} // namespace ZOR
