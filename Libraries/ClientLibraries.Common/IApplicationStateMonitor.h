#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// Tells when the app goes to the background and when it returns. On the main thread.
class IApplicationStateMonitor {
public:
    virtual ~IApplicationStateMonitor() = default;
    virtual Event<>& ApplicationPause() = 0;
    virtual Event<>& ApplicationResume() = 0;
};

}  // namespace ClientLibraries::Common
