#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"

namespace Kavo::Core {

// Tells analytics each step that a player makes in an event. Tells nothing when the player's place changes because the
// event itself does.
class FeatureProgressionTracker : public Object, public IInitializable {
public:
    void Dispose() override { _subscriptions.clear(); }

protected:
    struct Place {
        int Tier = 0;
        int Milestone = 0;
        bool operator==(const Place&) const = default;
    };

    FeatureProgressionTracker(std::string featureName, Ref<FeatureEligibilityTracker> tracker,
                              Ref<IAnalyticsSender> analytics)
        : _featureName(std::move(featureName)), _tracker(std::move(tracker)), _analytics(std::move(analytics)) {}

    // Derived classes call this in Initialize().
    void Follow(Event<>& refreshed, Event<>& progressChanged);

private:
    virtual Place CurrentPlace() const = 0;
    // Empty while the event doesn't run.
    std::optional<Place> Look() const { return _tracker->CanRun() ? std::optional(CurrentPlace()) : std::nullopt; }
    void OnRefreshed() { _place = Look(); }
    void OnProgressChanged();

    std::string _featureName;
    Ref<FeatureEligibilityTracker> _tracker;
    Ref<IAnalyticsSender> _analytics;
    std::optional<Place> _place;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Core
