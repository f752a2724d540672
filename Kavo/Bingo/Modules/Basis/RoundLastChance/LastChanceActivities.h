#pragma once

#include "Engine/Scene/Transform.h"

// What plug-ins and the last chance agree upon. A plug-in registers its activity when the room starts. When the player
// uses it, it
//   - reports that, and tries to lock its slot: without the lock it does nothing;
//   - publishes LastChanceActivityStartedEvent, consumes one activation of the budget for each use, and publishes
//     LastChanceActivityEndedEvent and LastChanceActivatedEvent;
//   - ends the lock.
namespace Kavo::Bingo::RoundLastChance {

enum class RoundLastChanceActivitySlotId : std::int32_t { None, Slot1, Slot2, Slot3 };
BOOST_DESCRIBE_ENUM(RoundLastChanceActivitySlotId, None, Slot1, Slot2, Slot3)

struct RoundLastChanceActivity {
    // Builds the activity's button in its slot.
    std::function<Task<>(Handle<RectTransform> slot, CancellationToken token)> InitializeAsync;
    // Runs the activity through the whole last chance. The first activity that ends, ends the last chance for all.
    std::function<Task<>(CancellationToken token)> ExecuteAsync;
    // Closes the activity; may be left out.
    std::function<Task<>(CancellationToken token)> CompleteAsync = {};
};

class IRoundLastChanceActivitiesRegistry {
public:
    virtual ~IRoundLastChanceActivitiesRegistry() = default;
    // The activity stays registered until the subscription ends. Throws ArgumentError for a slot that is taken.
    virtual Subscription Register(RoundLastChanceActivitySlotId slotId, RoundLastChanceActivity activity) = 0;
};

class IRoundLastChanceActivitiesProvider {
public:
    virtual ~IRoundLastChanceActivitiesProvider() = default;
    // In the order of their registration.
    virtual const OrderedMap<RoundLastChanceActivitySlotId, RoundLastChanceActivity>& GetActivities() const = 0;
};

// Lets one activity run at a time.
class ILastChanceActivityLocksHandler {
public:
    virtual ~ILastChanceActivityLocksHandler() = default;
    virtual Event<>& LastChanceActivityActivated() = 0;
    virtual bool IsActivityLocked() const = 0;
    // Called when the player tries to use an activity. The last chance then stays open for longer.
    virtual void ReportLastChanceActivated() = 0;
    // Returns an empty subscription while another activity runs. The lock ends with the subscription.
    virtual Subscription TryLockActivity(RoundLastChanceActivitySlotId slotId) = 0;
};

// Counts how often the player may use the activities, all together.
class ILastChanceActivationsBudget {
public:
    virtual ~ILastChanceActivationsBudget() = default;
    virtual Event<>& Exhausted() = 0;
    virtual Event<>& Changed() = 0;
    virtual int ConsumedCount() const = 0;
    virtual bool CanActivate() const = 0;
    virtual bool IsLastActivation() const = 0;
    virtual bool ShouldShowLastTryLabel() const = 0;
    virtual bool ShouldShowTamboTimeHint() const = 0;
    // Counts a use even if the budget is exhausted.
    virtual void Consume() = 0;
    virtual void Initialize(int poolSize) = 0;
};

// Rounds that teach the last chance override what it shows.
class LastChanceActivationsBudget : public Object, public ILastChanceActivationsBudget {
public:
    Event<>& Exhausted() override { return _exhausted; }
    Event<>& Changed() override { return _changed; }
    int ConsumedCount() const override { return _consumedCount; }
    bool CanActivate() const override { return _consumedCount < _poolSize; }
    bool IsLastActivation() const override { return _consumedCount + 1 == _poolSize; }
    bool ShouldShowLastTryLabel() const override { return IsLastActivation(); }
    bool ShouldShowTamboTimeHint() const override { return true; }
    void Consume() override {
        _consumedCount++;
        _changed.Raise();
        if (!CanActivate()) {
            _exhausted.Raise();
        }
    }
    void Initialize(int poolSize) override {
        _poolSize = poolSize;
        _consumedCount = 0;
        _changed.Raise();
    }

private:
    Event<> _exhausted;
    Event<> _changed;
    int _poolSize = 0;
    int _consumedCount = 0;
};

// Closes a last chance in which nothing happens.
class ILastChanceAutoCloseTimer {
public:
    virtual ~ILastChanceAutoCloseTimer() = default;
    virtual Task<> WaitForTimeoutAsync(CancellationToken token) = 0;
    // Starts the whole time again.
    virtual void Reset() = 0;
};

}  // namespace Kavo::Bingo::RoundLastChance
