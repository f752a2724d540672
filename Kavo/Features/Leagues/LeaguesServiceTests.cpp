/*
 * Runs the leagues service inside a test economy, with a source whose state the tests edit by
 * hand. Play() publishes a round on the event bus, Tell() makes the service read the edited state,
 * and Points() and Snapshot() show what came of it. Game.Step() moves the clock. Start() begins
 * the game anew with a fresh server state, while the storage lives on, so a payment can be
 * followed over several starts.
 */
#include "Kavo/Features/Leagues/LeaguesService.h"

#include <gmock/gmock.h>

#include "Kavo/Features/Leagues/LeaguesInstaller.h"
#include "Kavo/Features/SkuSystem/Testing/TestEconomy.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Leagues {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Stands in for the server's count: the test sets the state, and raises Changed() when it wants to.
class Source final : public Object, public ILeaguesStateSource {
public:
    Event<>& Changed() override { return _changed; }
    Ref<const LeaguesStateDataModel> GetState(const std::string&) const override { return State; }
    void RequestRefresh(const std::string&) override { Requests++; }

    Ref<LeaguesStateDataModel> State;
    int Requests = 0;

private:
    Event<> _changed;
};

}  // namespace

// Plays in a cycle that ends after ten minutes. The server takes one more minute to finalize it.
class LeaguesServiceTests : public testing::Test {
protected:
    static constexpr std::int64_t Now = 1'767'600'000'000;

    LeaguesServiceTests() {
        // Times are in milliseconds: finalizing ends at Now + 660'000. The key "x" is no mode
        // number, and its value 5 must not make mode 5 known.
        const LeaguesClientConfigurationDataModel cycle{
            .EventStartTs = Now,
            .EventEndTs = Now + 600'000,
            .FinalizingDuration = 60'000,
            .Scoring = {.PointsPerDaub = 10,
                        .PointsPerBingo = 50,
                        .ModeMultipliers = {{"1", 1}, {"3", 3}, {"x", 5}},
                        .ExcludedRoomIds = {"room_1"}},
            .Leagues = {{.LeagueId = "now", .LeagueLevel = 2},
                        {.LeagueId = "before",
                         .LeagueLevel = 1,
                         .WinnerPlaces = 3,
                         .PlacementRewards = {{1, {SkuExtensions::Create(SkuId::Coins, 70)}}}}}};
        // The event itself starts 1000 seconds before Now, so it already runs when Start() is
        // called. The server needs this reply before that.
        _economy.Server->Say(
            "leagues", R"({"eventId":"cycle","startTimeSec":1767599000,"configuration":)" + Json::Write(cycle) + "}");
        Start();
    }
    // Also serves as a restart: the service is resolved anew, and the new state has no Previous
    // until FinishLast() is called again. The state is set before Activate(), so the first
    // snapshot already has a league.
    void Start() {
        _economy.Start();
        _service = _economy.Resolve<LeaguesService>();
        _source->State = std::make_shared<LeaguesStateDataModel>(LeaguesStateDataModel{
            .LeagueLevel = 2,
            .Current = LeagueStateDataModel{
                .LeagueId = "now", .LeagueLevel = 2, .Entries = {{.UserId = "leo", .Points = 500}}}});
        _service->Activate();
    }
    // Tells the service that the server's state has changed.
    void Tell() { _source->Changed().Raise(); }
    // By default the round is worth 900 points: 300, times the multiplier 3 of mode 3. In mode 1
    // it is worth 300.
    void Play(const std::string& id, int bingos = 2, int mode = 3, std::int64_t start = Now,
              const char* room = "room_8") {
        _economy.Resolve<IEventBus>()->Publish(Room::GlobalRoundStatsEvent{id, room, start, mode, 30, bingos});
    }
    // The player's points, and in brackets those that the server hasn't confirmed.
    std::string Points() const {
        const auto snapshot = _service->Snapshot();
        return Text::Format("{0} ({1})", snapshot->MyRow ? snapshot->MyRow->Points : 0, snapshot->PendingPoints);
    }
    // Puts the player, anna, first in a finished league of level 1, which means promotion and the
    // 70 coins of place 1.
    void FinishLast() {
        _source->State->Previous = LeagueStateDataModel{
            .LeagueId = "before", .LeagueLevel = 1, .Entries = {{.UserId = "anna", .Points = 9}, {.UserId = "leo"}}};
        Tell();
    }

    const Ref<Source> _source = Make<Source>();
    SkuSystem::TestEconomy _economy{[this](ContainerBuilder& builder) {
                                        builder.Install<LeaguesInstaller>();
                                        builder.RegisterInstance(_source).As<ILeaguesStateSource>();
                                    },
                                    SkuId::LeaguesToken, "leagues"};
    Ref<LeaguesService> _service;
};

TEST_F(LeaguesServiceTests, ARoundCountsAtOnceAndStaysTheSameWhenTheServerHasIt) {
    const auto rewards = _economy.Resolve<LeaguesRoundRewardsProvider>();
    Play("a");
    EXPECT_EQ(Points(), "900 (900)");
    // The server has no entry for anna yet, so the service adds her row itself, and 900 points put
    // it above leo's 500.
    EXPECT_EQ(_service->Snapshot()->Leaderboard[0].UserId, "anna");
    EXPECT_EQ(SkuExtensions::GetAmount(rewards->GetRewards().at(0)), 300);
    EXPECT_EQ(rewards->GetMultipliers(3).at(SkuId::LeaguesToken), 3);
    EXPECT_THAT(rewards->GetMultipliers(1), IsEmpty());
    _economy.Resolve<IEventBus>()->Publish(Room::GlobalRoundCompletedEvent{});
    EXPECT_THAT(rewards->GetRewards(), IsEmpty());

    Play("b", 1, 1);
    Play("c", 1, 1);
    EXPECT_EQ(Points(), "1500 (1500)");
    // The server's 1200 points are 900 for a and 300 for b. Naming b as the last round settles a
    // as well, so only the 300 of c stay pending and the total doesn't move.
    auto& current = *_source->State->Current;
    current.Entries.push_back({.UserId = "anna", .Points = 1200});
    current.Me = {.Points = 1200, .LastRoundId = "b"};
    Tell();
    EXPECT_EQ(Points(), "1500 (300)");
    // A round whose end isn't found loses its points at once, without waiting for the timeout.
    _economy.Resolve<IEventBus>()->Publish(Room::GlobalRoundEndNotFoundEvent{"c"});
    EXPECT_EQ(Points(), "1200 (0)");
}

TEST_F(LeaguesServiceTests, OnlyRoundsOfTheCycleCount) {
    const Annalo::CapturedLog log;
    Play("without a bingo", 0);
    Play("too early", 2, 3, Now - 1);
    Play("too late", 2, 3, Now + 600'000);
    Play("in the first room", 2, 3, Now, "room_1");
    // Rounds outside the cycle, without a bingo or in an excluded room are dropped silently. Only
    // the unknown mode is logged.
    EXPECT_THAT(log.Lines(), Not(Contains(HasSubstr("No league score"))));
    Play("unknown mode", 2, 5);
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("No league score for round unknown mode: mode 5 has no multiplier")));
    EXPECT_EQ(Points(), "0 (0)");
    // The last millisecond of the cycle still counts, while a start exactly at its end, as above,
    // doesn't.
    Play("last", 2, 3, Now + 599'999);
    EXPECT_EQ(Points(), "900 (900)");
}

TEST_F(LeaguesServiceTests, PointsThatTheServerNeverConfirmsGo) {
    Play("a");
    _economy.Game.Step(300);
    Play("b", 1, 1);
    // After 329 seconds a is still within the limit of 330, so both rounds count: 900 + 300. At
    // 332 seconds a is dropped, while b is only 32 seconds old.
    _economy.Game.Step(29);
    EXPECT_EQ(Points(), "1200 (1200)");
    const Annalo::CapturedLog log;
    _economy.Game.Step(3);
    EXPECT_EQ(Points(), "300 (300)");
    // The server moves the player to another league.
    _source->State->Current->LeagueId = "before";
    Tell();
    EXPECT_EQ(Points(), "0 (0)");
}

TEST_F(LeaguesServiceTests, TheEndOfACyclePaysOnce) {
    {
        const Annalo::CapturedLog log;
        // The disk is full until this block ends, so the payment can't be stored and no coins may
        // appear.
        const auto full = _economy.FillDisk();
        FinishLast();
        EXPECT_THAT(log.Lines(), Contains(HasSubstr("Placement rewards of league before not granted")));
        EXPECT_EQ(_economy.Balance(SkuId::Coins), 0);
        EXPECT_EQ(_economy.Pending(SkuId::Coins), 0);
        // The leagues' local state couldn't be stored either.
        EXPECT_FALSE(TestGame::TakeErrors().empty());
    }
    // There is room again, but the service tries to pay a league just once per start, so this
    // doesn't pay either.
    Tell();
    _service->MarkResultShown();
    EXPECT_EQ(_service->Snapshot()->WidgetState, LeaguesWidgetState::ResultPending) << "It isn't paid yet.";

    // The next start of the game tries again, and the one after it doesn't pay twice.
    for (int i = 0; i < 2; i++) {
        Start();
        FinishLast();
        Tell();
        EXPECT_EQ(_economy.Balance(SkuId::Coins), 70);
        // Only the pass that paid leaves 70 pending. The second one finds the league already paid.
        EXPECT_EQ(_economy.Pending(SkuId::Coins), i == 0 ? 70 : 0);
        EXPECT_EQ(_service->Snapshot()->PendingResult->Outcome, LeagueResultOutcome::Promoted);
    }
    _service->MarkResultShown();
    EXPECT_FALSE(_service->Snapshot()->PendingResult);
    EXPECT_EQ(_service->Snapshot()->WidgetState, LeaguesWidgetState::Active);
}

TEST_F(LeaguesServiceTests, AnotherDeviceOfThePlayerPaysNothingMore) {
    FinishLast();
    const auto storage = _economy.Resolve<IKeyValueStorage>();
    // Drops what this device alone remembers. The record of the payment lies elsewhere, so the
    // balance stays at 70 and the result can still be marked as shown.
    storage->DeleteByPrefix("local/leagues_local");
    Start();
    FinishLast();
    EXPECT_EQ(_economy.Balance(SkuId::Coins), 70);
    ASSERT_TRUE(_service->Snapshot()->PendingResult);
    _service->MarkResultShown();
    EXPECT_FALSE(_service->Snapshot()->PendingResult);
}

TEST_F(LeaguesServiceTests, TheSnapshotFollowsTheClock) {
    const auto state = [&] { return _service->Snapshot()->WidgetState; };
    EXPECT_EQ(state(), LeaguesWidgetState::Active);
    // 601 seconds is past the cycle's end at 600, and 661 past the end of finalizing at 660.
    // Tell() isn't called, so the service has to wake up by itself.
    _economy.Game.Step(601);
    EXPECT_EQ(state(), LeaguesWidgetState::Finalizing);
    const int requests = _source->Requests;
    _economy.Game.Step(60);
    EXPECT_EQ(state(), LeaguesWidgetState::New);
    EXPECT_GT(_source->Requests, requests);
    _service->Deactivate();
    EXPECT_FALSE(_service->Snapshot()->IsActive);
}

}  // namespace Kavo::Features::Leagues
