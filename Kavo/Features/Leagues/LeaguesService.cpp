/*
 * Combines the server's league state with rounds scored on the device into one snapshot for the
 * rest of the game. Changes of the tracker, the source or the local state and finished rounds lead
 * to Rebuild, which replaces the snapshot, plans the next wake-up and tells the listeners. Build
 * isn't a pure read: it also drops settled rounds, records league configurations and grants
 * placement rewards. A result stays pending through the rebuilds until MarkResultShown records it.
 * The subscriptions double as the sign that the service is active.
 */
#include "Kavo/Features/Leagues/LeaguesService.h"

#include "Kavo/Core/FeatureManager/StoreOrRevert.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Features::Leagues {

static const ClassLogger Log("LeaguesService");

static constexpr auto BalanceSource = "Leagues";

// Stored in the partition of the league tokens, so that it reaches the player's other devices as his balances do.
static constexpr auto PaidLeaguesKey = "leagues/paid_league_ids";

static bool Contains(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

// Expects an inactive service, as a second call would subscribe everything twice. The source's
// subscription is kept apart from the others so that OverrideSource can replace it alone. The
// closing Rebuild makes the first snapshot, because changes from before the subscriptions weren't
// heard.
void LeaguesService::Activate() {
    _subscriptions.push_back(_tracker->Changed().Subscribe(this, &LeaguesService::Rebuild));
    _sourceChanged = _source->Changed().Subscribe(this, &LeaguesService::Rebuild);
    _subscriptions.push_back(_localState->Changed().Subscribe(this, &LeaguesService::Rebuild));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalRoundStatsEvent>(
        this, [](LeaguesService* self, const auto& round) { RunReporting([&] { self->OnRoundStats(round); }); }));
    _subscriptions.push_back(
        _events->Subscribe<Room::GlobalRoundEndNotFoundEvent>(this, &LeaguesService::OnRoundEndNotFound));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalRoundCompletedEvent>(
        this, [](LeaguesService* self, const auto&) { self->_roundRewards->Clear(); }));
    Rebuild();
}

// Can be called again without effect. Once the subscriptions are gone, Rebuild returns early, so
// the empty snapshot set here stays until the next Activate. Pending rounds remain in the local
// state and are taken up again then.
void LeaguesService::Deactivate() {
    if (_subscriptions.empty()) {
        return;
    }
    _subscriptions.clear();
    _sourceChanged.Reset();
    _roundRewards->Clear();
    _wakeUp.Cancel();
    _snapshot = std::make_shared<const LeaguesSnapshot>();
    _changed.RaiseReporting();
}

// Gives an entry only if the configuration has an active one and the tracker lets it run; callers
// take null as inactive leagues.
Ref<const LeaguesService::Entry> LeaguesService::RunningEntry() const {
    auto entry = _configuration->GetActiveEntry();
    return entry && _tracker->CanRun() ? entry : nullptr;
}

std::string LeaguesService::DescribeInactivity() const {
    const auto entry = _configuration->GetActiveEntry();
    if (!entry) {
        return "no active configuration entry";
    }
    return _tracker->CanRun() ? "tracker allows it"
                              : "FAS has no launch for " + entry->EventId + " or the room is below its MinLevel";
}

// Asks for the configured entry even while the tracker doesn't allow the leagues to run.
void LeaguesService::RequestRefresh() {
    if (const auto entry = _configuration->GetActiveEntry()) {
        _source->RequestRefresh(entry->EventId);
    }
}

void LeaguesService::OverrideSource(Ref<ILeaguesStateSource> source) {
    _source = std::move(source);
    // Leagues whose payment was tried under the old source may be tried again. While the service
    // is inactive, no subscription is made here, and Activate subscribes to the new source.
    _attemptedLeagueIds.clear();
    if (!_subscriptions.empty()) {
        _sourceChanged = _source->Changed().Subscribe(this, &LeaguesService::Rebuild);
    }
    Rebuild();
}

// Forgets shown results, pending rounds and payments. The paid ids must go from the storage as
// well where IsPaid reads them there, or the last league would still count as paid. After that its
// result can be granted and shown once more.
void LeaguesService::ResetLocalState() {
    _localState->SetData(std::make_shared<LeaguesLocalStateDto>());
    _attemptedLeagueIds.clear();
    if (IsCountedByServer()) {
        _storage->Delete(PaidLeaguesKey);
    }
    Save();
    Log->Info("Local state reset");
    Rebuild();
}

// If the state can't be stored, it still holds as long as the app runs.
void LeaguesService::Save() const {
    RunReporting([this] { _localState->Save(); });
}

void LeaguesService::OnRoundStats(const Room::GlobalRoundStatsEvent& round) {
    // Cleared before any of the returns below, so that a round that doesn't count can't show the
    // points of the one before it.
    _roundRewards->Clear();
    const auto entry = RunningEntry();
    if (!entry) {
        Log->Info("Round " + round.RoundId + " ignored: leagues inactive (" + DescribeInactivity() + ")");
        return;
    }
    const auto& scoring = entry->Data->Scoring;
    if (!RoundScoreEligibility::IsEligible(*entry->Data, round.RoomId, round.StartRoundTimestampMs)) {
        Log->Info("Round " + round.RoundId + " does not count for leagues");
        return;
    }
    const auto multiplier = LeagueScoreCalculator::MultiplierOf(scoring, round.ModeId);
    if (!multiplier) {
        ErrorHandler::Report(
            Errors::Leagues::ScoreNotCalculatedWarning,
            Text::Format("No league score for round {0}: mode {1} has no multiplier", round.RoundId, round.ModeId));
        return;
    }
    const auto score = LeagueScoreCalculator::Calculate(scoring, round.DaubCount, round.BingoCount);
    // The score without the multiplier is kept for the round's results, while the product goes to
    // the pending rounds: a score of 120 in a mode with multiplier 3 shows 120 and 3, and 360
    // points are pending.
    const auto points = score ? LeagueScoreCalculator::Multiply(*score, *multiplier) : std::nullopt;
    if (!points) {
        ErrorHandler::Report(Errors::Leagues::ScoreNotCalculatedWarning,
                             "No league score for round " + round.RoundId + ": the score overflowed");
        return;
    }
    if (*points == 0) {
        Log->Info(Text::Format("Round {0} scores no league points ({1} bingos), nothing to wait for", round.RoundId,
                               round.BingoCount));
        return;
    }
    // Hidden leagues show nothing in the round's results, but the round is still counted below.
    if (!entry->Data->Hidden) {
        _roundRewards->SetScore(*score, *multiplier, round.ModeId);
    }
    const auto state = _source->GetState(entry->EventId);
    // Appending keeps the list oldest first, which the confirmation of rounds and the wake-up rely
    // on. The round is stored before the refresh is requested, so that the server's answer can
    // find it by its id.
    _localState->Data()->PendingRounds.push_back(
        {.RoundId = round.RoundId,
         .LeagueId = state && state->Current ? std::optional(state->Current->LeagueId) : std::nullopt,
         .Points = *points,
         .SentAtUtc = _clock->UtcNow()});
    Save();
    Log->Info(Text::Format("Round {0}: {1} daubs, {2} bingos, mode {3} -> {4} points (optimistic)", round.RoundId,
                           round.DaubCount, round.BingoCount, round.ModeId, *points));
    _source->RequestRefresh(entry->EventId);
    Rebuild();
}

void LeaguesService::OnRoundEndNotFound(const Room::GlobalRoundEndNotFoundEvent& round) {
    auto& pending = _localState->Data()->PendingRounds;
    // The round may be unknown here, for example because it scored nothing; then there is nothing
    // to save or rebuild.
    if (std::erase_if(pending, [&](const auto& each) { return each.RoundId == round.RoundId; }) > 0) {
        Save();
        Log->Info("Round " + round.RoundId + " not found by the server, optimistic league points dropped");
        Rebuild();
    }
}

// Building a snapshot may change the state, which calls this function again while it runs. Then it builds another one.
void LeaguesService::Rebuild() {
    // Set before the check, so that a call made during a build leaves its request to the loop of
    // the outer call. If the service is inactive, the check stops before it touches _isRebuilding.
    _mustRebuildAgain = true;
    if (_subscriptions.empty() || std::exchange(_isRebuilding, true)) {
        return;
    }
    // Resets the flag on leaving the function, even by an exception; otherwise no later call would
    // get past the check.
    const Subscription end([this] { _isRebuilding = false; });
    // Runs until a build passes without a new request. The steps of Build must therefore change
    // the state only when there is something to change, or this wouldn't end.
    while (std::exchange(_mustRebuildAgain, false)) {
        _snapshot = std::make_shared<const LeaguesSnapshot>(Build());
    }
    LogState();
    ScheduleWakeUp();
    // Reset before the listeners are told, because one of them may call Rebuild. With the flag
    // still set, that call would return at once, and the loop that could serve it is already over.
    _isRebuilding = false;
    _changed.RaiseReporting();
}

// The order matters: pending rounds are cleaned up first, then counted and added to the
// leaderboard, and the widget's state comes last because it depends on the pending result. Without
// a running entry the cleanup still takes place, so old rounds expire even then.
LeaguesSnapshot LeaguesService::Build() {
    const auto entry = RunningEntry();
    const auto state = entry ? _source->GetState(entry->EventId) : nullptr;
    const LeagueStateDataModel* current = nullptr;
    const LeagueConfigDataModel* league = nullptr;
    if (state && state->Current) {
        const auto& leagues = entry->Data->Leagues;
        const auto found = std::ranges::find(leagues, state->Current->LeagueId, &LeagueConfigDataModel::LeagueId);
        // Both pointers are set together or not at all, so a current league always comes with its
        // configuration below. If the configuration doesn't list the league, the snapshot is built
        // as if the player had none.
        if (found != leagues.end()) {
            current = &*state->Current;
            league = &*found;
        }
    }
    if (state) {
        RemoveRoundsOfFinishedLeagues(*state);
    }
    RemoveConfirmedAndExpiredRounds(current);
    if (league) {
        RecordHistory(*league);
    }
    if (!entry) {
        return {};
    }

    LeaguesSnapshot snapshot{.IsActive = true,
                             .LeagueLevel = state ? state->LeagueLevel : FirstLeagueLevel,
                             .LeagueCount = static_cast<int>(entry->Data->Leagues.size()),
                             .CycleEndsAtMs = entry->Data->EventEndTs,
                             .FinalizingEndsAtMs = entry->Data->EventEndTs + entry->Data->FinalizingDuration,
                             .PendingRoundCount = static_cast<int>(PendingRounds().size())};
    for (const auto& round : PendingRounds()) {
        snapshot.PendingPoints += round.Points;
    }
    if (current) {
        snapshot.Leaderboard = BuildLeaderboard(*current, *league);
        const auto mine = std::ranges::find(snapshot.Leaderboard, true, &LeagueLeaderboardRow::IsMe);
        if (mine != snapshot.Leaderboard.end()) {
            snapshot.MyRow = *mine;
        }
    }
    if (state) {
        snapshot.PendingResult = ResolvePendingResult(*entry, *state);
    }
    snapshot.WidgetState = LeaguesWidgetStateResolver::Resolve(entry->Data->EventEndTs, entry->Data->FinalizingDuration,
                                                               ServerTime::UnixMilliseconds(), current != nullptr,
                                                               snapshot.PendingResult.has_value());
    return snapshot;
}

// Gives rounds without a league to the current one, then drops those of other leagues. With
// current league B, a round without a league becomes one of B and stays, while a round of A goes.
// It runs before the confirmation, which then sees just the rounds of this league.
void LeaguesService::RemoveRoundsOfFinishedLeagues(const LeaguesStateDataModel& state) {
    const auto current = state.Current ? std::optional(state.Current->LeagueId) : std::nullopt;
    auto& pending = _localState->Data()->PendingRounds;
    bool isChanged = false;
    for (auto& round : pending) {
        // The round was scored before the server had put the player into a league.
        if (current && !round.LeagueId) {
            round.LeagueId = current;
            isChanged = true;
        }
    }
    isChanged |=
        std::erase_if(pending, [&](const PendingRoundDto& round) {
            // Without a current league both sides are empty for a round that has none, so it stays
            // and waits for a league.
            if (round.LeagueId == current) {
                return false;
            }
            Log->Info("Round " + round.RoundId + " dropped: league " + round.LeagueId.value_or("") + " is finished");
            return true;
        }) > 0;
    if (isChanged) {
        Save();
    }
}

void LeaguesService::RemoveConfirmedAndExpiredRounds(const LeagueStateDataModel* current) {
    auto& pending = _localState->Data()->PendingRounds;
    // The server confirms a round with all those before it.
    const auto last = current && current->Me && current->Me->LastRoundId
                          ? std::ranges::find(pending, *current->Me->LastRoundId, &PendingRoundDto::RoundId)
                          : pending.end();
    // With r1, r2 and r3 pending and r2 as the server's last round, this points to r3, and r1 and
    // r2 are erased. An unknown id or no id at all gives the beginning, so nothing is confirmed.
    const auto unconfirmed = last == pending.end() ? pending.begin() : std::next(last);
    std::for_each(pending.begin(), unconfirmed, [](const PendingRoundDto& round) {
        Log->Info("Round " + round.RoundId + " confirmed by the server");
    });
    // Taken before both removals, so the comparison at the end notices either of them and saves
    // once.
    const auto count = pending.size();
    pending.erase(pending.begin(), unconfirmed);
    std::erase_if(pending, [this](const PendingRoundDto& round) {
        const auto age = AgeOf(round);
        if (age <= PendingRoundTimeoutSeconds) {
            return false;
        }
        ErrorHandler::Report(Errors::Leagues::PendingRoundExpiredWarning,
                             Text::Format("Round {0} not credited by the server in {1} s, optimistic points dropped",
                                          round.RoundId, static_cast<std::int64_t>(age)));
        return true;
    });
    if (pending.size() != count) {
        Save();
    }
}

// Works on a copy of the server's entries and adds the pending points to the player's own: 100
// from the server with rounds of 30 and 50 pending make 180. Without pending rounds the entries
// stay as the server sent them, and a player who isn't among them gets no row.
std::vector<LeagueLeaderboardRow> LeaguesService::BuildLeaderboard(const LeagueStateDataModel& current,
                                                                   const LeagueConfigDataModel& league) const {
    auto entries = current.Entries;
    const auto me = _user->UserId();
    if (!PendingRounds().empty()) {
        auto mine = std::ranges::find(entries, me, &LeaguesEntryDataModel::UserId);
        if (mine == entries.end()) {
            mine = entries.insert(entries.end(), {.UserId = me});
        }
        for (const auto& round : PendingRounds()) {
            mine->Points += round.Points;
        }
        // The points are only just being added, so at a tie the player ranks behind those who have
        // an earlier time.
        mine->LastUpdateTs = ServerTime::UnixMilliseconds();
    }
    return LeagueLeaderboard::Build(std::move(entries), league, me, [this](const std::string& userId) {
        // _friends may be null; then nobody is marked as a friend.
        return _friends && _friends->GetState(userId) == Friends::FriendState::Friend;
    });
}

// Returns nothing if the last league is missing, already shown or without a known configuration.
// The remembered configuration goes before the current one, so the result follows what was
// recorded when the league was first seen. As this runs in every rebuild with a server state, the
// payment has to guard itself against repetition.
std::optional<LeagueResult> LeaguesService::ResolvePendingResult(const Entry& entry,
                                                                 const LeaguesStateDataModel& state) {
    if (!state.Previous || Contains(_localState->Data()->ShownResultLeagueIds, state.Previous->LeagueId)) {
        return std::nullopt;
    }
    const auto& leagueId = state.Previous->LeagueId;
    const auto find = [&](const std::vector<LeagueConfigDataModel>& leagues) {
        const auto found = std::ranges::find(leagues, leagueId, &LeagueConfigDataModel::LeagueId);
        return found == leagues.end() ? std::nullopt : std::optional(*found);
    };
    auto league = find(_localState->Data()->LeagueHistory);
    if (!league) {
        league = find(entry.Data->Leagues);
    }
    if (!league) {
        // Inserting succeeds once per league, which keeps repeated rebuilds from reporting the
        // same gap again.
        if (_missingLeagueIds.insert(leagueId).second) {
            ErrorHandler::Report(Errors::Leagues::LeagueConfigMissingWarning,
                                 "No local configuration for finished league " + leagueId + ", its result is skipped");
        }
        return std::nullopt;
    }
    // Matters when the configuration came from the current entry: later rebuilds find it in the
    // history even if the entry has dropped it.
    RecordHistory(*league);
    auto result = LeagueResultResolver::Resolve(*state.Previous, *league, state.LeagueLevel, _user->UserId());
    GrantRewardsOnce(result);
    return result;
}

// Either record is enough: the local one, or the list in the storage, which is consulted only
// where the server counts.
bool LeaguesService::IsPaid(const std::string& leagueId) const {
    return Contains(_localState->Data()->GrantedRewardLeagueIds, leagueId) ||
           (IsCountedByServer() && Contains(PaidLeagueIds(), leagueId));
}

std::vector<std::string> LeaguesService::PaidLeagueIds() const {
    try {
        return _storage->TryGet<std::vector<std::string>>(PaidLeaguesKey).value_or(std::vector<std::string>());
    } catch (const JsonError&) {
        Log->Warn("The paid leagues can't be read", std::current_exception());
        return {};
    }
}

// Pays at most once per league. The attempt is noted only for a league with unpaid rewards, and in
// memory rather than in the stored local state, so a failed payment can be tried again after a
// restart.
void LeaguesService::GrantRewardsOnce(const LeagueResult& result) {
    if (result.Rewards.empty() || IsPaid(result.LeagueId) ||
        // A failed payment reverts the state, which rebuilds the snapshot and would try again at once, without end.
        !_attemptedLeagueIds.insert(result.LeagueId).second) {
        return;
    }
    const auto rewardId = "leagues_placement_" + result.LeagueId;
    try {
        _rewards->SetRewardContent(rewardId, {result.Rewards, rewardId});
        StoreOrRevert(*_storage, *_localState, [&] {
            auto context = _balanceContext->CreateContext(
                BalanceSource, SkuSystem::BalanceMovementConsts::ActionClaimRewards, result.LeagueId, result.Rank);
            _rewardClaim->ClaimAsPending(rewardId);
            // The claim is requested only after the commit, so a payment that fails before it asks
            // for nothing. The id and the rank are captured by value, because the callback may
            // outlive the result.
            _storage->RunAfterCommit(this, [rewardId, rank = result.Rank](LeaguesService* self) {
                self->_claimRequests->Enqueue(
                    {rewardId, {"Leagues", "leagues.placement-reward"}, std::to_string(rank)});
            });
            _localState->Data()->GrantedRewardLeagueIds.push_back(result.LeagueId);
            // Calls the state's own Save instead of the service's, which would report a failure
            // and carry on. Here the exception has to get out, so that the whole payment is
            // reverted.
            _localState->Save();
            if (!IsCountedByServer()) {
                return;
            }
            // The server only sends the result of the last cycle, so older ids can go.
            constexpr std::size_t remembered = 30;
            auto paid = PaidLeagueIds();
            paid.push_back(result.LeagueId);
            // One id is added per payment, so removing one keeps the limit: 30 remembered and 1
            // new make 31, and the oldest at the front goes.
            if (paid.size() > remembered) {
                paid.erase(paid.begin());
            }
            _storage->Set(PaidLeaguesKey, paid);
        });
    } catch (...) {
        // The failure ends here, so the rebuild goes on and the result is still part of the
        // snapshot. It stays unpaid, and MarkResultShown won't mark it.
        ErrorHandler::Report(Errors::Leagues::RewardGrantFailedError,
                             "Placement rewards of league " + result.LeagueId + " not granted",
                             std::current_exception());
        return;
    }
    Log->Info(Text::Format("League {0}: rank {1}, {2}, {3} placement reward(s) granted", result.LeagueId, result.Rank,
                           Enums::Name(result.Outcome), result.Rewards.size()));
}

// Keeps the first configuration seen for a league: a later one with the same id neither replaces
// it nor causes a save.
void LeaguesService::RecordHistory(const LeagueConfigDataModel& league) {
    auto& history = _localState->Data()->LeagueHistory;
    if (std::ranges::find(history, league.LeagueId, &LeagueConfigDataModel::LeagueId) == history.end()) {
        history.push_back(league);
        Save();
    }
}

void LeaguesService::MarkResultShown() {
    const auto& result = _snapshot->PendingResult;
    if (!result) {
        return;
    }
    // A copy, because the result belongs to the snapshot, which a rebuild replaces.
    const auto leagueId = result->LeagueId;
    // ResolvePendingResult skips shown leagues before it comes to the payment, so marking an
    // unpaid one would lose its rewards. It stays pending instead.
    if (!result->Rewards.empty() && !IsPaid(leagueId)) {
        Log->Info("Result of league " + leagueId + " not marked as shown: placement rewards are not granted yet");
        return;
    }
    _localState->Data()->ShownResultLeagueIds.push_back(leagueId);
    Save();
    Log->Info("Result of league " + leagueId + " marked as shown");
    Rebuild();
}

// Schedules a rebuild for the next moment at which the snapshot changes by time alone.
void LeaguesService::ScheduleWakeUp() {
    // Ends the previous wait, so that one wake-up at most is planned.
    std::exchange(_wakeUp, CancellationSource()).Cancel();
    if (!_snapshot->IsActive) {
        return;
    }
    const auto now = ServerTime::UnixMilliseconds();
    // One millisecond is added because the end of finalizing itself still counts as finalizing. An
    // end 2000 ms away gives a delay of 2.001 seconds.
    std::vector<double> delays{static_cast<double>(_snapshot->CycleEndsAtMs - now + 1) / 1000,
                               static_cast<double>(_snapshot->FinalizingEndsAtMs - now + 1) / 1000};
    if (!PendingRounds().empty()) {
        // The first round is the oldest and expires first. A round as old as the timeout is still
        // kept, so the extra second makes sure that it is over the limit: at an age of 10 the
        // delay is the timeout less 9.
        delays.push_back(PendingRoundTimeoutSeconds + 1 - AgeOf(PendingRounds().front()));
    }
    // Moments that have passed are left out. Of the rest the earliest is enough, as the rebuild it
    // causes plans the next one.
    std::erase_if(delays, [](double delay) { return delay <= 0; });
    if (!delays.empty()) {
        Forget(WakeUpAsync(std::ranges::min(delays), _wakeUp.Token()), Log, _wakeUp.Token());
    }
}

Task<> LeaguesService::WakeUpAsync(double delay, CancellationToken token) {
    // Waits in slices, because the server's clock may be corrected meanwhile.
    constexpr double slice = 5 * 60;
    const auto deadline = ServerTime::UtcNow() + Seconds(delay);
    // The rest is measured anew after each slice: 700 seconds are waited as 300, 300 and 100, and
    // a server clock set forward meanwhile shortens the wait.
    for (auto left = delay; left > 0; left = ToSeconds(deadline - ServerTime::UtcNow())) {
        co_await Delay(std::min(left, slice), token, Time::Real);
    }
    // Once finalizing is over, the stored state belongs to an ended cycle, so a new one is
    // requested.
    if (_snapshot->IsActive && _snapshot->FinalizingEndsAtMs < ServerTime::UnixMilliseconds()) {
        RequestRefresh();
    }
    // This cancels the token of the running task too, which does no harm as there is nothing left
    // to wait for.
    Rebuild();
}

void LeaguesService::LogState() {
    std::string state = "Leagues: inactive, " + DescribeInactivity();
    if (_snapshot->IsActive) {
        const auto& me = _snapshot->MyRow;
        const auto& result = _snapshot->PendingResult;
        state = Text::Format("Leagues: {0}, level {1}, rank {2}, points {3}, result {4}",
                             Enums::Name(_snapshot->WidgetState), _snapshot->LeagueLevel,
                             me ? std::to_string(me->Rank) : "", me ? std::to_string(me->Points) : "",
                             result ? Enums::Name(result->Outcome) : "none");
    }
    // Rebuilds are frequent, so a line is written only if the text differs from the last one
    // logged.
    if (std::exchange(_loggedState, state) != state) {
        Log->Info(state);
    }
}

}  // namespace Kavo::Features::Leagues
