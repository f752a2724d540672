/*
 * Holds an event's times against the server's clock, and builds the text key under which an event
 * of a feature is known.
 */
#include "Kavo/Core/FeatureManager/FeatureConfigurationEntry.h"

#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

bool FeatureConfigurationEntryData::IsExpired() const {
    // An end that is absent, 0 or negative means that the event never expires, and testing it
    // first keeps the dereference from reading an absent value.
    return EndTimeSec.value_or(0) > 0 && ServerTime::HasReached(*EndTimeSec);
}

bool FeatureConfigurationEntryData::IsUpcoming() const {
    return StartTimeSec.value_or(0) > 0 && !ServerTime::HasReached(*StartTimeSec);
}

bool FeatureConfigurationEntryData::HasValidStartTime() const {
    return FeatureEventIds::IsDefault(EventId) || StartTimeSec.value_or(0) > 0;
}

std::string FeatureConfigurationEntryData::CountdownTimerId() const {
    return FeatureEntryHash::Create(FeatureKey, EventId);
}

std::string FeatureEntryHash::Create(std::string_view featureKey, std::string_view eventId) {
    return std::string(featureKey).append(":").append(eventId);
}

}  // namespace Kavo::Core
