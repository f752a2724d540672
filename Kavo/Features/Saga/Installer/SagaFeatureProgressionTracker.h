/*
 * Listens to the progression from Initialize until Dispose and keeps the last position in memory
 * to compare the next one with. Initialize takes no snapshot, so the first change only sets the
 * starting point and reports nothing.
 */
#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"

namespace Kavo::Features::Saga {

// Tells analytics how far the player gets: the island, and how much stands on it.
class SagaFeatureProgressionTracker final : public Object, public IInitializable {
public:
    SagaFeatureProgressionTracker(Ref<ISagaModel> saga, Ref<ISagaProgressionModel> progression,
                                  Ref<IAnalyticsSender> analytics)
        : _saga(std::move(saga)), _progression(std::move(progression)), _analytics(std::move(analytics)) {}

    void Initialize() override {
        _changed = _progression->Changed().Subscribe(this, &SagaFeatureProgressionTracker::OnChanged);
    }
    void Dispose() override { _changed.Reset(); }

private:
    // Tier is the island's number from the map, and Milestone is how many items are bought on it.
    struct Snapshot {
        int Tier = 0;
        int Milestone = 0;
        bool operator==(const Snapshot&) const = default;
    };
    std::optional<Snapshot> Take() const;
    void OnChanged();

    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
    Ref<IAnalyticsSender> _analytics;
    // Empty until the first change, and again whenever the current island can't be found in the
    // model.
    std::optional<Snapshot> _previous;
    Subscription _changed;
};

}  // namespace Kavo::Features::Saga
