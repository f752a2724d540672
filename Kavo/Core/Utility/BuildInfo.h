#pragma once

namespace Kavo::Core {

// What the build wrote down about itself, in the resource "buildInfo".
struct BuildInfo {
    static constexpr const char* CurrentPlatform = "android";

    std::int32_t BuildNumber = 0;
    std::string CrashReportEnvironment;
    std::string VcsRevision;
    std::string Branch;
    std::string Platform = CurrentPlatform;
    std::string AppleId;

    // Empty without the resource, as in a work tree. Main thread only.
    static std::optional<BuildInfo> Load();
    // The version of the app, with the number of its build if it has one: "1.4.0.7".
    static std::string FullVersion();
};
BOOST_DESCRIBE_STRUCT(BuildInfo, (), (BuildNumber, CrashReportEnvironment, VcsRevision, Branch, Platform, AppleId))

}  // namespace Kavo::Core
