/*
 * Ties the stored state to one event id, both when requests are built and when an event is reset.
 */
#include "Kavo/Features/Momentum/MomentumFeature.h"

namespace Kavo::Features::Momentum {

OrderedMap<std::string, JsonValue> MomentumFeatureState::GetEventRequestParameters(const std::string& eventId) const {
    const auto data = Data();
    // A state without an event id doesn't match here and gives no parameters.
    return data && data->LaunchEventId == eventId
               ? OvraRequestParameters::Build(data->CompletedTierId.value_or(""),
                                              data->CompletedMilestoneId.value_or(""))
               : OrderedMap<std::string, JsonValue>();
}

void MomentumFeatureState::ResetEvent(const std::string& eventId) {
    const auto data = Data();
    // A state without an event id counts as belonging to the given event, so it is reset too.
    if (!data || data->LaunchEventId.value_or(eventId) == eventId) {
        FeatureState::ResetEvent(eventId);
    }
}

}  // namespace Kavo::Features::Momentum
