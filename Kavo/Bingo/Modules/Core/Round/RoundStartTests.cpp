/*
 * Tests the start of a round in two layers. The small tests check which round data is accepted and
 * where it comes from, with Dealer in place of the server and of the list of shipped rooms. The
 * last one runs the whole start through BingoRoundModuleController, with Services standing behind
 * eight interfaces. Services and two event handlers write into one list, Done, so the order of
 * paying, starting the timer and refunding can be compared as a whole.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModule.h"
#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModuleController.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Storage/StorageInstaller.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::Round {

using testing::ElementsAre;

namespace {

// All services that the start of a round calls. Writes down the calls that matter, and fails where the test says so.
class Services final : public Object,
                       public IStartRoundService,
                       public IRoundRewardsService,
                       public IRoundCompletionService,
                       public IRoundTimerService,
                       public IPreRoundTask,
                       public Features::Room::IRoomConfigsService,
                       public Features::Room::IRoomCostService,
                       public Features::SkuSystem::IBalanceContext {
public:
    Services(Ref<Room::IRoundExitService> exitService, Ref<IApplicationPauseTracker> pauses)
        : _exitService(std::move(exitService)), _pauses(std::move(pauses)) {}

    Task<Ref<StartRoundDataModel>> StartAsync(int, std::string, int, int, CancellationToken) override {
        // Thrown straight from the call, not put into the returned task, since this is no
        // coroutine.
        if (FailsAt == "load") {
            throw IoError("no round");
        }
        // Three balls at the last test's interval of 2000 ms make a round of 6 seconds, the "6 s"
        // in the expected lists.
        return ReadyTask(std::make_shared<StartRoundDataModel>(
            StartRoundDataModel{.RoundId = "r", .Balls = {.Sequence = {1, 2, 3}}}));
    }
    bool TrySpend(int) override {
        // Written down before the answer, so a refused payment still shows as "pay" but is not
        // followed by "paid".
        Done.push_back("pay");
        return FailsAt != "pay";
    }
    void GiveBack(const Features::Room::RoomCostData& cost) override {
        Done.push_back(Text::Format("{0} back", cost.CoinsToSpend));
    }
    Task<> RunPreRoundAsync(PreRoundTaskContext, CancellationToken) override {
        if (FailsAt == "task") {
            throw IoError("no task");
        }
        // The player leaves during the countdown, yet the task itself still succeeds; the start
        // has to notice the exit on its own.
        if (FailsAt == "countdown") {
            _exitService->RequestExit(Room::RoundExitReason::Manual);
        }
        _pauses->Resumed().Raise(PauseSeconds);
        return ReadyTask();
    }
    void Start(float roundDurationSeconds, float roundStartTimeSeconds) override {
        // Counts the seconds left from now, not the full length, so a late start shows: 6 seconds
        // of which 4 have passed give "2 s". Rounding hides the fractions that single frames add.
        const auto now = static_cast<float>(FrameClockOfProcess().Scaled());
        Done.push_back(Text::Format("{0} s", std::round(roundStartTimeSeconds + roundDurationSeconds - now)));
    }
    void Start(std::vector<Ref<BingoCards::IBingoCard>>) override {}
    void Stop() override {}
    void EndRound() override {}
    Event<>& Expired() override { return _expired; }
    float OverdueSeconds() const override { return 0; }
    SkuCollectionDto GetRewards() const override { return {}; }
    std::optional<SkuCollectionDto> GetBingoRewards() const override { return {}; }
    std::optional<SkuCollectionDto> GetUnusedFreeBoosterRewards() const override { return {}; }
    std::vector<InRoundRewardGroup> GetGroupedRewards() const override { return {}; }
    int GetTotalBingoCount() const override { return 0; }
    Features::Room::RoomCostData GetCost(int) const override { return {false, 70}; }
    bool CanAfford(int) override { return true; }
    Task<> InitAsync(CancellationToken) override { return ReadyTask(); }
    Task<Features::Room::RoomConfigEnsureResult> EnsureConfigLoadedAsync(int, CancellationToken) override {
        return ReadyTask(FailsAt == "room" ? Features::Room::RoomConfigEnsureResult::Missing
                                           : Features::Room::RoomConfigEnsureResult::Loaded);
    }
    bool HasConfig(int) const override { return true; }
    Ref<const Features::Room::RoomDataModel> GetConfig(int) const override {
        return std::make_shared<Features::Room::RoomDataModel>();
    }
    int GetNextRoomNumber(int) const override { return 2; }
    Features::Room::RoomTargetConfig GetConfiguredRoomTargetConfig(int) const override { return {}; }
    Features::Room::RoomTargetConfig GetRoomTargetConfig(int) override { return {}; }
    Subscription Enter(Features::SkuSystem::BalanceMovementScope) override { return {}; }
    std::optional<Features::SkuSystem::BalanceMovementScope> TryGetCurrent() const override { return {}; }

    // The step that fails: "room", "load", "pay", "task" or "countdown". Empty means none.
    std::string FailsAt;
    float PauseSeconds = 0;  // during the countdown
    std::vector<std::string> Done;

private:
    Ref<Room::IRoundExitService> _exitService;
    Ref<IApplicationPauseTracker> _pauses;
    Event<> _expired;
};

// Deals the round that the test sets.
class Dealer final : public Object, public IRemoteRoundDataService, public Features::Room::ILocalRoomsResolver {
public:
    Task<Ref<StartRoundDataModel>> LoadAsync(std::string, int, int, CancellationToken) override {
        return ReadyTask(std::make_shared<StartRoundDataModel>(Round));
    }
    std::optional<std::string> GetFileName(int) const override { return ShippedRoom; }
    std::vector<Features::Room::LocalRoundSetConfig> GetRoundSets(const std::string&) const override { return {}; }
    std::vector<std::string> GetLocalRoomFileNames() const override { return {}; }

    // A round that passes the checks; each bad case below spoils one thing in it.
    StartRoundDataModel Round{
        .StartRoundTs = 1'767'600'000'000, .Balls = {{1, 2}}, .NumberOfPlayers = 100, .BingosLeft = 50};
    std::optional<std::string> ShippedRoom;
};

}  // namespace

TEST(RoundStartTests, ARoundThatNobodyCanPlayIsNone) {
    const auto dealer = Make<Dealer>();
    // Dealer is both the remote source and the resolver. ShippedRoom stays empty in these cases,
    // so no local service is given.
    const auto start = Make<StartRoundService>(dealer, nullptr, dealer);
    // Only the first case sets IsPlayed; the others rely on its default of false. The hole is a
    // queue entry that is there but null.
    struct {
        const char* Case;
        std::function<void(StartRoundDataModel&)> Change;
        bool IsPlayed = false;
    } cases[]{{"as it should be", [](auto&) {}, true},
              {"no balls", [](auto& round) { round.Balls.Sequence.clear(); }},
              {"less than no bingos", [](auto& round) { round.BingosLeft = -1; }},
              {"more players than people", [](auto& round) { round.NumberOfPlayers = 2'000'000'000; }},
              {"long after the end of time", [](auto& round) { round.StartRoundTs = LLONG_MAX; }},
              {"a hole", [](auto& round) { round.PowerUps.emplace().Queue.emplace_back(); }}};
    for (const auto& [name, change, isPlayed] : cases) {
        // Starts from a fresh round, otherwise the damage of earlier cases would pile up and hide
        // which check failed.
        dealer->Round = Dealer().Round;
        change(dealer->Round);
        // The status is read without a wait, as Dealer's task is already finished. Bad data has to
        // come back as a failed task, not as an exception from the call.
        EXPECT_EQ(start->StartAsync(8, "r", 4, 1, {}).Status(), isPlayed ? TaskStatus::Completed : TaskStatus::Failed)
            << name;
    }
}

TEST(RoundStartTests, APowerUpThatThisVersionLacksIsLeftOut) {
    // The unknown type must vanish from the queue, not stay as a null entry, which StartAsync
    // refuses, as the test above shows.
    const auto powerUps = Json::Read<PowerUpsDataModel>(
        R"({"queue":[{"powerUpType":"RAINBOW","daubsToCharge":5},{"powerUpType":"BOMB","daubsToCharge":6}]})");
    ASSERT_EQ(powerUps.Queue.size(), 1u);
    EXPECT_EQ(powerUps.Queue[0]->PowerUpType, PowerUpType::Bomb);
}

// The list of shipped rooms comes from the server, which may know later versions.
TEST(RoundStartTests, TheServerDealsWhatThisVersionLacks) {
    const Annalo::CapturedLog log;
    const TestGame game;
    const auto dealer = Make<Dealer>();
    // Names a file for which Dealer has no round sets, so the local service finds nothing to deal
    // and the remote round has to step in.
    dealer->ShippedRoom = "room_of_tomorrow";
    const auto local = Make<LocalRoundDataService>(dealer, Make<LocalRoundSelector>(), game.Clock, nullptr);
    EXPECT_EQ(Make<StartRoundService>(dealer, local, dealer)->StartAsync(8, "r", 4, 1, {}).Status(),
              TaskStatus::Completed);
}

// Each case runs a complete start. The expected lists show the order: room and round data come
// before the payment, so a failure there costs nothing; a failed task does not stop the round; an
// exit in the countdown keeps the timer from starting.
TEST(RoundStartTests, OnlyWhoGetsARoundPaysForIt) {
    struct Case {
        const char* FailsAt;
        std::vector<std::string> Done;
        bool IsSentOut;
        float PauseSeconds = 0;
    };
    // The round lasts 3 balls times 2 seconds. A pause of 4 seconds leaves 6 - 4 = 2. One of 60
    // outlasts the round: the list then has the full 6 and the money back, with the player still
    // in the room.
    for (const auto& test : {Case{"", {"pay", "paid", "6 s"}, false}, Case{"room", {}, true}, Case{"load", {}, true},
                             Case{"pay", {"pay"}, true}, Case{"task", {"pay", "paid", "6 s"}, false},
                             Case{"countdown", {"pay", "paid"}, true}, Case{"", {"pay", "paid", "2 s"}, false, 4},
                             Case{"", {"pay", "paid", "6 s", "70 back", "refunded"}, false, 60}}) {
        SCOPED_TRACE(Text::Format("{0}, {1} s", test.FailsAt, test.PauseSeconds));
        const Annalo::CapturedLog log;
        TestRoomScope room([](ContainerBuilder& builder) {
            builder.Install<StorageInstaller>();
            // The clock of the running frame loop, so that the steps of the test move it.
            builder.RegisterFactory<IClock>([](Resolver&) { return FrameLoop::Current().Clock(); });
            builder.Register<AnimationMediator>(Lifetime::Singleton).As<IAnimationMediator>();
            builder.Register<Features::Room::TestRoomProgress>(Lifetime::Singleton)
                .As<Features::Room::IRoomProgressService>();
            builder.Register<RoundStartDataService>(Lifetime::Singleton);
            builder.Register<BingoRoundInfoProvider>(Lifetime::Singleton).As<IBingoRoundInfoProvider>();
            builder.RegisterFactory<RoundStartFlowContext>(
                [](Resolver&) { return Make<RoundStartFlowContext>(true, true); }, Lifetime::Singleton);
            builder.Register<ApplicationStateMonitor>(Lifetime::Singleton)
                .As<ClientLibraries::Common::IApplicationStateMonitor>();
            builder.Register<ApplicationPauseTracker>(Lifetime::Singleton).As<IApplicationPauseTracker>();
            builder.Register<AppPauseDurationTracker>(Lifetime::Singleton);
            builder.Register<NullRoundIntroController>(Lifetime::Transient).As<RoundIntroController>();
            // One singleton for all these interfaces; with an instance for each, the calls would
            // be spread over several lists and FailsAt would reach one of them.
            builder.Register<Services>(Lifetime::Singleton)
                .As<IStartRoundService, IRoundRewardsService, IRoundCompletionService, IRoundTimerService,
                    IPreRoundTask, Features::Room::IRoomConfigsService, Features::Room::IRoomCostService,
                    Features::SkuSystem::IBalanceContext>();
        });
        room.Resolve<RoundStartDataService>()->ShouldBePaid = true;
        room.Resolve<BingoRoundInfoProvider>()->Collect({.Balls = {{.IntervalMs = 2000}}},
                                                        Room::ModuleUpdateSource::CitySelect);
        auto services = room.Resolve<Services>();
        services->FailsAt = test.FailsAt;
        services->PauseSeconds = test.PauseSeconds;
        auto loaded = room.Bus->Subscribe<Room::RoundDataLoadedEvent>(
            [&](const Room::RoundDataLoadedEvent&) { room.Bus->Publish(Room::CardsReadyEvent{}); });
        const auto events = room.Resolve<IEventBus>();
        const auto paid = events->Subscribe<Features::Room::GlobalRoundPaidEvent>(
            [&](const auto&) { services->Done.push_back("paid"); });
        const auto refunded = events->Subscribe<Features::Room::GlobalRoundRefundedEvent>(
            [&](const auto&) { services->Done.push_back("refunded"); });
        room.Root->Execute<BingoRoundModuleController>();
        room.Game.Step(6);
        // Sent in each case, but the expected lists show a refund after the pause of 60 seconds
        // alone.
        room.Bus->Publish(Room::RoundForgottenEvent{});
        EXPECT_EQ(services->Done, test.Done);
        // The wait for an exit is finished at once if one was requested, and still open if the
        // player stays.
        EXPECT_EQ(room.Resolve<Room::IRoundExitService>()->WaitForExitAsync({}).IsFinished(), test.IsSentOut);
        TestGame::TakeErrors();
    }
}

}  // namespace Kavo::Bingo::Round
