/*
 * Declares the services through which the last chance's controller and its activities work
 * together without knowing each other. Activities register under a slot, and the controller reads
 * them from there; a lock keeps two of them from playing at once, and a timer ends the wait for an
 * idle player. The shots of the round and their selected outcomes lie in a provider of their own.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpTargets.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/ILastChanceConfigurationProvider.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivities.h"

// The room's implementations of the contracts in LastChanceActivities.h.
namespace Kavo::Bingo::RoundLastChance {

// One map behind two interfaces: one side registers, the other reads. A slot has at most one
// activity.
class RoundLastChanceActivitiesRegistry final : public Object,
                                                public IRoundLastChanceActivitiesRegistry,
                                                public IRoundLastChanceActivitiesProvider {
public:
    Subscription Register(RoundLastChanceActivitySlotId slotId, RoundLastChanceActivity activity) override;
    // This is the live map, which loses an entry when a subscription ends. Whoever suspends has to
    // copy what he still needs.
    const OrderedMap<RoundLastChanceActivitySlotId, RoundLastChanceActivity>& GetActivities() const override {
        return _activities;
    }

private:
    OrderedMap<RoundLastChanceActivitySlotId, RoundLastChanceActivity> _activities;
};

// The lock counts for all slots together, so the slot id isn't looked at. Reporting an activation
// only raises the event and locks nothing.
class LastChanceActivityLocksHandler final : public Object, public ILastChanceActivityLocksHandler {
public:
    Event<>& LastChanceActivityActivated() override { return _activated; }
    bool IsActivityLocked() const override { return *_isLocked; }
    void ReportLastChanceActivated() override { _activated.Raise(); }
    Subscription TryLockActivity(RoundLastChanceActivitySlotId slotId) override;

private:
    Event<> _activated;
    // Shared with the subscription that unlocks, which may outlive the handler.
    const Ref<bool> _isLocked = std::make_shared<bool>(false);
};

class LastChanceAutoCloseTimer final : public Object, public ILastChanceAutoCloseTimer {
public:
    static constexpr double AutoCloseTimeSeconds = 300;

    Task<> WaitForTimeoutAsync(CancellationToken token) override;
    // Moves the deadline only; a wait that is running notices it when its present delay ends.
    void Reset() override { _end = FrameClockOfProcess().Scaled() + AutoCloseTimeSeconds; }

private:
    // In scaled seconds of the frame clock, like the time it is compared with.
    double _end = 0;
};

// Returns the shots in their order. A shot without outcomes gets one that wins nothing.
std::vector<Round::CannonShotDataModel> ToShots(const std::optional<Round::CannonDataModel>& cannon);

class LastChanceConfigurationProvider final : public Object, public ILastChanceConfigurationProvider {
public:
    const std::vector<Round::CannonShotDataModel>& Shots() const override { return _shots; }
    const OrderedMap<int, int>& SelectedOutcomeIndices() const override { return _outcomes; }
    const OrderedMap<int, bool>& SelectedScoreTypes() const override { return _scoreTypes; }
    Event<>& OutcomeSelected() override { return _outcomeSelected; }
    void SetShots(std::vector<Round::CannonShotDataModel> shots) override;
    void RecordSelectedOutcome(int shotIndex, int outcomeIndex, bool usedBingoScores) override;

private:
    std::vector<Round::CannonShotDataModel> _shots;
    // Filled together with _scoreTypes under the same shot index, so a shot is in both maps or in
    // neither.
    OrderedMap<int, int> _outcomes;
    OrderedMap<int, bool> _scoreTypes;
    Event<> _outcomeSelected;
};

// Does nothing without round data or when no active candy brings targets.
class LastChanceCandyTargetsResolver final : public Object, public ILastChanceCandyTargetsResolver {
public:
    LastChanceCandyTargetsResolver(Ref<PowerUps::IPowerUpDaubTargetsResolver> resolver,
                                   Ref<Round::IRoundDataService> roundData)
        : _resolver(std::move(resolver)), _roundData(std::move(roundData)) {}
    void ResolveTargets(const BingoCards::BingoCardList& cards) override;

private:
    Ref<PowerUps::IPowerUpDaubTargetsResolver> _resolver;
    Ref<Round::IRoundDataService> _roundData;
};

}  // namespace Kavo::Bingo::RoundLastChance
