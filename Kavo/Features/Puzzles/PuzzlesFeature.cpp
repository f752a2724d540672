/*
 * Ties the stored progress to one event, so that another event neither reports nor resets it.
 */
#include "Kavo/Features/Puzzles/PuzzlesFeature.h"

namespace Kavo::Features::Puzzles {

OrderedMap<std::string, JsonValue> PuzzlesFeatureState::GetEventRequestParameters(const std::string& eventId) const {
    const auto data = Data();
    // Ids not yet known are passed as empty strings; another event gets no parameters at all.
    return data && data->LaunchEventId == eventId
               ? OvraRequestParameters::Build(data->CompletedTierId.value_or(""),
                                              data->CompletedMilestoneId.value_or(""))
               : OrderedMap<std::string, JsonValue>();
}

void PuzzlesFeatureState::ResetEvent(const std::string& eventId) {
    const auto data = Data();
    // A state without an event id counts as belonging to the given event and is reset.
    if (!data || data->LaunchEventId.value_or(eventId) == eventId) {
        FeatureState::ResetEvent(eventId);
    }
}

}  // namespace Kavo::Features::Puzzles
