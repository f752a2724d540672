#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// Raises events on the main thread when the app goes to the background and when it returns.
class IApplicationStateMonitor {
public:
    virtual ~IApplicationStateMonitor() = default;
    virtual Event<>& ApplicationPause() = 0;
    virtual Event<>& ApplicationResume() = 0;
};

}  // namespace ClientLibraries::Common
