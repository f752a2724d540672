#pragma once

namespace Kavo::Core {

// For states and configurations that tell the server something whenever it is asked for their feature.
class IFeatureEventRequestParametersProvider {
public:
    virtual ~IFeatureEventRequestParametersProvider() = default;
    virtual std::string FeatureKey() const = 0;
    // Empty when there is nothing to tell of that event.
    virtual OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const = 0;
};

}  // namespace Kavo::Core
