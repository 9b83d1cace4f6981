// FIRST CUT
#include "online/UsageRecorder.h"

namespace online {

void initWithEnvInfo(const char*, const char*, RPT_ENV_INFO) {}

void closeReporter() {}

} // namespace online
