#pragma once

#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Friends/IFriendsService.h"
#include "Kavo/Features/Leagues/ILeaguesStateSource.h"
#include "Kavo/Features/Leagues/LeaguesRoundRewardsProvider.h"
#include "Kavo/Features/Leagues/LeaguesSnapshot.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Leagues {

class ILeaguesService {
public:
    virtual ~ILeaguesService() = default;
    virtual Event<>& Changed() = 0;
    // Never null. A snapshot never changes: each change replaces it by a new one.
    virtual Ref<const LeaguesSnapshot> Snapshot() const = 0;
    virtual void RequestRefresh() = 0;
    // Marks the result of the last cycle as shown. Does nothing before its rewards are paid.
    virtual void MarkResultShown() = 0;
};

// Scores each round at once, and keeps the points until the server has counted them. Pays the rewards of a finished
// cycle, once on all of the player's devices. While active, it renews the snapshot whenever the data behind it or the
// time changes it.
class LeaguesService final : public Object, public ILeaguesService {
public:
    static constexpr int FirstLeagueLevel = 1;
    // A round that the server hasn't confirmed after this time counts as lost.
    static constexpr double PendingRoundTimeoutSeconds = 330;

    LeaguesService(Ref<LeaguesFeatureConfiguration> configuration, Ref<LeaguesEligibilityTracker> tracker,
                   Ref<ILeaguesStateSource> source, Ref<LeaguesLocalState> localState, Ref<IEventBus> events,
                   Ref<IUserDataProvider> user, Ref<IClock> clock, Ref<SkuSystem::IRewardsRegistry> rewards,
                   Ref<SkuSystem::IRewardClaimService> rewardClaim, Ref<SkuSystem::IBalanceContext> balanceContext,
                   Ref<LeaguesRoundRewardsProvider> roundRewards, Ref<IKeyValueStorage> storage,
                   Ref<RewardClaimPopup::IRewardClaimPendingRequests> claimRequests,
                   Optional<Friends::IFriendsService> friends)
        : _configuration(std::move(configuration)),
          _tracker(std::move(tracker)),
          _defaultSource(std::move(source)),
          _localState(std::move(localState)),
          _events(std::move(events)),
          _user(std::move(user)),
          _clock(std::move(clock)),
          _rewards(std::move(rewards)),
          _rewardClaim(std::move(rewardClaim)),
          _balanceContext(std::move(balanceContext)),
          _roundRewards(std::move(roundRewards)),
          _storage(std::move(storage)),
          _claimRequests(std::move(claimRequests)),
          _friends(std::move(friends)),
          _source(_defaultSource) {}

    void Activate();
    void Deactivate();
    void Dispose() override { Deactivate(); }

    Event<>& Changed() override { return _changed; }
    Ref<const LeaguesSnapshot> Snapshot() const override { return _snapshot; }
    void RequestRefresh() override;
    void MarkResultShown() override;

    // Only the developers' panel uses PendingRounds(), ResetLocalState() and the functions that replace the source.
    const std::vector<PendingRoundDto>& PendingRounds() const { return _localState->Data()->PendingRounds; }
    void OverrideSource(Ref<ILeaguesStateSource> source);
    void ClearSourceOverride() { OverrideSource(_defaultSource); }
    void ResetLocalState();

private:
    using Entry = LeaguesFeatureConfiguration::Entry;
    using State = Ref<const LeaguesStateDataModel>;

    // The active entry of the configuration; null unless the leagues run.
    Ref<const Entry> RunningEntry() const;
    std::string DescribeInactivity() const;
    void OnRoundStats(const Room::GlobalRoundStatsEvent& round);
    void OnRoundEndNotFound(const Room::GlobalRoundEndNotFoundEvent& round);

    void Rebuild();
    // Returns a new snapshot. On the way it drops rounds that are settled or lost, and pays the rewards of a finished
    // cycle.
    LeaguesSnapshot Build();
    void RemoveRoundsOfFinishedLeagues(const LeaguesStateDataModel& state);
    void RemoveConfirmedAndExpiredRounds(const LeagueStateDataModel* current);
    std::vector<LeagueLeaderboardRow> BuildLeaderboard(const LeagueStateDataModel& current,
                                                       const LeagueConfigDataModel& league) const;
    std::optional<LeagueResult> ResolvePendingResult(const Entry& entry, const LeaguesStateDataModel& state);
    // False while the developers' panel has replaced the source, whose leagues then exist on this device alone.
    bool IsCountedByServer() const { return _source == _defaultSource; }
    // Whether the league's rewards were paid, on any of the player's devices.
    bool IsPaid(const std::string& leagueId) const;
    std::vector<std::string> PaidLeagueIds() const;
    void GrantRewardsOnce(const LeagueResult& result);
    void RecordHistory(const LeagueConfigDataModel& league);
    double AgeOf(const PendingRoundDto& round) const { return ToSeconds(_clock->UtcNow() - round.SentAtUtc); }
    void Save() const;

    void ScheduleWakeUp();
    Task<> WakeUpAsync(double delay, CancellationToken token);
    void LogState();

    Ref<LeaguesFeatureConfiguration> _configuration;
    Ref<LeaguesEligibilityTracker> _tracker;
    Ref<ILeaguesStateSource> _defaultSource;
    Ref<LeaguesLocalState> _localState;
    Ref<IEventBus> _events;
    Ref<IUserDataProvider> _user;
    Ref<IClock> _clock;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<LeaguesRoundRewardsProvider> _roundRewards;
    Ref<IKeyValueStorage> _storage;
    Ref<RewardClaimPopup::IRewardClaimPendingRequests> _claimRequests;
    Optional<Friends::IFriendsService> _friends;

    Ref<ILeaguesStateSource> _source;
    Ref<const LeaguesSnapshot> _snapshot = std::make_shared<const LeaguesSnapshot>();
    Event<> _changed;
    bool _isRebuilding = false;
    bool _mustRebuildAgain = false;
    std::string _loggedState;
    // Leagues whose payment was tried or whose missing configuration was reported: both happen once until the app
    // restarts.
    std::set<std::string> _attemptedLeagueIds;
    std::set<std::string> _missingLeagueIds;
    CancellationSource _wakeUp;
    Subscription _sourceChanged;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Leagues
