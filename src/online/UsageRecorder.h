#pragma once

// FIRST CUT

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

/// Starts this run's record in `folder`. With an empty `reportUrl` nothing is ever sent.
void initWithEnvInfo(const char* folder, const char* reportUrl, RPT_ENV_INFO environment);
void closeReporter();

} // namespace online
