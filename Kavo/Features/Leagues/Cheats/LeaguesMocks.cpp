/*
 * Runs the leagues without a server, on generated configurations and a bucket of bots. Applying a
 * scenario leads to OnOverlayChanged(), which builds a mock source, puts it into the holder that
 * the cheats tab reads, and makes the service use it; StopMock() takes these steps back. The mock
 * source never edits a published state: its methods prepare a new one and hand it to SetState(),
 * which stores it and then raises the event. Simulated rounds take another way, through the event
 * bus.
 */
#include "Kavo/Features/Leagues/Cheats/LeaguesMocks.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Features::Leagues {

static constexpr int WinnerPlaces = 3;
static constexpr int ZonePercent = 20;
static constexpr int BaseRewardAmount = 25;
static constexpr std::int64_t BotPointsStep = 50;
static constexpr std::int64_t BotGainStep = 10;
static constexpr std::int64_t DayMs = 86'400'000;
static constexpr std::int64_t FinalizingDurationMs = 120'000;

// The top league has no promotion share and the lowest no demotion share, as there is no league
// beyond them.
static LeagueConfigDataModel MakeLeague(int level) {
    LeagueConfigDataModel league{.LeagueId = Text::Format("mock_l{0}", level),
                                 .LeagueLevel = level,
                                 .PromotionPct = level == LeaguesMockStates::LeagueCount ? 0 : ZonePercent,
                                 .DemotionPct = level == 1 ? 0 : ZonePercent,
                                 .WinnerPlaces = WinnerPlaces};
    for (int place = 1; place <= WinnerPlaces; place++) {
        // Rewards grow with the level and shrink with the place: in league 2 the first place gets
        // 3 * 2 * 25 = 150 coins and the third 1 * 2 * 25 = 50.
        const int amount = (WinnerPlaces + 1 - place) * level * BaseRewardAmount;
        league.PlacementRewards.push_back({place, {SkuExtensions::Create(SkuId::Coins, amount)}});
    }
    return league;
}

LeaguesClientConfigurationDataModel LeaguesMockStates::Configuration(std::int64_t nowMs, std::int64_t eventEndTs,
                                                                     std::int64_t finalizingDurationMs, bool isHidden) {
    LeaguesClientConfigurationDataModel configuration{
        .EventStartTs = nowMs - DayMs,
        .EventEndTs = eventEndTs,
        .FinalizingDuration = finalizingDurationMs,
        .BucketCapacity = LastRank,
        .Hidden = isHidden,
        .Scoring = {.PointsPerDaub = 1, .PointsPerBingo = 1, .ModeMultipliers = {{"1", 1}, {"2", 2}, {"3", 3}}}};
    for (int level = 1; level <= LeagueCount; level++) {
        configuration.Leagues.push_back(MakeLeague(level));
    }
    return configuration;
}

// The result points into the given configuration and is valid only as long as that lives. An
// unknown level throws.
static const LeagueConfigDataModel& FindLeague(const LeaguesClientConfigurationDataModel& configuration, int level) {
    const auto league = std::ranges::find(configuration.Leagues, level, &LeagueConfigDataModel::LeagueLevel);
    if (league == configuration.Leagues.end()) {
        throw ArgumentError("level", Text::Format("There is no league {0}", level));
    }
    return *league;
}

// Entries are created in rank order, from 1450 points at rank 1 down to 0 at rank 30. If `myRank`
// lies outside 1 to 30, no entry belongs to the player and `Me` stays unset.
LeaguesStateDataModel LeaguesMockStates::Bucket(const LeaguesClientConfigurationDataModel& configuration,
                                                const std::string& myUserId, int myRank, std::int64_t nowMs,
                                                int leagueLevel) {
    const auto& league = FindLeague(configuration, leagueLevel);
    LeagueStateDataModel current{
        .LeagueId = league.LeagueId, .BucketId = "mock_bucket_" + league.LeagueId, .LeagueLevel = league.LeagueLevel};
    int bot = 0;
    for (int rank = 1; rank <= LastRank; rank++) {
        LeaguesEntryDataModel entry{.Points = (LastRank - rank) * BotPointsStep,
                                    .LastUpdateTs = nowMs - rank,
                                    .AvatarId = "1",
                                    .AvatarType = "embedded"};
        if (rank == myRank) {
            entry.UserId = myUserId;
            entry.Name = "Me";
            current.Me = LeaguesMeDataModel{.Points = entry.Points};
        } else {
            // Bots have a count of their own, so their numbers have no gap at the player's rank:
            // with the player first, rank 2 is "bot_01".
            bot++;
            entry.UserId = (bot < 10 ? "bot_0" : "bot_") + Text::From(bot);
            entry.Name = Text::Format("Bot {0}", bot);
        }
        current.Entries.push_back(std::move(entry));
    }
    return {.LeagueLevel = league.LeagueLevel, .Current = std::move(current)};
}

const LeagueConfigDataModel& MockLeaguesStateSource::LeagueOf(int level) const {
    return FindLeague(_configuration, level);
}

void MockLeaguesStateSource::SetState(LeaguesStateDataModel state) {
    // A new object replaces the old one, so whoever still holds the previous state sees no change
    // in it. It is stored before the event is raised, so that listeners who ask for the state get
    // the new one.
    _state = std::make_shared<const LeaguesStateDataModel>(std::move(state));
    _changed.Raise();
}

// Replaces the whole state, so the previous cycle's result is dropped as well.
void MockLeaguesStateSource::StartCycle(int leagueLevel, int myRank) {
    SetState(LeaguesMockStates::Bucket(_configuration, _myUserId, myRank, ServerTime::UnixMilliseconds(), leagueLevel));
}

void MockLeaguesStateSource::CreditRound(const std::string& roundId, std::int64_t points) {
    auto state = *_state;
    if (!state.Current) {
        return;
    }
    for (auto& entry : state.Current->Entries) {
        if (entry.UserId == _myUserId) {
            entry.Points += points;
            entry.LastUpdateTs = ServerTime::UnixMilliseconds();
        }
    }
    // The player's points are kept twice, in his entry and in `Me`, and both must grow by the same
    // amount. A missing `Me` counts from zero.
    auto me = state.Current->Me.value_or(LeaguesMeDataModel());
    state.Current->Me = LeaguesMeDataModel{.Points = me.Points + points, .LastRoundId = roundId};
    SetState(std::move(state));
}

void MockLeaguesStateSource::AddBotPoints() {
    auto state = *_state;
    if (!state.Current) {
        return;
    }
    // Pointers into the copied state let the sort below rank the bots without moving the entries
    // themselves. They stay valid because the list does not change its size before the copy is
    // handed on.
    std::vector<LeaguesEntryDataModel*> bots;
    for (auto& entry : state.Current->Entries) {
        if (entry.UserId != _myUserId) {
            bots.push_back(&entry);
        }
    }
    std::ranges::stable_sort(bots, std::greater(), &LeaguesEntryDataModel::Points);
    // The leading bot gains the most.
    auto gain = static_cast<std::int64_t>(bots.size()) * BotGainStep;
    for (auto* bot : bots) {
        bot->Points += gain;
        bot->LastUpdateTs = ServerTime::UnixMilliseconds();
        gain -= BotGainStep;
    }
    SetState(std::move(state));
}

void MockLeaguesStateSource::EndCycle() {
    auto state = *_state;
    if (!state.Current) {
        return;
    }
    // Read before the cycle is moved into `Previous` below.
    const auto level = state.Current->LeagueLevel;
    const auto rows = LeagueLeaderboard::Build(state.Current->Entries, LeagueOf(level), _myUserId,
                                               [](const std::string&) { return false; });
    const auto mine = std::ranges::find(rows, true, &LeagueLeaderboardRow::IsMe);
    // A player who is missing from the rows keeps his level.
    const auto zone = mine == rows.end() ? LeagueZone::Safe : mine->Zone;
    // The new state has a `Previous` but no `Current`, so no cycle runs until StartCycle() is
    // called.
    SetState({.LeagueLevel = zone == LeagueZone::Promotion  ? level + 1
                             : zone == LeagueZone::Demotion ? level - 1
                                                            : level,
              .Previous = std::move(state.Current)});
}

std::string LeaguesRoundSimulator::SimulateRound(int daubCount, int bingoCount, int modeId) {
    const auto now = ServerTime::UnixMilliseconds();
    auto roundId = Text::Format("cheat-round-{0}", now);
    // Published on the bus instead of being passed to the service, so the round reaches the
    // leagues only through their subscription to such events.
    _events->Publish(Room::GlobalRoundStatsEvent{.RoundId = roundId,
                                                 .RoomId = "cheat-room",
                                                 .StartRoundTimestampMs = now,
                                                 .ModeId = modeId,
                                                 .DaubCount = daubCount,
                                                 .BingoCount = bingoCount});
    return roundId;
}

std::vector<LeaguesOverlayCheat::Builder> LeaguesOverlayCheat::CreateScenarios() {
    // In seconds, while the times in the configuration are in milliseconds.
    constexpr std::int64_t Week = 7 * 86'400;
    const auto now = ServerTime::UnixMilliseconds();
    const auto scenario = [&](const char* name, LeaguesClientConfigurationDataModel data) {
        return Launch(name).WithData(std::move(data)).WithMinLevel(1).WithDuration(Week).WithState(_localState);
    };
    using LeaguesMockStates::Configuration;
    return {scenario("Active: mock bucket", Configuration(now, now + 6 * DayMs, FinalizingDurationMs, false)),
            scenario("Finalizing", Configuration(now, now - 60'000, DayMs, false)),
            scenario("Hidden", Configuration(now, now + 6 * DayMs, FinalizingDurationMs, true))};
}

void LeaguesOverlayCheat::OnOverlayChanged(const Scenario& applied) {
    const auto entry = applied ? _configuration->GetEntry(applied->EventId()) : nullptr;
    if (!entry || !entry->Data) {
        StopMock();
    } else if (_appliedEventId != entry->EventId || _localState->Data() != _mockLocalData) {
        StartMock(entry->EventId, *entry->Data);
    }
}

bool LeaguesOverlayCheat::AreServerEntriesHidden() const {
    const auto entries = GetServerEntries();
    // none_of() is true for an empty list, so without the first test having no entries would count
    // as having hidden them.
    return !entries.empty() &&
           std::ranges::none_of(entries, [this](const auto& entry) { return IsServerEntryEnabled(entry->EventId); });
}

void LeaguesOverlayCheat::StartMock(const std::string& eventId, const LeaguesClientConfigurationDataModel& data) {
    // The old id is empty only when no mock was running. On a switch from one scenario to another
    // the block is skipped; otherwise the entries hidden by the first start would be taken for the
    // developer's own choice, and StopMock() would not show them again.
    if (!std::exchange(_appliedEventId, eventId)) {
        _hidesServerEntries = !AreServerEntriesHidden();
        if (_hidesServerEntries) {
            _overlay->SetServerEntriesEnabled(*_configuration, false);
        }
    }
    const auto userId = _user->UserId();
    // Remembered so that OnOverlayChanged() can tell when the local data has been replaced.
    _mockLocalData = _localState->Data();
    // Each start begins with a fresh bucket in league 1 and the player at rank 1.
    _holder->Source = Make<MockLeaguesStateSource>(
        LeaguesMockStates::Bucket(data, userId, 1, ServerTime::UnixMilliseconds(), 1), data, userId);
    _service->OverrideSource(_holder->Source);
}

void LeaguesOverlayCheat::StopMock() {
    // Clearing the id first makes a repeated stop return here, so the server's entries are not
    // switched on again without a mock to end.
    if (!std::exchange(_appliedEventId, std::nullopt)) {
        return;
    }
    _mockLocalData = nullptr;
    _holder->Source = nullptr;
    _service->ClearSourceOverride();
    // Entries that the developer had hidden before the mock started stay hidden.
    if (_hidesServerEntries) {
        _overlay->SetServerEntriesEnabled(*_configuration, true);
    }
}

}  // namespace Kavo::Features::Leagues
