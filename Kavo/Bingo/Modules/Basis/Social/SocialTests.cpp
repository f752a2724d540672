/*
 * Runs the social module in a test room, with a server answer, pauses and a user profile that the
 * tests control. Most tests go through the fixture's Start(), which queues named winners, then
 * move the game's clock and compare the boards and bingo counts that were announced meanwhile. The
 * others check the simulated players and their pictures, the filling of the room before the round,
 * and the welcome round.
 */
#include <gmock/gmock.h>

#include "Engine/Drawing/Picture.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Bingo/Modules/Basis/Social/PlayerJoinSimulator.h"
#include "Kavo/Bingo/Modules/Basis/Social/Players.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialModule.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialService.h"
#include "Kavo/Bingo/Modules/Basis/Social/WinnerScheduler.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Core/Round/RoundCompletionService.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/ApplicationPauseTracker.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/RoundTimerService.h"
#include "Kavo/Bingo/Testing/TestPauses.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Bingo/Testing/TestServerRound.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"
#include "Kavo/Features/UserProfile/Testing/TestUserProfile.h"

namespace Kavo::Bingo::Social {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::Field;
using testing::Ge;
using testing::IsEmpty;
using testing::Le;
using testing::SizeIs;

namespace {

// Stands for a running round with a ball every 3 seconds, so a round of 20 balls lasts 60 seconds.
class RoundInfo final : public Object, public Round::IBingoRoundInfoProvider {
public:
    const std::optional<Round::BingoRoundInfoModel>& InfoModel() const override { return _model; }
    bool IsActive() const override { return true; }
    std::string Id() const override { return "round"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Core; }

private:
    std::optional<Round::BingoRoundInfoModel> _model{{.BallIntervalSeconds = 3}};
};

// Reads the clock that WinnerScheduler compares its start time with, so Start(Now()) means that
// the round begins at this moment.
float Now() {
    return static_cast<float>(FrameClockOfProcess().Scaled());
}

}  // namespace

// The order of the fields matters. The room's setup function uses _server, _pauses and _profile,
// so they are declared before _room. The subscriptions come after the vectors they fill, and so
// are destroyed before them.
class SocialTests : public testing::Test {
protected:
    // Starts a round with winners at these seconds, named A, B, …
    void Start(const std::vector<int>& seconds, float startedAgo = 0) {
        Round::SyncRoundResponse answer;
        answer.WinnersDelta.emplace();
        for (int i = 0; i < static_cast<int>(seconds.size()); i++) {
            std::string name(1, static_cast<char>('A' + i));
            // With seconds {1, 2, 8} the third winner is C, with place 3 and the timestamp 1000 *
            // (100 + 8) = 108,000 ms. That is 8 s after the 100,000 ms that Setup() gets as the
            // round's start.
            answer.WinnersDelta->push_back(
                {i + 1, 1000 * (100 + seconds[static_cast<std::size_t>(i)]), {{.Id = name, .Name = name}}});
        }
        // The answer has to be there before Setup(), since Start() only starts the scheduler and
        // fetches no winners.
        _server->Answer = answer;
        _social->Setup(120, 100'000, static_cast<int>(seconds.size()));
        // Cleared before Start() and not after it, because Start() itself can already announce a
        // board when startedAgo is above zero.
        _boards.clear();
        _social->Start(Now() - startedAgo);
    }
    // The scheduler doesn't look at the event's contents, so the two numbers make no difference to
    // it.
    void Win() { _room.Bus->Publish(Room::BingoReceivedEvent{1, 1}); }

    const Ref<Round::TestServerRound> _server = Make<Round::TestServerRound>();
    const Ref<Round::TestPauses> _pauses = Make<Round::TestPauses>();
    const Ref<Features::UserProfile::TestUserProfile> _profile = Make<Features::UserProfile::TestUserProfile>();
    TestRoomScope _room{[this](ContainerBuilder& builder) {
        _profile->Name = "Me";
        builder.RegisterInstance(_profile).As<Features::UserProfile::IUserProfileService>();
        builder.RegisterInstance(_server).As<Round::ISyncRoundDataService>();
        builder.RegisterInstance(_pauses).As<Round::IApplicationPauseTracker>();
        builder.Register<RoundInfo>(Lifetime::Singleton).As<Round::IBingoRoundInfoProvider>();
        builder.RegisterFactory<Round::RoundStartFlowContext>(
            [](Resolver&) { return Make<Round::RoundStartFlowContext>(true, true); }, Lifetime::Singleton);
        Make<SocialModule>()->Load(builder);
        SocialModule::LoadAtBootstrap(builder);
    }};
    const Ref<IMockPlayerDataService> _players = _room.Resolve<IMockPlayerDataService>();
    const Ref<ISocialService> _social = _room.Resolve<ISocialService>();
    const Ref<IWinnerScheduler> _scheduler = _room.Resolve<IWinnerScheduler>();
    const Ref<IPlayerJoinSimulator> _joining = _room.Resolve<IPlayerJoinSimulator>();
    std::vector<std::string> _boards;
    // Each announced board becomes one string of names in board order: "ABC" is A, then B, then C.
    // Winners that are caught up together show as one string, not several.
    Subscription _updated = _social->LeaderboardUpdated().Subscribe([this](const std::vector<LeaderboardEntry>& board) {
        _boards.emplace_back();
        for (const auto& entry : board) {
            _boards.back() += entry.Player.Name;
        }
    });
    std::vector<int> _bingosLeft;
    Subscription _left = _room.Bus->Subscribe<Room::BingosLeftChangedEvent>(
        [this](const auto& event) { _bingosLeft.push_back(event.BingosLeft); });
};

TEST_F(SocialTests, SimulatedPlayersKeepTheirLooks) {
    auto players = _players->CreateMockPlayers(3);
    auto again = _players->CreateMockPlayers(3);
    for (std::size_t i = 0; i < 3; i++) {
        EXPECT_EQ(players[i].Id, std::to_string(i));
        EXPECT_EQ(players[i].AvatarId, again[i].AvatarId);
        EXPECT_EQ(players[i].Country, again[i].Country);
        // With three players, comparing each with the next, and the last with the first, covers
        // every pair.
        EXPECT_NE(players[i].Name, players[(i + 1) % 3].Name);
    }
    auto avatars = _players->CreateMockAvatars(19);
    // unique() compares only neighbours, so equal avatars have to be sorted next to each other
    // first. It returns the leftover tail, which is empty if all 19 differ.
    std::ranges::sort(avatars);
    EXPECT_THAT(std::ranges::unique(avatars), IsEmpty());
    EXPECT_THAT(_players->CreateMockAvatars(25), SizeIs(25));
    EXPECT_EQ(_players->GetAppearance(_players->MainPlayer().Id), (PlayerAppearance{"Avatar1", "tambo", "embedded"}));
    _profile->FacebookId = "42";
    // The id is set before this new service is made, so the check doesn't depend on when a service
    // reads the profile.
    EXPECT_EQ(Make<MockPlayerDataService>(_profile)->MainPlayer().AvatarId, "42");
}

TEST_F(SocialTests, EveryoneHasPictures) {
    const SocialAssetPathProvider paths;
    for (const auto& id : Features::UserProfile::UserProfileAvatarIds::All()) {
        // The id is added to the message, since the loop would otherwise not tell whose picture is
        // missing.
        EXPECT_TRUE(PictureStore::Shared().Find(paths.GetAvatarPath(id))) << id;
    }
    for (const auto& id : Features::UserProfile::UserProfileCountryIds::All()) {
        EXPECT_TRUE(PictureStore::Shared().Find(paths.GetFlagPath(id))) << id;
    }
}

TEST_F(SocialTests, MockWinnersComeAfterAWhile) {
    EXPECT_THAT(_players->CreateMockWinners(0, 0, 100), IsEmpty());
    EXPECT_THAT(_players->CreateMockWinners(-1, 0, 100), IsEmpty());
    // A round of 25 s is too short for simulated winners: the first one may come only after 25 s.
    EXPECT_THAT(_players->CreateMockWinners(5, 0, 25), IsEmpty());
    auto winners = _players->CreateMockWinners(40, 1000, 60);
    EXPECT_THAT(winners, SizeIs(40));
    // The start of 1,000 ms plus 25 s gives the lower bound of 26,000, and plus the full 60 s the
    // upper bound of 61,000.
    EXPECT_THAT(winners, Each(Field(&Round::WinnerEventDataModel::TimestampMs, AllOf(Ge(26'000), Le(61'000)))));
    EXPECT_TRUE(std::ranges::is_sorted(winners, {}, &Round::WinnerEventDataModel::TimestampMs));
    EXPECT_EQ(winners.back().Place, 40);
}

TEST_F(SocialTests, TheBoardShowsTheFirstThreeAndTheLatest) {
    Start({1, 2, 3, 4, 5});
    _room.Game.Step(5.5);
    // From the fifth winner on, the fourth position changes hands: E replaces D, while A, B and C
    // stay.
    EXPECT_THAT(_boards, ElementsAre("A", "AB", "ABC", "ABCD", "ABCE"));
    EXPECT_THAT(_bingosLeft, ElementsAre(4, 3, 2, 1, 0)) << "With the last one the round ends.";
    EXPECT_EQ(_social->PlayerWithFirstBingo()->Name, "A");
    EXPECT_TRUE(_social->PlayerWithMostDaubs());
}

TEST_F(SocialTests, ThePlayerTakesTheNextPlace) {
    Start({1, 2, 3, 10});
    _room.Game.Step(1.5);
    // Each win takes the front entry out of the queue. The first one, at 1.5 s, uses B's place 2,
    // and the second, at 2.5 s, uses C's place 3. So neither B nor C shows up when their seconds
    // pass, and only D's entry is left for the third win.
    Win();
    _room.Game.Step(1);
    Win();
    _room.Game.Step(1);
    EXPECT_THAT(_boards, ElementsAre("A", "AMe", "AMeMe"));
    EXPECT_EQ(_social->PlayerWithMostBingos()->Name, "Me");
    Win();
    EXPECT_THAT(_bingosLeft, ElementsAre(3, 2, 1, 0));
    Win();
    EXPECT_THAT(_bingosLeft, SizeIs(4)) << "All places are taken.";
}

TEST_F(SocialTests, PlayersWhoCantBeReadAreNotOnePlayer) {
    Round::SyncRoundResponse answer;
    // Places 1, 2 and 5 have empty profiles. Counted as one player they would have three bingos
    // and beat A, who has two.
    answer.WinnersDelta = {{1, 101'000, {}}, {2, 102'000, {}}, {3, 103'000, {{.Id = "A", .Name = "A"}}}};
    answer.WinnersDelta->push_back({4, 104'000, {{.Id = "A", .Name = "A"}}});
    answer.WinnersDelta->push_back({5, 105'000, {}});
    _server->Answer = answer;
    _social->Setup(120, 100'000, 5);
    _social->Start(Now());
    _room.Game.Step(6);
    EXPECT_EQ(_social->PlayerWithMostBingos()->Name, "A");
}

TEST_F(SocialTests, WhatWasMissedComesAtOnce) {
    Start({1, 2, 8, 9, 20, 30}, 5);
    // The round began 5 s ago, so A (1 s) and B (2 s) are overdue and come within Start(), as a
    // single board.
    EXPECT_THAT(_boards, ElementsAre("AB")) << "The round had begun.";
    _scheduler->Freeze();
    // This brings the round to 10 s. C (8 s) and D (9 s) fall due, but the frozen scheduler holds
    // them back until Unfreeze().
    _room.Game.Step(5);
    EXPECT_THAT(_boards, SizeIs(1));
    _scheduler->Unfreeze();
    EXPECT_THAT(_boards, ElementsAre("AB", "ABCD"));
    // The pause moves the round on to 20 s, when E is due. It takes one more frame, because the
    // scheduler catches up only in the frame after the app resumes.
    _pauses->Pause(10);
    _room.Game.StepFrame();
    EXPECT_THAT(_boards, ElementsAre("AB", "ABCD", "ABCE"));
    // The round is now just short of 30 s, so F isn't due yet. Stop() comes before that, and F
    // never appears.
    _room.Game.Step(9.5);
    EXPECT_THAT(_boards, SizeIs(3));
    _social->Stop();
    _room.Game.Step(2);
    EXPECT_THAT(_boards, SizeIs(3));
    _social->SetBingosLeft(-5);
    _social->SetBingosLeft(0);
    EXPECT_EQ(std::ranges::count(_bingosLeft, 0), 1);
}

// Wins that were missed during the pause must not end the round as if the player had been there.
TEST_F(SocialTests, ARoundThatIsOverAfterAPauseHasNoResults) {
    auto timer = Make<Round::RoundTimerService>(_pauses);
    auto exit = Make<Room::RoundExitService>();
    auto completion =
        Make<Round::RoundCompletionService>(timer, _room.Bus, exit, _room.Resolve<Round::IBingoRoundInfoProvider>(),
                                            Make<Round::AppPauseAwareDelay>(_pauses, _room.Game.Clock));
    bool hasEnded = false;
    auto ended = _room.Bus->Subscribe<Room::RoundEndedEvent>([&](const auto&) { hasEnded = true; });
    Start({30, 55});
    completion->Start({});
    timer->Start(60, Now());
    _room.Game.Step(5);
    // The round is now 95 s old but lasts only 60, and both winners (30 s and 55 s) are overdue.
    // If they were assigned before the timer noticed, the last one would bring the count to 0 and
    // end the round with results.
    _pauses->Pause(90);
    _room.Game.Step(1);
    EXPECT_FALSE(hasEnded);
    EXPECT_EQ(exit->Reason(), Room::RoundExitReason::RoundTimeOver);
    // These two were made by hand and not by the room's container, so the test stops them itself.
    completion->Stop();
    timer->Stop();
}

TEST_F(SocialTests, TheRoomFillsBeforeTheRound) {
    const PlayerJoinSimulationOptions normal{1.3f, 1.3f};
    std::vector<std::string> joining;
    auto joins = _joining->PlayerJoining().Subscribe([&](const std::string& avatar) { joining.push_back(avatar); });
    _joining->Setup(3, 2, normal);
    EXPECT_EQ(_joining->PlayersCount(), 0);
    auto simulation = _joining->SimulateAsync(normal, 0, {});
    _room.Game.Step(1.4);
    EXPECT_TRUE(simulation.IsFinished());
    EXPECT_THAT(joining, SizeIs(3));
    // The simulation only announces who is joining. The count moves with PlayerJoined(), so after
    // three announcements and one call it is 1.
    _joining->PlayerJoined();
    EXPECT_EQ(_joining->PlayersCount(), 1);
    EXPECT_EQ(_joining->BingosLeft(), 1);
    _joining->Complete();
    // The room is full after Complete(), and one more player doesn't raise the count above 3.
    _joining->PlayerJoined();
    EXPECT_EQ(_joining->PlayersCount(), 3);

    _joining->Setup(10, 7, {0.25f, 1.3f});
    EXPECT_EQ(_joining->PlayersCount(), 8) << "Whoever comes late finds a full room.";
    // Both expected counts fit the share of players present: 2 * 1 / 3 = 0.67 gives 1 above, and 7
    // * 8 / 10 = 5.6 gives 6 here.
    EXPECT_EQ(_joining->BingosLeft(), 6);

    // After a pause of the app all players are there.
    joining.clear();
    _joining->Setup(40, 20, normal);
    simulation = _joining->SimulateAsync(normal, 0, {});
    // No game time passes here: the pause alone finishes the simulation and fills the room. The
    // check for an empty list below shows that nobody was announced one by one.
    _pauses->Pause(1);
    EXPECT_TRUE(simulation.IsFinished());
    EXPECT_EQ(_joining->BingosLeft(), 20);
    _joining->Setup(40, 20, normal);
    EXPECT_TRUE(_joining->SimulateAsync(normal, 0.1f, {}).IsFinished());
    EXPECT_EQ(_joining->PlayersCount(), 40);
    EXPECT_THAT(joining, IsEmpty());
    _joining->Setup(0, 0, normal);
    EXPECT_EQ(_joining->PlayersCount(), 0);
}

TEST_F(SocialTests, TheRoundMovesThem) {
    auto place = SceneObject::Create("Room", &_room.Layout->Place->Owner());
    _room.Layout->Animator = place->Add<ScreenConstructAnimator>();
    auto controller = _room.Root->Execute<SocialModuleController>();
    Round::StartRoundDataModel round{.NumberOfPlayers = 12, .BingosLeft = 4};
    // 20 balls at the 3 s of RoundInfo make the round 60 s long.
    round.Balls.Sequence.resize(20);
    _room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(round)});
    EXPECT_EQ(_social->TotalBingosLeft(), 4);
    auto preparation = controller->RunPreRoundAsync({}, {});
    int joining = 0;
    auto joins = _joining->PlayerJoining().Subscribe([&](const std::string&) { joining++; });
    _room.Game.Step(2);
    EXPECT_EQ(joining, 0) << "The room's screen isn't there.";
    // Players begin to join only now, as the preparation waits for the screen to be constructed.
    _room.Layout->Animator->SnapToConstructedState();
    _room.Game.Step(1.4);
    EXPECT_TRUE(preparation.IsFinished());
    EXPECT_GE(joining, 9);
    _room.Bus->Publish(Room::RoundStartedEvent{Now()});
    EXPECT_EQ(_joining->PlayersCount(), 12);
    // The test sets no winners on _server, so they are simulated, and those come after 25 s at the
    // earliest. At 24 s nobody has won; 37 s later, at 61 s, the round's time has passed and all
    // four have.
    _room.Game.Step(24);
    EXPECT_THAT(_bingosLeft, IsEmpty());
    _room.Game.Step(37);
    EXPECT_THAT(_bingosLeft, ElementsAre(3, 2, 1, 0)) << "Rounds of 20 balls last a minute.";
}

TEST_F(SocialTests, TheWelcomeRoundEndsWithTheSecondBingo) {
    auto welcome = Make<WelcomeRoundSocialService>(_room.Bus);
    // The 50 must have no effect: the count starts at 2, and the third win below is no longer
    // announced.
    welcome->Setup(0, 0, 50);
    welcome->Start(0);
    Win();
    Win();
    Win();
    EXPECT_THAT(_bingosLeft, ElementsAre(1, 0));
}

}  // namespace Kavo::Bingo::Social
