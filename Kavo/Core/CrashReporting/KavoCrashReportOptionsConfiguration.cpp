/*
 * Fills the options from the app's name and version and, where there is one, from the information
 * about the build. A blank environment becomes "internal", and a missing build number, revision or
 * branch leaves its option or tag unset.
 */
#include "Kavo/Core/CrashReporting/KavoCrashReportOptionsConfiguration.h"

namespace Kavo::Core {

std::string CrashReportEnvironment::Resolve(const std::optional<BuildInfo>& build) {
    return build && !build->CrashReportEnvironment.empty() ? build->CrashReportEnvironment : Internal;
}

void KavoCrashReportOptionsConfiguration::Configure(CrashReportOptions& options,
                                                    const std::optional<BuildInfo>& build) const {
    options.Environment = CrashReportEnvironment::Resolve(build);
    options.DefaultTags["platform"] = build ? build->Platform : BuildInfo::CurrentPlatform;
    options.UsesOwnHttpMessageHandler = false;
    options.CapturesUnhandledExceptions = false;
    options.CapturesEngineExceptions = false;
    options.CapturesUnobservedTaskFailures = false;
    options.ReportsNotResponding = true;
    options.AttachesThreadDump = true;
    options.Release = ApplicationId + "@" + Version;
    // All that follows needs the build; without one, the platform is the only tag set here.
    if (!build) {
        return;
    }
    if (build->BuildNumber > 0) {
        options.Distribution = Text::From(build->BuildNumber);
    }
    if (!build->VcsRevision.empty()) {
        options.DefaultTags["commit"] = build->VcsRevision;
    }
    if (!build->Branch.empty()) {
        options.DefaultTags["branch"] = build->Branch;
    }
}

}  // namespace Kavo::Core
