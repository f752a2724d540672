#pragma once

#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Puzzles/PuzzleConverter.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Puzzles {

// The one place where the player's progress in the event is read and changed. Functions that take an index throw an
// ArgumentError if the index doesn't exist; so do those that need puzzles while there are none.
class IPuzzlesRunService {
public:
    virtual ~IPuzzlesRunService() = default;

    // Raised with the index of the completed puzzle. That is stored by then, and the purchase of the last piece hasn't
    // returned yet.
    virtual Event<int>& PuzzleCompleted() = 0;
    virtual Event<>& ProgressChanged() = 0;
    virtual Event<>& Refreshed() = 0;

    // The id of the last puzzle's reward.
    virtual std::string GrandRewardId() const = 0;
    virtual IReadonlyReactiveProperty<int>& CurrentPuzzleIndex() = 0;
    virtual int TotalPuzzlesCount() const = 0;
    virtual std::vector<int> CurrentClearedPieces() const = 0;
    virtual std::string GetAssetIdForPuzzle(int index) const = 0;
    virtual int GetPiecePrice(int puzzleIndex, int pieceIndex) const = 0;
    // Buys a piece. Returns false, and spends nothing, if it can't be bought now. Throws if the purchase can't be
    // stored.
    virtual bool TryClearPieceOnCurrentPuzzle(int pieceIndex) = 0;
    // For developers: forgets the player's progress, and takes his tokens, too.
    virtual void ResetState() = 0;
};

class PuzzlesRunService final : public Object, public IPuzzlesRunService {
public:
    PuzzlesRunService(Ref<PuzzlesFeatureConfiguration> configuration, Ref<PuzzlesFeatureState> state,
                      Ref<PuzzlesEligibilityTracker> tracker, Ref<SkuSystem::IRewardsRegistry> rewards,
                      Ref<SkuSystem::IBalanceService> balances, Ref<SkuSystem::IRewardClaimService> rewardClaim,
                      Ref<SkuSystem::IBalanceContext> balanceContext, Ref<IKeyValueStorage> storage,
                      Ref<IFeatureRefreshRequester> refreshes,
                      Ref<RewardClaimPopup::IRewardClaimPendingRequests> claimRequests)
        : _configuration(std::move(configuration)),
          _state(std::move(state)),
          _tracker(std::move(tracker)),
          _rewards(std::move(rewards)),
          _balances(std::move(balances)),
          _rewardClaim(std::move(rewardClaim)),
          _balanceContext(std::move(balanceContext)),
          _storage(std::move(storage)),
          _refreshes(std::move(refreshes)),
          _claimRequests(std::move(claimRequests)) {}

    // The service follows the configuration and the store only while it is active, that is while the event runs.
    void Activate();
    void Deactivate();
    void Dispose() override { Deactivate(); }

    Event<int>& PuzzleCompleted() override { return _puzzleCompleted; }
    Event<>& ProgressChanged() override { return _progressChanged; }
    Event<>& Refreshed() override { return _refreshed; }

    std::string GrandRewardId() const override;
    IReadonlyReactiveProperty<int>& CurrentPuzzleIndex() override { return _currentPuzzleIndex; }
    int TotalPuzzlesCount() const override { return static_cast<int>(Puzzles().size()); }
    std::vector<int> CurrentClearedPieces() const override;
    std::string GetAssetIdForPuzzle(int index) const override;
    int GetPiecePrice(int puzzleIndex, int pieceIndex) const override;
    bool TryClearPieceOnCurrentPuzzle(int pieceIndex) override;
    void ResetState() override;

private:
    std::vector<PuzzleConfig> Puzzles() const { return PuzzleConverter::GetPuzzles(*_configuration); }
    void EnsureState();
    void RefreshEvent();
    void RefreshState();
    void Refresh(const std::vector<PuzzleConfig>& puzzles);
    void AdoptLaunch();
    // Makes the progress fit the puzzles, because the server may have changed them.
    void Repair(const std::vector<PuzzleConfig>& puzzles);
    void ResetProgress();
    // Called within an open transaction.
    void CompletePuzzle(const std::vector<PuzzleConfig>& puzzles);
    void SetPuzzleIndex(int index);
    void Save() const;

    Ref<PuzzlesFeatureConfiguration> _configuration;
    Ref<PuzzlesFeatureState> _state;
    Ref<PuzzlesEligibilityTracker> _tracker;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<IKeyValueStorage> _storage;
    Ref<IFeatureRefreshRequester> _refreshes;
    Ref<RewardClaimPopup::IRewardClaimPendingRequests> _claimRequests;

    ReactiveProperty<int> _currentPuzzleIndex;
    Event<int> _puzzleCompleted;
    Event<> _progressChanged;
    Event<> _refreshed;
    bool _isRepairing = false;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Puzzles
