#pragma once

namespace Kavo::Core {

// Tells what players see and tap.
class IUiAnalyticsTracker {
public:
    virtual ~IUiAnalyticsTracker() = default;
    virtual void TrackImpression(const std::string& screenName, std::optional<std::string> screenData = {}) = 0;
    virtual void TrackAction(const std::string& screenName, const std::string& buttonName) = 0;
};

}  // namespace Kavo::Core
