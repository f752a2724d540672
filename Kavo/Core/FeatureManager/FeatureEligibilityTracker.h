#pragma once

#include "Kavo/Core/FeatureManager/FeatureRetirementState.h"
#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/IFeatureEligibilityService.h"
#include "Kavo/Core/FeatureManager/IFeatureRoomProgressProvider.h"

namespace Kavo::Core {

// Tells whether a feature may run, be placed or be shown: by its configuration, by what the server allows this player,
// and by what he has finished already. Each feature derives its own and gives it its configuration:
//
//     class QuestEligibilityTracker final : public FeatureEligibilityTracker {
//     public:
//         QuestEligibilityTracker(Ref<QuestConfiguration> configuration, Ref<IFeatureEligibilityService> eligibility,
//                                 Ref<IFeatureRoomProgressProvider> room, Ref<QuestState> state)
//             : FeatureEligibilityTracker(configuration, eligibility, room, state) {}
//     };
class FeatureEligibilityTracker : public Object {
public:
    // `retirement` may be empty: then nothing is ever finished.
    FeatureEligibilityTracker(Ref<IFeatureConfiguration> configuration, Ref<IFeatureEligibilityService> eligibility,
                              Ref<IFeatureRoomProgressProvider> room, Ref<IFeatureRetirement> retirement = nullptr)
        : _configuration(std::move(configuration)),
          _eligibility(std::move(eligibility)),
          _room(std::move(room)),
          _retirement(std::move(retirement)) {}

    // Raised when the answers may have changed.
    Event<>& Changed() { return _changed; }

    // Whether the active event may run, or the one with this id.
    bool CanRun() const;
    bool CanRun(const std::string& eventId) const;
    IFeatureConfiguration::Entries GetEligibleEntries() const;

    bool CanPlace(const Ref<IFeatureConfigurationEntry>& entry, FeaturePlacement placement) const;
    // Each call counts: a refusal brings the end of a cooldown nearer.
    bool CanTrigger(const Ref<IFeatureConfigurationEntry>& entry, FeatureTrigger trigger) const;
    // Call this after the event was really shown; its cooldown begins then.
    void CommitTriggerShown(const Ref<IFeatureConfigurationEntry>& entry) const;

    void Created() override;
    void Dispose() override;

private:
    bool IsRetired(const std::string& eventId) const { return _retirement && _retirement->IsRetired(eventId); }
    void OnChanged() { _changed.RaiseReporting(); }

    Ref<IFeatureConfiguration> _configuration;
    Ref<IFeatureEligibilityService> _eligibility;
    Ref<IFeatureRoomProgressProvider> _room;
    Ref<IFeatureRetirement> _retirement;
    Event<> _changed;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Core
