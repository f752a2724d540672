#pragma once

#include "Kavo/Core/CrashReporting/ICrashReportClient.h"
#include "Kavo/Core/Utility/BuildInfo.h"

namespace Kavo::Core {

namespace CrashReportEnvironment {

inline constexpr const char* Production = "production";
inline constexpr const char* Internal = "internal";

// The environment that the build names, or "internal". Analytics events have it, too.
std::string Resolve(const std::optional<BuildInfo>& build);

}  // namespace CrashReportEnvironment

// Sets the client up to report crashes and an app that does not respond. Errors of the game go to its log and its own
// reports.
struct KavoCrashReportOptionsConfiguration {
    // The name under which the app is installed, and its version.
    std::string ApplicationId;
    std::string Version;

    void Configure(CrashReportOptions& options) const { Configure(options, BuildInfo::Load()); }
    void Configure(CrashReportOptions& options, const std::optional<BuildInfo>& build) const;
};

}  // namespace Kavo::Core
