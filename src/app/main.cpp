/*
 * Prepares the standard streams first, then returns startup's status as the process's own.
 */
#include "app/Startup.h"
#include "platform/StandardStreams.h"

int main(int argc, char** argv)
{
    platform::outliveStandardStreams();
    return startup(argc, argv);
}
