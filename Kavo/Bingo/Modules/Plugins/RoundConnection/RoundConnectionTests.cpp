/*
 * Plays whole rounds against a fake server, network and pause tracker, with the real ball service,
 * round timer and connection module between them. Tests move the game's time on in steps and
 * compare the states that were reported, the requests the server got and the balls that remain.
 * Most times follow from the same rhythm: the first ball comes at once, every second ball triggers
 * a sync, and five balls may be called without an answer.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Engine/UI/Label.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallService.h"
#include "Kavo/Bingo/Modules/Basis/Social/IWinnerScheduler.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/RoundProcessingClient.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/RoundTimerService.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/ConnectionLostBanner.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundConnectionModule.h"
#include "Kavo/Bingo/Testing/TestPauses.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Bingo/Testing/TestServerRound.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::RoundConnection {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using State = RoundConnectionState;

namespace {

// Stores the value before it raises the event, because the handlers may ask IsAvailable()
// themselves. It raises the event for an unchanged value too.
class TestNetwork final : public Object, public INetworkAvailability {
public:
    bool IsAvailable() const override { return _isAvailable; }
    Event<bool>& Changed() override { return _changed; }
    void Set(bool isAvailable) {
        _isAvailable = isAvailable;
        _changed.Raise(isAvailable);
    }

private:
    bool _isAvailable = true;
    Event<bool> _changed;
};

// Notes each request at once, but answers a frame later at the earliest. The flags are tried in
// order: silence, then an unreadable answer, then a refusal.
class TestServer final : public Object, public Round::IRoundProcessingClient {
public:
    Task<Round::StartRoundDataModel> StartRoundAsync(Round::StartRoundRequest, CancellationToken) override {
        // Not needed, as the tests hand the round's data to the room themselves.
        throw NotSupportedError("");
    }
    Task<> EndRoundAsync(std::string, Round::EndRoundRequest, CancellationToken) override { return ReadyTask(); }
    Task<Round::SyncRoundResponse> SyncRoundAsync(std::string roundId, Round::SyncRoundRequest request,
                                                  CancellationToken token, RequestOptions options) override {
        EXPECT_EQ(roundId, "R1");
        // Written as ball index and winner place, so "3/3" means that the ball with index 3 and
        // the winner in place 3 were the last ones known.
        Cursors.push_back(Text::Format("{0}/{1}", request.Cursor.LastBallIndex, request.Cursor.LastWinnerPlace));
        co_await NextFrame(token);
        if (IsSilent) {
            // Lasts as long as the caller is willing to wait, and then fails as a timeout does.
            co_await Delay(ToSeconds(options.TotalTimeout), token);
            throw TimeoutError("Nobody answers.");
        }
        if (IsConfused) {
            throw JsonError("winnersDelta", "is no list");
        }
        if (Refusal > 0) {
            throw ApiException(HttpRequest(), Refusal, "");
        }
        co_return Round::SyncRoundResponse();
    }

    // Read a frame after the request. A request that has begun to wait stays silent even when the
    // flag is cleared, which the test about requests from before a pause relies on.
    bool IsSilent = false;
    bool IsConfused = false;
    int Refusal = 0;
    std::vector<std::string> Cursors;
};

// Assigns no winners by itself; tests raise the event by hand and look at IsFrozen.
class TestWinners final : public Object, public Social::IWinnerScheduler {
public:
    Event<Social::PlayerDataModel, int, bool>& WinnerAssigned() override { return _winnerAssigned; }
    Event<>& WinnersCatchUpCompleted() override { return _completed; }
    void Setup(Social::PlayerDataModel, std::vector<Round::WinnerEventDataModel>, std::int64_t) override {}
    void Start(float) override {}
    void Stop() override {}
    void Freeze() override { IsFrozen = true; }
    void Unfreeze() override { IsFrozen = false; }

    bool IsFrozen = false;

private:
    Event<Social::PlayerDataModel, int, bool> _winnerAssigned;
    Event<> _completed;
};

// The game's time, which stands still during ServerRoom::Pause.
float Now() {
    return static_cast<float>(FrameClockOfProcess().Scaled());
}

// The order of the members matters. The fakes come first, because the room's builder registers
// them, and the services are resolved from the finished room. States comes before the subscription
// that fills it, and so outlives it.
struct ServerRoom {
    // Starts a round with 40 balls.
    void StartRound(float interval = 2) {
        Round::StartRoundDataModel round{.RoundId = "R1"};
        // The balls are all alike, since the tests only look at how many are left and at their
        // indexes.
        round.Balls.Sequence.resize(40, 7);
        Room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(round)});
        // The connection service decides at this event whether the round has a server, so
        // ServerRound must have its answer by now.
        Room.Bus->Publish(Room::RoundStartedEvent{Now()});
        Balls->Start(round.Balls.Sequence, Now(), interval);
        // The round lasts as long as its balls: 80 seconds at the default interval.
        Timer->Start(40 * interval, Now());
    }
    void StartServerRound(float interval = 2) {
        ServerRound->Answer.emplace();
        StartRound(interval);
    }
    // During the pause only the device's clock goes on, not the game's time.
    void Pause(double seconds) {
        Pauses->Paused().Raise();
        Room.Game.Clock->Advance(Seconds(seconds));
        Pauses->Resumed().Raise(static_cast<float>(seconds));
    }
    bool IsExitRequested() const { return Exit->Reason() == Room::RoundExitReason::ConnectionLost; }
    // Not a mere question: the phase reports the round's end, so a round that is offline becomes
    // lost here and its exit is requested.
    bool EndsWithResults() { return Settle(Room.Resolve<ConnectionRoundEndPhase>()->ExecuteAsync({})).Value(); }

    const Ref<TestNetwork> Network = Make<TestNetwork>();
    const Ref<TestServer> Server = Make<TestServer>();
    const Ref<TestWinners> Winners = Make<TestWinners>();
    const Ref<Round::TestPauses> Pauses = Make<Round::TestPauses>();
    const Ref<Round::TestServerRound> ServerRound = Make<Round::TestServerRound>();
    TestRoomScope Room{[this](ContainerBuilder& builder) {
        builder.RegisterInstance(FrameLoop::Current().Clock()).As<IClock>();
        builder.RegisterInstance(Network).As<INetworkAvailability>();
        builder.RegisterInstance(Server).As<Round::IRoundProcessingClient>();
        builder.RegisterInstance(Winners).As<Social::IWinnerScheduler>();
        builder.RegisterInstance(Pauses).As<Round::IApplicationPauseTracker>();
        builder.RegisterInstance(ServerRound).As<Round::ISyncRoundDataService>();
        builder.Register<Round::RoundDataService>(Lifetime::Scoped).As<Round::IRoundDataService>();
        builder.Register<Round::RoundTimerService>(Lifetime::Scoped).As<Round::IRoundTimerService>();
        builder.Register<BallCaller::BallService>(Lifetime::Scoped)
            .As<BallCaller::IBallService, BallCaller::IBallBuffer>();
        // A scoped service is created when first asked for, so this one is resolved at once to
        // hear of the round's data.
        builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<Round::IRoundDataService>(); });
        Make<RoundConnectionModule>()->Load(builder);
        RoundConnectionModule::LoadAtBootstrap(builder);
        // The module registers the phase only by its interface; EndsWithResults needs it by its
        // own type.
        builder.Register<ConnectionRoundEndPhase>(Lifetime::Transient);
    }};
    const Ref<BallCaller::IBallService> Balls = Room.Resolve<BallCaller::IBallService>();
    const Ref<Round::IRoundTimerService> Timer = Room.Resolve<Round::IRoundTimerService>();
    const Ref<Room::IRoundExitService> Exit = Room.Resolve<Room::IRoundExitService>();
    const Ref<IRoundConnectionService> Connection = Room.Resolve<IRoundConnectionService>();
    std::vector<State> States;
    Subscription Changes = Connection->StateChanged().Subscribe([this](State state) { States.push_back(state); });
};

}  // namespace

TEST(RoundConnectionTests, TellsTheServerOfEverySecondBall) {
    ServerRoom room;
    room.StartServerRound();
    room.Room.Game.Step(5);
    room.Winners->WinnerAssigned().Raise({}, 3, false);
    room.Winners->WinnerAssigned().Raise({}, 2, true);
    room.Room.Game.Step(6);
    // The balls come at 0, 2, 4 seconds and so on, so the second, fourth and sixth are due at 2, 6
    // and 10. The place stays 3 although place 2 is assigned later.
    EXPECT_THAT(room.Server->Cursors, ElementsAre("1/0", "3/3", "5/3"));
    room.Room.Game.Step(16);
    // After 27 seconds 14 balls are out, the last at 26. Without answers it would have stopped
    // long before.
    EXPECT_THAT(room.Balls->RemainingBalls(), SizeIs(40 - 14)) << "Each answer allows more of them.";
    EXPECT_THAT(room.States, IsEmpty());
    room.Room.Bus->Publish(Room::RoundEndedEvent{});
    room.Room.Game.Step(5);
    // Seven requests were made from 2 to 26 seconds. The one due at 30 isn't sent, because the
    // round has ended.
    EXPECT_THAT(room.Server->Cursors, SizeIs(7));
    EXPECT_TRUE(room.EndsWithResults());
}

// The player has paid for the round, so an answer that can't be read mustn't end it.
TEST(RoundConnectionTests, AnOddAnswerEndsNoRound) {
    ServerRoom room;
    room.StartServerRound();
    room.Server->IsConfused = true;
    room.Room.Game.Step(15);
    EXPECT_THAT(room.States, IsEmpty());
    // Eight balls in 15 seconds are more than the five allowed without an answer, so an unreadable
    // one counts as an answer too.
    EXPECT_THAT(room.Balls->RemainingBalls(), SizeIs(40 - 8));

    // A part that has the wrong type becomes empty and leaves the rest of its entry intact, and an
    // entry that is null is dropped.
    const auto answer = Json::Read<Round::SyncRoundResponse>(
        R"({ "roundStatus": "Active", "bingosLeft": 9, "cursor": { "lastBallIndex": 1, "lastWinnerPlace": 0 },
             "winnersDelta": [{ "place": 1, "profile": { "id": "a", "name": ["Al"], "avatar": 7 } }, null,
                              { "place": 2, "profile": "Bo" }, { "place": 3, "profile": { "name": "Cy" } }] })");
    // The bingos that are left are counted by the winners.
    std::string winners;
    for (const auto& winner : *answer.WinnersDelta) {
        winners += Text::Format("{0}:{1}{2} ", winner.Place, winner.Profile.Id, winner.Profile.Name);
    }
    EXPECT_EQ(winners, "1:a 2: 3:Cy ");
}

TEST(RoundConnectionTests, AShippedRoundNeedsNoServer) {
    ServerRoom room;
    room.Network->Set(false);
    room.StartRound();
    // The pause and the steps after it make 81 seconds, just more than the 80 of the round, so all
    // balls are out by then.
    room.Pause(20);
    room.Room.Game.Step(61);
    EXPECT_THAT(room.Balls->RemainingBalls(), IsEmpty());
    EXPECT_THAT(room.Server->Cursors, IsEmpty());
    EXPECT_THAT(room.States, IsEmpty());
    EXPECT_TRUE(room.EndsWithResults());
}

TEST(RoundConnectionTests, ARoundGoesOnWhenTheServerIsBackInTime) {
    ServerRoom room;
    const Annalo::CapturedLog log;
    room.StartServerRound();
    room.Server->Refusal = 503;
    // The sync at 2 seconds fails, and the retries at 4 and 6 fail too, which makes three
    // requests.
    room.Room.Game.Step(7.5);
    EXPECT_THAT(room.States, ElementsAre(State::Offline));
    EXPECT_TRUE(room.Winners->IsFrozen);
    EXPECT_THAT(room.Server->Cursors, SizeIs(3)) << "It asks every two seconds.";
    room.Server->Refusal = 0;
    // The retry at 8 seconds succeeds.
    room.Room.Game.Step(2);
    EXPECT_THAT(room.States, ElementsAre(State::Offline, State::Online));
    EXPECT_FALSE(room.Winners->IsFrozen);
    EXPECT_EQ(room.Connection->RemainingTimeoutSeconds(), std::nullopt);
    room.Room.Game.Step(20);
    // The balls at 0 to 28 seconds make 15, so the outage has held none of them back.
    EXPECT_THAT(room.Balls->RemainingBalls(), SizeIs(40 - 15));
    auto lines = log.Lines();
    // Only warnings are compared. The three failures in a row leave a single one, with the cursor
    // of the first.
    std::erase_if(lines, [](const auto& line) { return !line.starts_with("WARN"); });
    EXPECT_THAT(lines, ElementsAre(HasSubstr("Round sync failed: ApiException 503 , ball=1 winner=0")));

    // When the network returns, the server is asked at once.
    room.Server->Refusal = 503;
    room.Network->Set(false);
    // Losing the network counts at once, without a request that has to fail first.
    EXPECT_EQ(room.Connection->State(), State::Offline);
    room.Room.Game.Step(4);
    const auto asked = room.Server->Cursors.size();
    room.Server->Refusal = 0;
    room.Network->Set(true);
    // No time has passed since the network returned, so the request was sent from within the
    // event. Its answer needs the frame that follows.
    EXPECT_THAT(room.Server->Cursors, SizeIs(asked + 1));
    room.Room.Game.StepFrame();
    EXPECT_EQ(room.Connection->State(), State::Online);
}

// The round ends when five balls were called without an answer or, if the balls are slow, after half a minute.
TEST(RoundConnectionTests, ASilentServerEndsTheRound) {
    struct Case {
        float BallInterval;
        double FirstFailure;
        double End;
    };
    // With a ball every 2 seconds, the sync at 2 times out 3 seconds later, and the sixth ball,
    // due at 10, may not be called. With one every 12, the sync at 12 fails at 15, and the 30
    // seconds from there run out at 45, before the sixth ball at 60.
    for (const auto& test : {Case{2, 5, 10}, Case{12, 15, 45}}) {
        SCOPED_TRACE(test.BallInterval);
        ServerRoom room;
        room.StartServerRound(test.BallInterval);
        room.Server->IsSilent = true;
        // Stops just before the failure, then 0.2 seconds before the end, and finally 0.2 seconds
        // after it, so both moments are pinned down.
        room.Room.Game.Step(test.FirstFailure - 0.1);
        EXPECT_THAT(room.States, IsEmpty());
        room.Room.Game.Step(test.End - test.FirstFailure - 0.1);
        EXPECT_THAT(room.States, ElementsAre(State::Offline));
        EXPECT_FALSE(room.IsExitRequested());
        room.Room.Game.Step(0.4);
        EXPECT_THAT(room.States, ElementsAre(State::Offline, State::Lost));
        EXPECT_TRUE(room.IsExitRequested());
        EXPECT_FALSE(room.EndsWithResults());
        const auto asked = room.Server->Cursors.size();
        // The server would answer again, but a lost round asks no more and can't come back.
        room.Server->IsSilent = false;
        room.Room.Game.Step(10);
        EXPECT_THAT(room.Server->Cursors, SizeIs(asked));
        EXPECT_EQ(room.Connection->State(), State::Lost);
    }
}

TEST(RoundConnectionTests, AfterAPauseTheServerDecides) {
    struct Case {
        const char* Name;
        double PauseSeconds;
        bool HasNetwork;
        int Refusal;
        std::vector<State> States;  // after Backgrounded
        bool HasResults;
    };
    // The round lasts 80 seconds and the deadline is 30 after the pause begins. So a failure after
    // 4 seconds leaves the round offline, and one after 40 loses it at once, while a good answer
    // saves it even then. After 90 seconds the round is over: a 404 then costs nothing, but a
    // missing network still does.
    for (const auto& test : std::vector<Case>{
             {"all is well", 40, true, 0, {State::Online}, true},
             {"no answer", 4, true, 500, {State::Offline}, false},
             {"no answer after a long one", 40, true, 500, {State::Lost}, false},
             {"no network", 4, false, 500, {State::Offline}, false},
             {"forgotten", 4, true, 404, {State::Lost}, false},
             {"the time is up", 90, true, 404, {}, true},
             {"the time is up, and there is no network", 90, false, 500, {State::Lost}, false},
         }) {
        SCOPED_TRACE(test.Name);
        ServerRoom room;
        bool isForgotten = false;
        const auto forgotten =
            room.Room.Bus->Subscribe<Room::RoundForgottenEvent>([&](const auto&) { isForgotten = true; });
        room.StartServerRound();
        room.Room.Game.Step(1);
        room.Server->Refusal = test.Refusal;
        // Spelled out instead of calling Pause, because the network has to change while the app is
        // paused.
        room.Pauses->Paused().Raise();
        room.Network->Set(test.HasNetwork);
        room.Room.Game.Clock->Advance(Seconds(test.PauseSeconds));
        room.Pauses->Resumed().Raise(static_cast<float>(test.PauseSeconds));
        // Long enough for a sync to be sent and answered, but too short for a retry.
        room.Room.Game.Step(0.1);
        auto expected = test.States;
        expected.insert(expected.begin(), State::Backgrounded);
        EXPECT_EQ(room.States, expected);
        // Has to come before the check of the exit, because it turns a round that is still offline
        // into a lost one. The states were compared before that, so they end with Offline.
        EXPECT_EQ(room.EndsWithResults(), test.HasResults);
        EXPECT_EQ(room.IsExitRequested(), !test.HasResults);
        // A 404 for a round whose time is up isn't announced as forgotten.
        EXPECT_EQ(isForgotten, test.Refusal == 404 && !test.HasResults);
    }
}

// The request from before the pause would have timed out during it, whatever the server would say now.
TEST(RoundConnectionTests, WhatWasAskedBeforeAPauseCostsNoRound) {
    ServerRoom room;
    room.StartServerRound();
    room.Server->IsSilent = true;
    // The sync at 2 seconds is under way and would time out at 5.
    room.Room.Game.Step(2.5);
    ASSERT_THAT(room.Server->Cursors, SizeIs(1));
    room.Server->IsSilent = false;
    // Longer than the timeout of 30 seconds, so a single failure reported after it would lose the
    // round.
    room.Pause(40);
    // Goes past the moment when the old request would have timed out, to show that its failure
    // isn't counted.
    room.Room.Game.Step(4);
    EXPECT_THAT(room.States, ElementsAre(State::Backgrounded, State::Online));
    EXPECT_FALSE(room.IsExitRequested());
    const auto left = room.Balls->RemainingBalls().size();
    room.Room.Game.Step(6);
    EXPECT_LT(room.Balls->RemainingBalls().size(), left) << "The round goes on.";
}

TEST(RoundConnectionTests, TheBannerCountsDown) {
    ServerRoom room;
    room.Room.Root->Execute<ConnectionLostBannerController>();
    room.StartServerRound();
    room.Room.Game.Step(1);
    // The banner is inactive as long as all is well, so inactive children have to be searched too.
    const auto banner = room.Room.Layout->Place->Owner().AllInChildren<ConnectionLostBannerView>(true).at(0);
    const auto& text = banner->Owner().Find("_reconnectingLocalize")->Get<Label>()->Text;
    EXPECT_FALSE(banner->Owner().IsActiveSelf());
    room.Server->Refusal = 500;
    // The sixth ball is due after ten seconds.
    room.Room.Game.Step(1.5);
    EXPECT_TRUE(banner->Owner().IsActiveSelf());
    // The sync fails just after 2 seconds, when a little less than 8 are left until the sixth
    // ball. The fraction is cut off, and the deadline is much further away.
    EXPECT_THAT(text, HasSubstr("7"));
    room.Room.Game.Step(3);
    // The label was last refreshed just after 5 seconds, with a little less than 5 left.
    EXPECT_THAT(text, HasSubstr("4"));
    EXPECT_EQ(banner->OwnTransform().LocalScale().X, 1);
    room.Server->Refusal = 0;
    room.Network->Set(true);
    // Covers the frame for the answer and the 0.2 seconds in which the banner shrinks.
    room.Room.Game.Step(0.5);
    EXPECT_FALSE(banner->Owner().IsActiveSelf());

    room.Server->Refusal = 500;
    room.Network->Set(false);
    room.Room.Game.Step(1);
    EXPECT_TRUE(banner->Owner().IsActiveSelf());
    room.Server->Refusal = 404;
    room.Network->Set(true);
    // A single frame is too short for the shrinking, so this shows that a lost round hides the
    // banner at once.
    room.Room.Game.StepFrame();
    EXPECT_FALSE(banner->Owner().IsActiveSelf());
    EXPECT_TRUE(room.IsExitRequested());
}

}  // namespace Kavo::Bingo::RoundConnection
