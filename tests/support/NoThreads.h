#pragma once

#include <pthread.h>

namespace test {

/// A system without memory for another thread's stack: while this lives, none can be started. Those that run go on.
class CNoThreads
{
public:
    CNoThreads();
    ~CNoThreads();

private:
    pthread_attr_t m_usual;
};

} // namespace test
