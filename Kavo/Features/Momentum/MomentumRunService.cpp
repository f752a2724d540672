/*
 * Turns the tokens of a finished round into tier progress, grants the rewards of filled tiers and
 * keeps the stored state in line with the configured event. Round events set or clear a stored
 * mark, and a completed round leads through CompleteRound to CollectRoundPoints. Changes of
 * configuration or state lead to Refresh, which repairs the state through Reconcile and then
 * publishes it. Activate must come before round events can count, and Deactivate ends the
 * listening.
 */
#include "Kavo/Features/Momentum/MomentumRunService.h"

#include "Kavo/Core/FeatureManager/StoreOrRevert.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace Kavo::Features::Momentum {

using namespace SkuSystem::BalanceMovementConsts;

static constexpr auto BalanceSource = "Momentum";

void MomentumRunService::Activate() {
    // Must come first, because the next check reads the state without testing it for null.
    RefreshEvent();
    // The app was closed during a round, which is settled now.
    if (_state->Data()->IsRoundInProgress) {
        OnRoundCompleted();
    }
    _subscriptions.push_back(_configuration->Changed().Subscribe(this, &MomentumRunService::RefreshEvent));
    _subscriptions.push_back(_state->Changed().Subscribe(this, &MomentumRunService::RefreshState));
    // The mark is saved when a round is paid for, so that a round cut off by closing the app can
    // be settled in the next Activate.
    _subscriptions.push_back(_events->Subscribe<Room::GlobalRoundPaidEvent>(
        this, [](MomentumRunService* self, const auto&) { self->SetRoundInProgress(true); }));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalRoundRefundedEvent>(
        this, [](MomentumRunService* self, const auto&) { self->SetRoundInProgress(false); }));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalRoundCompletedEvent>(
        this, [](MomentumRunService* self, const auto&) { self->OnRoundCompleted(); }));
}

void MomentumRunService::Deactivate() {
    // The event has ended during a round. That round is forgotten, so that it empties no tier if the event is
    // prolonged.
    if (const auto data = _state->Data();
        data && data->IsRoundInProgress && !_subscriptions.empty() && !_tracker->CanRun()) {
        data->IsRoundInProgress = false;
        RunReporting([this] { Save(); });
    }
    // An empty list also tells Deactivate that the service isn't active, so a second call leaves
    // the round mark alone.
    _subscriptions.clear();
    ConfirmUnseen();
}

// Adds the paid rewards to the counters, because the lobby won't show them any more.
void MomentumRunService::ConfirmUnseen() {
    // Empties the list before the call, so no id is confirmed twice from here.
    _pending->ConfirmAll(std::exchange(_paidRewardIds, {}));
}

void MomentumRunService::SetRoundInProgress(bool isInProgress) {
    // Rounds outside a running event leave no mark, so they can't empty a tier later.
    if (_tracker->CanRun() && _state->Data()) {
        _state->Data()->IsRoundInProgress = isInProgress;
        RunReporting([this] { Save(); });
    }
}

// Reports a failure instead of throwing it, because others listen to the same event. Tokens that couldn't be settled
// count with the next round, or at the next start.
void MomentumRunService::OnRoundCompleted() {
    RunReporting([this] { CompleteRound(); });
}

void MomentumRunService::EnsureState() {
    if (!_state->Data()) {
        _state->SetData(std::make_shared<MomentumRunState>());
        RunReporting([this] { _state->Save(); });
    }
}

void MomentumRunService::Save() const {
    // Needs an existing state. One without an event id is saved under the default id.
    _state->Save(_state->Data()->LaunchEventId.value_or(FeatureEventIds::Default));
}

// Reconciles first, so that rewards, published values and listeners rest on a tier that fits the
// configuration. A failed save is only reported, and Refreshed is still raised.
void MomentumRunService::Refresh(bool registersRewards) {
    EnsureState();
    const auto [tiers, isAdjusted] = Reconcile();
    if (registersRewards) {
        // Reward ids come from the tier's index, so new contents replace those of the same index.
        // Without a running event the list is empty and the registered rewards stay.
        for (int i = 0; i < std::ssize(tiers); i++) {
            _rewards->SetRewardContent(MomentumRewardIds::GetTierRewardId(i),
                                       {tiers[static_cast<std::size_t>(i)].Rewards, std::nullopt});
        }
    }
    Publish();
    if (isAdjusted) {
        RunReporting([this] { Save(); });
    }
    _refreshed.RaiseReporting();
}

MomentumRunService::Reconciled MomentumRunService::Reconcile() {
    // Without a running event the state stays as it is, because the event may be missing from one answer of the server
    // only.
    if (!_tracker->CanRun()) {
        return {};
    }
    const auto entry = _configuration->GetActiveEntry();
    // A different id means another launch, whose tiers start from zero. The new id is set before
    // the reset, because the reset carries it over and saves under it.
    if (_state->Data()->LaunchEventId != entry->EventId) {
        _state->Data()->LaunchEventId = entry->EventId;
        ResetTiersAndProgress();
    }
    auto& state = *_state->Data();
    Reconciled reconciled{.Tiers = MomentumConverter::GetTiers(*_configuration)};
    const auto count = static_cast<int>(reconciled.Tiers.size());
    const auto exists = [count](int tierIndex) { return tierIndex >= 0 && tierIndex < count; };
    if (!exists(state.CurrentTierIndex)) {
        // With no tiers, an index and a progress of 0 are already right, so repeated refreshes
        // don't save again. An index of 3 with three tiers is invalid and goes back to the first.
        reconciled.IsAdjusted = count > 0 || state.CurrentTierIndex != 0 || state.CurrentTierProgress != 0;
        state.CurrentTierIndex = 0;
        state.CurrentTierProgress = 0;
    } else if (!state.PopupVisualData || exists(state.PopupVisualData->LastSeenTier)) {
        // The current tier exists, and so does the one last seen, if there is one. Nothing needs
        // repair.
        return reconciled;
    }
    if (count > 0) {
        // What the player saw no longer fits the tiers, so the present state counts as seen. A
        // progress of 70 with a capacity of 50 is recorded as 50.
        const auto capacity = reconciled.Tiers[static_cast<std::size_t>(state.CurrentTierIndex)].Capacity;
        state.PopupVisualData = {.LastSeenProgress = std::min(state.CurrentTierProgress, capacity),
                                 .LastSeenProgressCapacity = capacity,
                                 .LastSeenTier = state.CurrentTierIndex,
                                 .LastSeenTotalTiersCompleted = state.TotalTiersCompleted};
        reconciled.IsAdjusted = true;
    }
    return reconciled;
}

// Needs an existing state. Everything but the event id returns to its default, including the mark
// of a round in progress.
void MomentumRunService::ResetTiersAndProgress() {
    *_state->Data() = {.PopupVisualData = MomentumPopupVisualData(), .LaunchEventId = _state->Data()->LaunchEventId};
    // The popups for these rewards are lost with the old progress, so the counters take them in
    // now.
    ConfirmUnseen();
    Publish();
    RunReporting([this] { Save(); });
}

void MomentumRunService::CompleteRound() {
    if (!_tracker->CanRun()) {
        return;
    }
    EnsureState();
    const int points = _balances->GetBalance(SkuId::MomentumToken);
    // Without tokens and without a paid round there is nothing to settle. In a paid round, 0
    // points must go on, because they empty the tier.
    if (points == 0 && !_state->Data()->IsRoundInProgress) {
        return;
    }
    // Spending and collecting share one unit, so that a failure doesn't use up tokens without
    // filling tiers.
    StoreOrRevert(*_storage, *_state, [this, points] {
        if (points > 0) {
            // Held for its lifetime only. It covers the spending and ends before GrantTier creates
            // its own context.
            auto context = _balanceContext->CreateContext(BalanceSource, ActionConsume, SourceIdTbd,
                                                          _state->Data()->CurrentTierIndex);
            _balances->TrySpend(SkuId::MomentumToken, points);
        }
        CollectRoundPoints(points);
    });
}

// Returns the points really added, which can be fewer than asked for. 0 points still go through
// and empty the current tier, as a round without tokens does.
int MomentumRunService::AddTierProgress(int points) {
    if (!_state->Data()) {
        return 0;
    }
    // One full pass through the tiers is the limit. With capacities of 50, 100 and 150, a request
    // for 1000 adds 300, and a negative one adds 0.
    int most = 0;
    for (const auto& tier : MomentumConverter::GetTiers(*_configuration)) {
        most = SkuExtensions::Sum(most, std::max(tier.Capacity, 0));
    }
    const int added = std::clamp(points, 0, most);
    StoreOrRevert(*_storage, *_state, [this, added] { CollectRoundPoints(added); });
    return added;
}

// Needs an existing state and runs inside StoreOrRevert, because Save may throw here and the work
// left for after the commit depends on it.
void MomentumRunService::CollectRoundPoints(int points) {
    // Read before Reconcile, which may reset the state and the mark with it.
    const bool wasInRound = std::exchange(_state->Data()->IsRoundInProgress, false);
    if (points == 0) {
        _state->Data()->CurrentTierProgress = 0;
    }
    const auto [tiers, isAdjusted] = Reconcile();
    auto& state = *_state->Data();
    if (tiers.empty()) {
        Publish();
        // Without tiers the points fill nothing, but a cleared mark or a repaired state must still
        // be stored.
        if (wasInRound || isAdjusted) {
            Save();
        }
        return;
    }
    const int completedBefore = state.TotalTiersCompleted;
    state.CurrentTierProgress = SkuExtensions::Sum(points, state.CurrentTierProgress);
    // One round can fill several tiers. With capacities of 50 and 100, a progress of 30 in the
    // first and 140 points make 170: the first tier leaves 120, the second leaves 20, and the
    // index wraps to the first, where 20 is too little.
    for (;;) {
        const auto& tier = tiers[static_cast<std::size_t>(state.CurrentTierIndex)];
        // A capacity below 1 ends the loop, since subtracting it would never lower the progress.
        if (tier.Capacity < 1 || state.CurrentTierProgress < tier.Capacity) {
            break;
        }
        GrantTier(state.CurrentTierIndex);
        state.CompletedTierId = tier.TierId;
        state.CompletedMilestoneId = tier.MilestoneId;
        state.TotalTiersCompleted++;
        state.CurrentTierIndex = (state.CurrentTierIndex + 1) % static_cast<int>(tiers.size());
        state.CurrentTierProgress -= tier.Capacity;
    }
    Publish();
    // Waits for the commit, so that listeners don't hear of progress that is reverted.
    _storage->RunAfterCommit(this, [](MomentumRunService* self) { self->_progressChanged.RaiseReporting(); });
    Save();
    // The ids set above are part of the request parameters, so the refresh can tell the server
    // which tier was finished last.
    if (state.TotalTiersCompleted > completedBefore && _configuration->GetActiveEntry()) {
        _refreshes->RequestRefresh(_configuration->Key(), RefreshMode::Enforce);
    }
}

// Claims the reward as pending, so the counters don't show it until it is confirmed. After a wrap
// the same index gives the same id again.
void MomentumRunService::GrantTier(int tierIndex) {
    const auto rewardId = MomentumRewardIds::GetTierRewardId(tierIndex);
    auto context = _balanceContext->CreateContext(BalanceSource, ActionMilestoneComplete, SourceIdTbd, tierIndex);
    _rewardClaim->ClaimAsPending(rewardId);
    // Remembered only after the commit, so a reverted round leaves no id to confirm.
    _storage->RunAfterCommit(this, [rewardId](MomentumRunService* self) { self->_paidRewardIds.push_back(rewardId); });
}

// Copies the state into the observable values that the button and analytics read. Without a state
// both are 0.
void MomentumRunService::Publish() {
    const auto data = _state->Data();
    _tierProgress.SetValue(data ? static_cast<float>(data->CurrentTierProgress) : 0);
    _tierIndex.SetValue(data ? data->CurrentTierIndex : 0);
}

}  // namespace Kavo::Features::Momentum
