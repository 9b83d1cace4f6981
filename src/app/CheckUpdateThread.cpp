// FIRST CUT
#include "app/CheckUpdateThread.h"

checkUpdateThread::~checkUpdateThread()
{
    wait();
}

void checkUpdateThread::run() {}
