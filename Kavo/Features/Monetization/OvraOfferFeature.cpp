/*
 * Stores for each event which milestones are claimed, and which milestone and tier were completed
 * last. The claims decide what can still be taken, and the last completion goes into the
 * parameters of event requests. A new run begins when ClearRetired or TryRemoveEventData drops the
 * claims.
 */
#include "Kavo/Features/Monetization/OvraOfferFeature.h"

namespace Kavo::Features::Monetization {

bool OvraOfferFeatureState::IsClaimed(const std::string& eventId, const std::string& milestoneId) const {
    const auto& all = Data()->EventProgress;
    const auto progress = all.find(eventId);
    return progress != all.end() && std::ranges::find(progress->second.ClaimedMilestoneIds, milestoneId) !=
                                        progress->second.ClaimedMilestoneIds.end();
}

void OvraOfferFeatureState::RecordCompletion(const std::string& eventId, const std::string& completedMilestoneId,
                                             const std::string& completedTierId) {
    if (eventId.empty()) {
        return;
    }
    // Creates the progress at the event's first completion. An empty milestone or tier leaves its
    // field as it was, so the two can be recorded in separate calls.
    auto& progress = Data()->EventProgress[eventId];
    if (!completedMilestoneId.empty()) {
        progress.CompletedMilestoneId = completedMilestoneId;
        // A repeated milestone becomes the latest again but is listed only once.
        if (!IsClaimed(eventId, completedMilestoneId)) {
            progress.ClaimedMilestoneIds.push_back(completedMilestoneId);
        }
    }
    if (!completedTierId.empty()) {
        progress.CompletedTierId = completedTierId;
    }
    Save(eventId);
}

OrderedMap<std::string, JsonValue> OvraOfferFeatureState::GetEventRequestParameters(const std::string& eventId) const {
    const auto data = Data();
    if (!data) {
        return {};
    }
    const auto progress = data->EventProgress.find(eventId);
    return progress == data->EventProgress.end()
               ? OrderedMap<std::string, JsonValue>()
               : OvraRequestParameters::Build(progress->second.CompletedTierId.value_or(""),
                                              progress->second.CompletedMilestoneId.value_or(""));
}

void OvraOfferFeatureState::ClearRetired() {
    const auto data = RunningData();
    // Has to run before the base's ClearRetired, as it needs the list of retired events. Only the
    // claims go: the last completed tier and milestone stay for later requests.
    for (const auto& eventId : data->RetiredEventIds) {
        if (auto progress = data->EventProgress.find(eventId); progress != data->EventProgress.end()) {
            progress.value().ClaimedMilestoneIds.clear();
        }
    }
    FeatureRetirementState::ClearRetired();
}

bool OvraOfferFeatureState::TryRemoveEventData(const std::string& eventId) {
    // Erased in a statement of its own, and the base is called first below, so that || can't skip
    // either removal.
    const bool hadProgress = Data() && Data()->EventProgress.erase(eventId) > 0;
    return FeatureRetirementState::TryRemoveEventData(eventId) || hadProgress;
}

}  // namespace Kavo::Features::Monetization
