/*
 * Checks that the flow at the round's end reaches the right lobby state, whatever fails on the
 * way. Each case builds its own scope, in which Services and Phase stand in for the real services
 * and steps and write their calls into one shared list. The test starts the controller, ends the
 * round or requests an exit, lets game time pass, and compares the navigation and the list with
 * the case.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsInfoProvider.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/RoundEndFlowController.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Bingo/Testing/TestServerRound.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::Room {

using Features::Room::RoundExitReason;
using testing::ElementsAreArray;

namespace {

// One way for a round to end, with the expected outcome. The phase numbers use 0 for "none", which
// works because the test registers no phase with order 0.
struct Case {
    const char* Name;
    std::optional<RoundExitReason> Exit;  // if empty, the round is played to its end
    int FailingPhase = 0;
    int LastPhase = 0;  // returns false, so that no phase follows
    LobbyScreenState State;
    // The expected calls in their order: numbers of phases, the name of the exit reason, and
    // "server" for the end request.
    std::vector<std::string> Done;
    // If true, TestServerRound gets no Answer, and no "server" is expected.
    bool IsShipped = false;
    // Is registered in addition to the usual three phases, and its task doesn't end by itself.
    int EndlessPhase = 0;
};

// All services that the end of a round calls. Writes down the calls.
class Services final : public Object,
                       public Round::IRoundDataService,
                       public Round::IRoundRewardsService,
                       public Round::IRoundEndReceiver,
                       public IRoundDeconstructAnimator,
                       public Features::Room::IRoundResultsService {
public:
    const Ref<const Round::StartRoundDataModel>& RoundData() const override { return _round; }
    const std::vector<BingoPattern>& GetBingoPatternsForCard(int) override { return _patterns; }
    void Start(std::vector<Ref<BingoCards::IBingoCard>>) override {}
    void Stop() override {}
    // The rewards stay empty from here on, as the test looks only at the calls and the navigation.
    SkuCollectionDto GetRewards() const override { return {}; }
    std::optional<SkuCollectionDto> GetBingoRewards() const override { return {}; }
    std::optional<SkuCollectionDto> GetUnusedFreeBoosterRewards() const override { return {}; }
    std::vector<Features::Room::InRoundRewardGroup> GetGroupedRewards() const override { return {}; }
    int GetTotalBingoCount() const override { return 0; }
    // Stands last in the expected lists that have it, as FlowAsync() sends the request after the
    // phases or the leaving.
    Task<> EndRoundAsync(std::string, Round::EndRoundRequest) override {
        Done.push_back("server");
        return ReadyTask();
    }
    // Throws at once instead of returning a failed task. Each case that leaves the round thus
    // shows that a broken animation doesn't stop the way to the lobby.
    Task<> PlayAsync(CancellationToken) override { throw IoError("no animation"); }
    bool WasRoomCompleted() const override { return false; }
    // With true, the played cases end in AfterFinishRound, although no real summary is shown.
    bool WasSummaryShown() const override { return true; }
    void CollectResults(const SkuCollectionDto&, const std::optional<SkuCollectionDto>&,
                        const std::vector<Features::Room::InRoundRewardGroup>&, const std::string&, int) override {}
    Task<> ShowSummaryAsync(Features::Room::RoundSummaryPresentationOptions, CancellationToken) override {
        return ReadyTask();
    }
    // Notes the reason by name, so the list shows both that the round was left and why.
    void CompleteWithoutResults(RoundExitReason exitReason) override { Done.push_back(Enums::Name(exitReason)); }

    std::vector<std::string> Done;

private:
    Ref<const Round::StartRoundDataModel> _round =
        std::make_shared<Round::StartRoundDataModel>(Round::StartRoundDataModel{.RoundId = "r"});
    // A member, because GetBingoPatternsForCard() returns a reference to it.
    std::vector<BingoPattern> _patterns;
};

// A step whose behaviour follows from comparing its order with the numbers of the case. With none
// of them equal, it ends at once and lets the next one run.
class Phase final : public Object, public IRoundEndPhase {
public:
    Phase(int order, const Case& test, Ref<Services> services)
        : _order(order), _test(test), _services(std::move(services)) {}
    int Order() const override { return _order; }
    Task<bool> ExecuteAsync(CancellationToken token) override {
        // Written down before anything can fail, so a failing phase is in the list too: with
        // FailingPhase 8, the list still reads "7", "8", "11".
        _services->Done.push_back(std::to_string(_order));
        if (_order == _test.FailingPhase) {
            throw IoError("no phase");
        }
        // Nothing completes _never, so only the token can end this task. The controller has to
        // give the phase up by its time limit.
        if (_order == _test.EndlessPhase) {
            return Attached(_never.Task(), std::move(token));
        }
        // With LastPhase 7, phase 7 returns false, and 8 and 11 don't appear in the list.
        return ReadyTask(_order != _test.LastPhase);
    }

private:
    int _order;
    // A reference into the list of cases, which lives as long as the loop and so outlasts the tree
    // of each pass.
    const Case& _test;
    Ref<Services> _services;
    CompletionSource<bool> _never;
};

}  // namespace

TEST(RoundEndTests, NothingThatFailsKeepsThePlayerInTheRoom) {
    // In "no bingo", for example, phase 7 ends the sequence, LeaveAsync() finds the reason still
    // Manual, and the request follows: "7", "Manual", "server".
    for (const auto& test : {
             Case{"played", {}, 0, 0, LobbyScreenState::AfterFinishRound, {"7", "8", "11", "server"}},
             Case{"a shipped round", {}, 0, 0, LobbyScreenState::AfterFinishRound, {"7", "8", "11"}, true},
             Case{"a phase fails", {}, 8, 0, LobbyScreenState::AfterFinishRound, {"7", "8", "11", "server"}},
             Case{"a banner never goes",
                  {},
                  0,
                  0,
                  LobbyScreenState::AfterFinishRound,
                  {"2", "7", "8", "11", "server"},
                  false,
                  RoundEndPhaseOrder::RoundOverAnimation},
             Case{"no bingo", {}, 0, 7, LobbyScreenState::AfterRoundExitWithoutResults, {"7", "Manual", "server"}},
             Case{"left",
                  RoundExitReason::Manual,
                  0,
                  0,
                  LobbyScreenState::AfterRoundExitWithoutResults,
                  {"Manual", "server"}},
             Case{"error", RoundExitReason::Error, 0, 0, LobbyScreenState::AfterRoundError, {"Error", "server"}},
             Case{"offline",
                  RoundExitReason::ConnectionLost,
                  0,
                  0,
                  LobbyScreenState::AfterRoundConnectionLost,
                  {"ConnectionLost", "server"}},
         }) {
        SCOPED_TRACE(test.Name);
        const Annalo::CapturedLog log;
        TestTree tree([&](ContainerBuilder& builder) {
            // The services are singletons, so the events and exit requests of the test reach the
            // same instances that the controller uses.
            builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
            builder.Register<BingoRoomEventBus>(Lifetime::Singleton).As<IBingoRoomEventBus>();
            builder.Register<RoundExitService>(Lifetime::Singleton).As<IRoundExitService>();
            builder.Register<TestRoomSounds>(Lifetime::Singleton).As<IAudioPlaybackService>();
            builder.Register<Features::Room::TestRoundModes>(Lifetime::Singleton)
                .As<Features::RoundModes::IRoundModesService>();
            builder.Register<BingoCards::BingoCardsInfoProvider>(Lifetime::Singleton)
                .As<BingoCards::IBingoCardsInfoProvider>();
            builder.Register<Round::BingoClaimsCollector>(Lifetime::Singleton);
            builder.Register<Round::RoundDaubsCounter>(Lifetime::Singleton);
            builder.Register<Round::RoundEndRequestSender>(Lifetime::Singleton);
            builder.Register<Round::RoundStatsPublisher>(Lifetime::Singleton);
            builder.Register<Services>(Lifetime::Singleton)
                .As<Round::IRoundDataService, Round::IRoundRewardsService, Round::IRoundEndReceiver,
                    IRoundDeconstructAnimator, Features::Room::IRoundResultsService>();
            builder.Register<Round::TestServerRound>(Lifetime::Singleton).As<Round::ISyncRoundDataService>();
            // Deliberately not in ascending order: the expected "7", "8", "11" only comes about if
            // the controller sorts the phases.
            std::vector orders{RoundEndPhaseOrder::RoundSummary, RoundEndPhaseOrder::CheckBingo,
                               RoundEndPhaseOrder::RoundResults};
            if (test.EndlessPhase) {
                // Registered last, but as number 2 it has to run first.
                orders.push_back(test.EndlessPhase);
            }
            for (int order : orders) {
                // Copies the order, as the loop variable is gone when the factory runs. All phases
                // resolve the same Services and so share one list.
                builder.RegisterFactory<IRoundEndPhase>(
                    [order, &test](Resolver& scope) { return Make<Phase>(order, test, scope.Resolve<Services>()); });
            }
        });
        if (!test.IsShipped) {
            tree.Resolve<Round::TestServerRound>()->Answer.emplace();
        }
        // Collects every navigation, so that a second one would fail the test as well.
        std::vector<LobbyScreenState> shown;
        auto navigation =
            tree.Resolve<IEventBus>()->Subscribe<ScreenNavigationEvent>([&](const ScreenNavigationEvent& event) {
                shown.push_back(std::get<LobbyScreenNavigationArgs>(event.Args).LobbyScreenState);
            });
        tree.Root->Execute<RoundEndFlowController>();
        tree.Game.Step(1);
        // Nothing may lead out of the room before the round ends or an exit is requested.
        EXPECT_TRUE(shown.empty());
        if (test.Exit) {
            tree.Resolve<IRoundExitService>()->RequestExit(*test.Exit);
        } else {
            tree.Resolve<IBingoRoomEventBus>()->Publish(RoundEndedEvent{});
        }
        // 2 is enough for the pause of 1 before leaving in "no bingo". The endless phase needs
        // more, as the flow goes on only after its time limit.
        tree.Game.Step(test.EndlessPhase ? 22 : 2);
        EXPECT_THAT(shown, testing::ElementsAre(test.State));
        EXPECT_THAT(tree.Resolve<Services>()->Done, ElementsAreArray(test.Done));
        TestGame::TakeErrors();
    }
}

}  // namespace Kavo::Bingo::Room
