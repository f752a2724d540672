#pragma once

namespace Kavo::Core {

enum class RefreshMode : std::int32_t {
    Default,  // unless the server was asked within the last minute
    Enforce,
};
BOOST_DESCRIBE_ENUM(RefreshMode, Default, Enforce)

// Lets features have the server asked, when they know of something that it must hear or has changed. Requests within a
// second go together. The answer comes as a change of the feature's configuration and states.
class IFeatureRefreshRequester {
public:
    virtual ~IFeatureRefreshRequester() = default;
    virtual void RequestRefresh(const std::string& featureKey, RefreshMode mode) = 0;
    // Asks for one event alone.
    virtual void RequestRefresh(const std::string& featureKey, const std::string& eventId, RefreshMode mode) = 0;
};

}  // namespace Kavo::Core
