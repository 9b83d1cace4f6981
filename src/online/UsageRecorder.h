#pragma once

/// Counts what the user does, and adds a record of each run to a file that is sent to the statistics address.
/// It fails in silence. GUI thread only; outside `initWithEnvInfo` and `closeReporter` every call does nothing.
namespace online {

/// What the usage record says about the machine and the program.
struct RPT_ENV_INFO
{
    const char* macAddress;
    const char* cpuId;
    const char* memorySize;
    const char* systemVersion;
    const char* productName;
    const char* productVersion;
};

/// Starts this run's record in `folder`, and sends those of earlier runs in the background.
/// With a null or empty `reportUrl` nothing is ever sent.
void initWithEnvInfo(const char* folder, const char* reportUrl, RPT_ENV_INFO environment);

/// Counts one use of a code below 4096. Any code restarts a paused clock.
void act_rpt(unsigned short code);

/// Stops the clock of the running time, and returns the seconds on it.
int pauseReporter();
void resumeReporter();

/// Appends this run's record to the file, and sends the file once more without waiting for a confirmation.
void closeReporter();

} // namespace online
