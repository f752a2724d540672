/*
 * Follows a round from its points to its ending: rooms are completed, rewards multiplied and
 * claimed, the summary shown and the round's end announced. The fixture builds a container in
 * which the services under test run on fakes for the progress, the room configurations, the league
 * and the popup, and the tests steer these through public fields. Targets has to be filled before
 * a target is asked for. CollectResults comes before ShowSummaryAsync, and _endings gathers the
 * exit reasons.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Features/Quest/QuestInstaller.h"
#include "Kavo/Features/Room/RoomCostService.h"
#include "Kavo/Features/Room/RoomTargetCarryOverService.h"
#include "Kavo/Features/Room/RoundResultsService.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/RoundSummary/SummaryPopupController.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Room {

using SkuSystem::RewardIds::RoomCompletionReward;
using SkuSystem::RewardIds::RoomTargetCarryOverAnimation;
using SkuSystem::RewardIds::RoundCompletionReward;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Knows the rooms in Targets. Any other room has the target of the nearest one below.
class Rooms final : public Object, public IRoomConfigsService {
public:
    explicit Rooms(Ref<IRoomTargetCarryOverService> carryOver) : _carryOver(std::move(carryOver)) {}

    Task<> InitAsync(CancellationToken) override { return ReadyTask(); }
    Task<RoomConfigEnsureResult> EnsureConfigLoadedAsync(int roomNumber, CancellationToken) override {
        return ReadyTask(HasConfig(roomNumber) ? RoomConfigEnsureResult::Loaded : RoomConfigEnsureResult::Missing);
    }
    bool HasConfig(int roomNumber) const override { return Targets.contains(roomNumber); }
    Ref<const RoomDataModel> GetConfig(int roomNumber) const override {
        auto room = std::make_shared<RoomDataModel>();
        room->RoomNumber = roomNumber;
        room->Name = std::to_string(roomNumber);
        return room;
    }
    // A room without a navigable successor is its own next one. That is what keeps room 1'000'000
    // in place after it is completed.
    int GetNextRoomNumber(int currentRoomNumber) const override {
        return IsRoomNumberNavigable(currentRoomNumber + 1) ? currentRoomNumber + 1 : currentRoomNumber;
    }
    RoomTargetConfig GetConfiguredRoomTargetConfig(int roomNumber) const override {
        // upper_bound finds the first room above, and the one before it is the room itself or the
        // nearest below: with targets for 12 and 14, room 13 gets that of 12. Targets must hold a
        // room that isn't above roomNumber, or std::prev would step before the beginning.
        return {.TargetValue = std::prev(Targets.upper_bound(roomNumber))->second,
                .RoundModes = {{.Id = 1, .RoundCost = roomNumber * 100, .RewardsMultipliers = {}}}};
    }
    RoomTargetConfig GetRoomTargetConfig(int roomNumber) override {
        auto config = GetConfiguredRoomTargetConfig(roomNumber);
        // Leftover points are settled against a target that is really known. For a room that
        // borrows its target from one below they stay open, yet GetCarryOverAmount already counts
        // them in.
        if (HasConfig(roomNumber)) {
            _carryOver->ResolvePendingCarryOver(roomNumber, config.TargetValue);
        }
        // Both calls get the configured target, as it is raised last: 140 with 150 points left
        // over becomes 140 + 11 = 151.
        config.TargetValue += _carryOver->GetCarryOverAmount(roomNumber, config.TargetValue);
        return config;
    }

    std::map<int, int> Targets;

private:
    Ref<IRoomTargetCarryOverService> _carryOver;
};

// Records the summaries that are shown, and fails if IsBroken.
class Popups final : public Object, public IShowPopupControllerCommand {
public:
    bool HasActivePopup() const override { return false; }
    Task<AnyResult> ShowRequestAsync(PopupRequest request, CancellationToken) override {
        // Noted during the call, as the gate is free again by the time a test can look.
        IsGateLocked = Gate->IsLocked();
        // The cast isn't checked, so a request must carry SummaryPopupArguments. They are recorded
        // before the failure, so a broken popup counts as shown here.
        Shown.push_back(*std::static_pointer_cast<RoundSummary::SummaryPopupArguments>(request.Argument));
        return IsBroken ? FailedTask<AnyResult>(std::make_exception_ptr(InvalidOperationError("No summary.")))
                        : ReadyTask(AnyResult());
    }

    Ref<Lobby::ILobbyGate> Gate;
    std::vector<RoundSummary::SummaryPopupArguments> Shown;
    bool IsGateLocked = false;
    bool IsBroken = false;
};

class Leagues final : public Object, public IRoundRewardsProvider {
public:
    std::vector<SkuItemDataModel> GetRewards() override { return Rewards; }
    OrderedMap<SkuId, int> GetMultipliers(int) override { return Multipliers; }
    std::vector<SkuItemDataModel> Rewards;
    OrderedMap<SkuId, int> Multipliers;
};

// Throws on both calls, to show that the other providers still get their say.
class BrokenQuests final : public Object, public IRoundRewardsProvider {
public:
    std::vector<SkuItemDataModel> GetRewards() override { throw InvalidOperationError("no quests"); }
    OrderedMap<SkuId, int> GetMultipliers(int) override { throw InvalidOperationError("no multipliers"); }
};

}  // namespace

// Uses the real store and balances.
class RoundResultsTests : public testing::Test {
protected:
    RoundResultsTests() {
        ContainerBuilder builder;
        builder.Install<CoreInstaller>();
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
        builder.Install<SkuSystem::SkuSystemInstaller>();
        SkuSystem::SkuRegistry::RegisterIn(builder, SkuId::RoomTarget, "room");
        SkuSystem::SkuRegistry::RegisterIn(builder, SkuId::FreeRound, "room");
        builder.Register<TestRoomProgress>(Lifetime::Singleton).As<IRoomProgressService>();
        builder.Register<TestRoundModes>(Lifetime::Singleton).As<RoundModes::IRoundModesService>();
        builder.Register<Rooms>(Lifetime::Singleton).As<IRoomConfigsService>();
        builder.Register<RoomTargetCarryOverFeatureState>(Lifetime::Singleton);
        builder.Register<RoomTargetCarryOverService>(Lifetime::Singleton).As<IRoomTargetCarryOverService>();
        builder.Register<RoomTargetService>(Lifetime::Singleton);
        builder.Register<Leagues>(Lifetime::Singleton).As<IRoundRewardsProvider>();
        builder.Register<Lobby::LobbyGate>(Lifetime::Singleton).As<Lobby::ILobbyGate>();
        builder.Register<Popups>(Lifetime::Singleton).As<IShowPopupControllerCommand>();
        builder.Install<Quest::QuestInstaller>();
        builder.Register<RoundResultsService>(Lifetime::Singleton);
        _scope = builder.Build();
        // Popups is built without arguments, so it gets its gate here. ShowRequestAsync would
        // otherwise call through an empty Ref.
        _scope->Resolve<Popups>()->Gate = _scope->Resolve<Lobby::ILobbyGate>();
        _progress = _scope->Resolve<TestRoomProgress>();
        _rooms = _scope->Resolve<Rooms>();
        _balances = _scope->Resolve<SkuSystem::IBalanceService>();
        _pending = _scope->Resolve<SkuSystem::IPendingBalanceService>();
        _results = _scope->Resolve<RoundResultsService>();
        _completed = _scope->Resolve<IEventBus>()->Subscribe<GlobalRoundCompletedEvent>(
            [this](const GlobalRoundCompletedEvent& event) { _endings.push_back(event.ExitReason); });
    }
    // Runs before the members are destroyed, so the log and the game are still there while the
    // container is disposed.
    ~RoundResultsTests() override { _scope->Dispose(); }

    SkuCollectionDto Coins(int amount) {
        return {{SkuExtensions::Create(SkuId::Coins, amount)}, RoundCompletionReward};
    }

    TestGame _game;
    const Annalo::CapturedLog _log;
    Ref<Resolver> _scope;
    Ref<TestRoomProgress> _progress;
    Ref<Rooms> _rooms;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<RoundResultsService> _results;
    std::vector<RoundExitReason> _endings;

private:
    Subscription _completed;
};

// Each case collects once. With a target of 100, 130 points complete room 12 and leave 30, below
// the next target, which stays 100. 250 points leave 150, enough for another room, but a single
// room is completed and the next target becomes 151, one more than the player has. In room 5 the
// rest is added whole: 100 + 40 = 140.
TEST_F(RoundResultsTests, PointsCompleteOneRoomAndRaiseTheNextTarget) {
    struct {
        const char* Case;
        int Room, Points;
        RoomsCompletionResult Result;
        int RoomAfterwards;
    } cases[]{
        {"too few", 12, 80, {80, 100, {}}, 12},
        {"a few are left", 12, 130, {30, 100, {100}}, 13},
        {"another target is left", 12, 250, {150, 151, {100}}, 13},
        {"a first room asks for all of it again", 5, 140, {40, 140, {100}}, 6},
        {"the next one isn't there yet", 20, 250, {150, 151, {100}}, 21},
        {"a test room stays", 1'000'000, 110, {10, 100, {100}}, 1'000'000},
    };
    // Rooms 21 and 1'000'000 are missing here, so both take the 100 of room 20.
    for (int room : {5, 6, 12, 13, 20}) {
        _rooms->Targets[room] = 100;
    }
    for (const auto& [name, room, points, result, roomAfterwards] : cases) {
        SCOPED_TRACE(name);
        _progress->RoomNumber = room;
        _balances->Set(SkuId::RoomTarget, points);
        const int stars = _balances->GetBalance(SkuId::Stars);
        const int completed = static_cast<int>(result.CompletedRoomsTargets.size());
        EXPECT_EQ(_scope->Resolve<RoomTargetService>()->CollectRoomTargets(), result);
        EXPECT_EQ(_progress->RoomNumber, roomAfterwards);
        EXPECT_EQ(_balances->GetBalance(SkuId::RoomTarget), result.RoomTargetProgress);
        EXPECT_EQ(_balances->GetBalance(SkuId::Stars), stars + completed);
        EXPECT_EQ(_pending->GetPendingAmount(RoomCompletionReward, SkuId::Stars), completed);
        // Clears the pending stars, or the next case would find them added to its own.
        _pending->ConfirmAll(RoomCompletionReward);
    }
}

// Points that are left over before the next room is known raise its target once it is.
TEST_F(RoundResultsTests, ARoomThatArrivesLaterTakesOverWhatWasLeft) {
    _rooms->Targets = {{12, 100}};
    _progress->RoomNumber = 12;
    _balances->Set(SkuId::RoomTarget, 250);
    // Room 13 isn't known yet, so the 150 points that are left stay unsettled.
    _scope->Resolve<RoomTargetService>()->CollectRoomTargets();
    _rooms->Targets[13] = 140;
    // This call settles them: the target has to be 151 to be above 150 points, so 11 are added to
    // 140.
    EXPECT_EQ(_rooms->GetRoomTargetConfig(13).TargetValue, 151);
    // The 11 stay when the target changes: 500 + 11 = 511. Nothing was carried into room 12, which
    // keeps its 100.
    _rooms->Targets[13] = 500;
    EXPECT_EQ(_rooms->GetRoomTargetConfig(13).TargetValue, 511) << "It is settled with the first target that is known.";
    EXPECT_EQ(_rooms->GetRoomTargetConfig(12).TargetValue, 100);
}

TEST_F(RoundResultsTests, ARoundIsPaidWithItsMultipliersAndSources) {
    _rooms->Targets = {{1, 20}};
    _scope->Resolve<TestRoundModes>()->Mode = {.Id = 2, .RewardsMultipliers = {{SkuId::Coins, 5}}};
    // The league's 2 wins over the mode's 5. A multiplier of 0 doesn't wipe out a reward: the star
    // is still paid as 1.
    _scope->Resolve<Leagues>()->Multipliers = {{SkuId::Coins, 2}, {SkuId::Stars, 0}};
    // Three points from before the round. Whatever analytics has recorded up to here is then
    // dropped, so that the later Take returns the payment's movements alone.
    _balances->Set(SkuId::RoomTarget, 3);
    (void)_scope->Resolve<TestAnalytics>()->Take();
    // The 20 coins from bingos and the 10 from the gacha are part of the 35, which leaves 5 for
    // the round itself.
    _results->CollectResults({{SkuExtensions::Create(SkuId::Coins, 35), SkuExtensions::Create(SkuId::RoomTarget, 4),
                               SkuExtensions::Create(SkuId::Stars, 1)},
                              RoundCompletionReward},
                             Coins(20), {{InRoundRewardSource::Gacha, 1, {{SkuId::Coins, 10}}}}, "r7", 2);
    EXPECT_EQ(_balances->GetBalance(SkuId::Coins), 70);
    EXPECT_EQ(_balances->GetBalance(SkuId::RoomTarget), 7);
    EXPECT_EQ(_pending->GetPendingAmount(SkuId::Coins), 70);
    EXPECT_EQ(_pending->GetPendingAmount(SkuId::RoomTarget), 0) << "The summary shows these.";
    auto movement = [](const char* source, int from, int to) {
        return AllOf(HasSubstr(source),
                     HasSubstr(Text::Format("\"BalanceBefore\":{0},\"BalanceAfter\":{1}", from, to)));
    };
    // ElementsAre also fixes the order. Coins go from 0 to 40 for the bingos (20 * 2), to 60 for
    // the gacha (10 * 2) and to 70 for the rest (5 * 2). The points and the star come last.
    EXPECT_THAT(_scope->Resolve<TestAnalytics>()->Take(),
                ElementsAre(movement(R"("Source":"Round - Bingos","Action":"Claim Rewards","SourceId":"r7")", 0, 40),
                            movement(R"("Source":"Round - Gacha","Action":"Claim Rewards","SourceId":"r7_1")", 40, 60),
                            movement(R"("Source":"Round","Action":"Claim Rewards","SourceId":"r7")", 60, 70),
                            movement(R"("Source":"Round")", 3, 7), movement(R"("Source":"Round")", 0, 1)));

    // The popup answers at once, so the task has finished when it is returned.
    auto summary = _results->ShowSummaryAsync({}, {});
    EXPECT_TRUE(summary.IsFinished() && _results->WasSummaryShown() && !_results->WasRoomCompleted());
    const auto popups = _scope->Resolve<Popups>();
    ASSERT_EQ(popups->Shown.size(), 1u);
    EXPECT_TRUE(popups->IsGateLocked && !popups->Gate->IsLocked());
    EXPECT_EQ(SkuExtensions::GetAmount(popups->Shown[0].Rewards.Skus[0]), 35) << "It multiplies before their eyes.";
    // The balance from before the payment, not the 7 that the player has by now.
    EXPECT_EQ(popups->Shown[0].StartRoomTargetProgress, 3);
    EXPECT_THAT(_endings, ElementsAre(RoundExitReason::Finished));
}

TEST_F(RoundResultsTests, ACompletedRoomIsToldAndItsRestFliesLater) {
    _rooms->Targets = {{12, 20}, {13, 20}};
    _progress->RoomNumber = 12;
    // 25 points complete room 12 at 20. The 5 left over wait under a reward id of their own, and
    // WasRoomCompleted is true before a summary is asked for.
    _results->CollectResults({{SkuExtensions::Create(SkuId::RoomTarget, 25)}, RoundCompletionReward}, {}, {}, "r", 1);
    EXPECT_TRUE(_results->WasRoomCompleted());
    EXPECT_EQ(_pending->GetPendingAmount(RoomTargetCarryOverAnimation, SkuId::RoomTarget), 5);
}

TEST_F(RoundResultsTests, AFeatureThatFailsCostsItsOwnShare) {
    _rooms->Targets = {{1, 20}};
    // The service gets its providers in its constructor, so the child scope registers a service of
    // its own, which sees BrokenQuests beside the parent's Leagues.
    const auto scope = _scope->CreateScope([](ContainerBuilder& builder) {
        builder.Register<BrokenQuests>(Lifetime::Singleton).As<IRoundRewardsProvider>();
        builder.Register<RoundResultsService>(Lifetime::Singleton);
    });
    const auto leagues = _scope->Resolve<Leagues>();
    leagues->Rewards = {SkuExtensions::Create(SkuId::Stars, 3)};
    leagues->Multipliers = {{SkuId::Coins, 2}};
    scope->Resolve<RoundResultsService>()->CollectResults(Coins(30), {}, {}, "r", 1);
    // 30 * 2: the league's multiplier counts in spite of the other provider's error.
    EXPECT_EQ(_balances->GetBalance(SkuId::Coins), 60);
    EXPECT_EQ(_balances->GetBalance(SkuId::Stars), 3);
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre(HasSubstr("no multipliers"), HasSubstr("no quests")));
    scope->Dispose();
}

// Progress from another device may arrive in the midst of a round.
TEST_F(RoundResultsTests, WhoWasMovedOnPaysForHisRoundIsPaidForItAndStaysThere) {
    _rooms->Targets = {{12, 20}, {14, 30}};
    // The round was started in room 12, while the player is in 14 by now.
    _progress->RoundRoom = 12;
    _progress->RoomNumber = 14;
    const auto cost = Make<RoomCostService>(_rooms, _progress, _balances, _scope->Resolve<IKeyValueStorage>());
    // The price is that of the round's room, 12 * 100, not 1400.
    EXPECT_EQ(cost->GetCost(0).CoinsToSpend, 1200);
    // 40 points would complete either room, at 20 or at 30. As the rooms differ, nothing is
    // completed and the points stay in the balance.
    _results->CollectResults({{SkuExtensions::Create(SkuId::RoomTarget, 40)}, RoundCompletionReward}, {}, {}, "r", 1);
    EXPECT_EQ(_progress->RoomNumber, 14);
    EXPECT_EQ(_balances->GetBalance(SkuId::RoomTarget), 40);
    EXPECT_FALSE(_results->WasRoomCompleted());
    EXPECT_TRUE(_results->ShowSummaryAsync({}, {}).IsFinished());
    const auto& shown = _scope->Resolve<Popups>()->Shown.at(0);
    // The summary speaks of the round's room: its number, its target of 20 and no completed
    // target.
    EXPECT_EQ(shown.CompletedRoomNumber, 12);
    EXPECT_EQ(shown.RoomsCompletionResult, (RoomsCompletionResult{40, 20, {}}));
}

TEST_F(RoundResultsTests, APriceComesBackAsItWasPaid) {
    _rooms->Targets = {{1, 20}};
    const auto cost = Make<RoomCostService>(_rooms, _progress, _balances, _scope->Resolve<IKeyValueStorage>());
    _balances->Set(SkuId::Coins, 5000);
    for (const int freeRounds : {0, 1}) {
        _balances->Set(SkuId::FreeRound, freeRounds);
        // Taken before the payment, because the price depends on whether a free round is left, and
        // spending may use that up.
        const auto price = cost->GetCost(0);
        EXPECT_TRUE(cost->TrySpend(0));
        cost->GiveBack(price);
        EXPECT_EQ(_balances->GetBalance(SkuId::Coins), 5000);
        EXPECT_EQ(_balances->GetBalance(SkuId::FreeRound), freeRounds);
    }
}

TEST_F(RoundResultsTests, TheSummaryTellsOfQuestPoints) {
    _rooms->Targets = {{1, 20}};
    // The round itself pays nothing, so the quest's points are the one thing to show. They are
    // recorded after CollectResults and still appear, so ShowSummaryAsync reads them when it runs.
    _results->CollectResults({{}, RoundCompletionReward}, {}, {}, "r", 1);
    _scope->Resolve<Quest::IQuestModel>()->Init({.QuestId = "e_1", .TargetsProgress = {{}}});
    const auto quests = _scope->Resolve<Quest::IQuestProgressManager>();
    quests->OnRoundStarted();
    quests->Accumulator().RecordAction(5, 2);
    quests->SetBingoAchieved();
    EXPECT_TRUE(_results->ShowSummaryAsync({}, {}).IsFinished());
    const auto& shown = _scope->Resolve<Popups>()->Shown.at(0).Rewards.Skus;
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(SkuExtensions::GetSkuId(shown[0]), SkuId::QuestToken);
    EXPECT_EQ(SkuExtensions::GetAmount(shown[0]), 5) << "The summary multiplies them.";
}

// Whether the summary is shown, fails or is left out, the round has to end and the lobby has to be free.
TEST_F(RoundResultsTests, ARoundEndsWithAndWithoutASummary) {
    _rooms->Targets = {{1, 20}};
    _progress->Progress = 0;
    // No rewards, no bingos and no progress in the round: nothing to show.
    _results->CollectResults({{}, RoundCompletionReward}, {}, {}, "r", 0);
    EXPECT_TRUE(_results->ShowSummaryAsync({}, {}).IsFinished());
    const auto popups = _scope->Resolve<Popups>();
    EXPECT_THAT(popups->Shown, IsEmpty());
    EXPECT_FALSE(_results->WasSummaryShown());

    popups->IsBroken = true;
    // Progress in the round is enough for a summary, though nothing was won. Ending the round
    // clears it, even after the popup's failure.
    _progress->Progress = 4;
    EXPECT_EQ(_results->ShowSummaryAsync({}, {}).Status(), TaskStatus::Failed);
    EXPECT_EQ(_progress->Progress, 0);
    EXPECT_FALSE(popups->Gate->IsLocked() || _results->WasSummaryShown());

    CancellationSource left;
    left.Cancel();
    // Already cancelled, so the task stops before it ends the round and adds nothing to _endings.
    // The last reason there comes from CompleteWithoutResults.
    EXPECT_EQ(_results->ShowSummaryAsync({}, left.Token()).Status(), TaskStatus::Cancelled);
    _results->CompleteWithoutResults(RoundExitReason::ConnectionLost);
    EXPECT_THAT(_endings,
                ElementsAre(RoundExitReason::Finished, RoundExitReason::Finished, RoundExitReason::ConnectionLost));
}

}  // namespace Kavo::Features::Room
