#pragma once

#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Momentum/MomentumTiers.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Momentum {

class IMomentumProgressService {
public:
    virtual ~IMomentumProgressService() = default;
    // For developers: adds progress as a round with so many tokens would, without spending any; 0 empties the tier.
    // Returns what was added, which fills all tiers once at most: each filled tier pays its reward, which would take
    // for ever for a billion tokens.
    virtual int AddTierProgress(int points) = 0;
};

// The rules of the event: the tokens that the player has at the end of a round fill the current tier, and a full tier
// pays its rewards. A round without tokens empties the current tier, even if the player leaves in the countdown, but
// not if he never paid for the round or got its price back. The service follows rounds only while it is active, that is
// while the event runs.
class MomentumRunService final : public Object, public IMomentumProgressService {
public:
    MomentumRunService(Ref<MomentumFeatureState> state, Ref<MomentumFeatureConfiguration> configuration,
                       Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IBalanceService> balances,
                       Ref<SkuSystem::IPendingBalanceService> pending, Ref<SkuSystem::IRewardClaimService> rewardClaim,
                       Ref<IEventBus> events, Ref<MomentumEligibilityTracker> tracker,
                       Ref<SkuSystem::IBalanceContext> balanceContext, Ref<IKeyValueStorage> storage,
                       Ref<IFeatureRefreshRequester> refreshes)
        : _state(std::move(state)),
          _configuration(std::move(configuration)),
          _rewards(std::move(rewards)),
          _balances(std::move(balances)),
          _pending(std::move(pending)),
          _rewardClaim(std::move(rewardClaim)),
          _events(std::move(events)),
          _tracker(std::move(tracker)),
          _balanceContext(std::move(balanceContext)),
          _storage(std::move(storage)),
          _refreshes(std::move(refreshes)) {}

    void Activate();
    void Deactivate();
    void Dispose() override { Deactivate(); }

    // Settles a round. Throws if it can't be stored; then nothing is spent, paid or remembered of it.
    void CompleteRound();
    int AddTierProgress(int points) override;
    // Goes back to an empty first tier.
    void ResetTiersAndProgress();
    void RefreshEvent() { Refresh(true); }
    void RefreshState() { Refresh(false); }

    IReadonlyReactiveProperty<float>& TierProgress() { return _tierProgress; }
    IReadonlyReactiveProperty<int>& TierIndex() { return _tierIndex; }
    // Raised after a round was settled and stored.
    Event<>& ProgressChanged() { return _progressChanged; }
    Event<>& Refreshed() { return _refreshed; }

private:
    struct Reconciled {
        std::vector<MomentumTier> Tiers;
        bool IsAdjusted = false;
    };

    void SetRoundInProgress(bool isInProgress);
    void OnRoundCompleted();
    void EnsureState();
    void Refresh(bool registersRewards);
    // Makes the state fit the running event, and returns the event's tiers. Without a running event the state stays as
    // it is, and there are no tiers.
    Reconciled Reconcile();
    void CollectRoundPoints(int points);
    void GrantTier(int tierIndex);
    void Publish();
    void Save() const;
    void ConfirmUnseen();

    Ref<MomentumFeatureState> _state;
    Ref<MomentumFeatureConfiguration> _configuration;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<IEventBus> _events;
    Ref<MomentumEligibilityTracker> _tracker;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<IKeyValueStorage> _storage;
    Ref<IFeatureRefreshRequester> _refreshes;

    ReactiveProperty<float> _tierProgress;
    ReactiveProperty<int> _tierIndex;
    Event<> _progressChanged;
    Event<> _refreshed;
    // The rewards of the tiers paid since Activate() or the last reset.
    std::vector<std::string> _paidRewardIds;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Momentum
