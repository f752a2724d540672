#include "Kavo/Core/Analytics/AnalyticsContext.h"

#include "Kavo/Core/CrashReporting/KavoCrashReportOptionsConfiguration.h"

namespace Kavo::Core {

static const ClassLogger Log("AnalyticsContext");

void AnalyticsContext::Created() {
    _environment = CrashReportEnvironment::Resolve(_build);
    try {
        // Reads or draws the seed now, because events only ask for the known value.
        (void)_seed->Value();
    } catch (...) {
        Log->Warn("The player's segment is unknown", std::current_exception());
    }
}

}  // namespace Kavo::Core
