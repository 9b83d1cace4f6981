/*
 * Raises the default stack size of new threads to 2^60 bytes, which cannot be allocated, and later
 * restores the usual attributes.
 */
#include "support/NoThreads.h"

namespace test {

CNoThreads::CNoThreads()
{
    constexpr size_t kMoreThanThereIs = size_t{1} << 60;
    pthread_getattr_default_np(&m_usual);
    pthread_attr_t huge = m_usual;
    pthread_attr_setstacksize(&huge, kMoreThanThereIs);
    pthread_setattr_default_np(&huge);
}

CNoThreads::~CNoThreads()
{
    pthread_setattr_default_np(&m_usual);
}

} // namespace test
