/*
 * Plays the chest of a round through a simulated room. The tests publish events on the room's bus
 * or start animations on its mediator, move the game's time on by hand, and then look at the
 * chest's animation state, its height, the exit buttons and the tasks that hold up the end of the
 * round. The lengths of the steps are chosen around the delays and slides of RoundChestWidgetView,
 * so a change there can break an expectation here. Where no step lies between an event and its
 * expectation, the effect has to come within the call itself.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Basis/RoundChest/RoundChestController.h"
#include "Kavo/Bingo/Modules/Basis/RoundChest/RoundChestModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceButtonView.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"

namespace Kavo::Bingo::RoundChest {

using Features::Chest::InRoundChest3DView;
using Features::SkuSystem::FlyingSkuTargetWidgetsRegistry;
using testing::Contains;
using testing::ElementsAre;

namespace {

// The members are initialized before the body of the constructor runs, so the container is
// complete by then, and the controller starts last. Tests use one ChestRoom for each room they
// play.
struct ChestRoom {
    explicit ChestRoom(int mode = 1) {
        // Has to come before the controller is executed, so that the controller finds this mode
        // from its start.
        _modes->Mode->Id = mode;
        // The new place is a child of the old one's owner. Its anchors span the last fifth of the
        // width and the lowest tenth of the height.
        Room.Layout->Place = &SceneObject::Create("Place", &Room.Layout->Place->Owner())->OwnTransform();
        Room.Layout->Place->SetAnchors({0.8f, 0}, {1, 0.1f});
        Controller = Room.Root->Execute<RoundChestControllerBase>();
        Room.Game.Step(0.1);
    }
    void StartRound() {
        // The chest slides in for 0.5 seconds after a delay of 0.1, so it has reached its place
        // when the step of one second ends.
        Room.Bus->Publish(Room::RoundStartedEvent{static_cast<float>(FrameClockOfProcess().Scaled())});
        Room.Game.Step(1);
    }
    // Returns the running animation without waiting for it. A test keeps the task to check when it
    // completes, or hands it to Forget.
    Task<> Grant(SkuId skuId, int amount = 2) {
        return Animations->AnimateAsync(Room::RewardGrantedAnimation{
            .Amount = amount,
            .Origin = &SceneObject::Create("Origin", &Room.Layout->Place->Owner())->OwnTransform(),
            .SkuId = skuId});
    }
    bool HasChest() const { return !Room.Layout->Place->Owner().AllInChildren<InRoundChest3DView>().empty(); }
    // Needs a started round: before that there is no chest, and at(0) throws.
    const InRoundChest3DView& Chest() const {
        return *Room.Layout->Place->Owner().AllInChildren<InRoundChest3DView>().at(0);
    }
    // An object that isn't found and one with an inactive parent both count as no exit, so hiding
    // the container is enough to make this false.
    bool HasExit(const char* face) const {
        auto content = Room.Game.World->Find(face);
        return content && content->IsActiveInHierarchy();
    }
    // Falls when HideAsync() moves the view below the screen, and is back at the old value after
    // ShowAsync().
    float Height() const { return View()->OwnTransform().AnchoredPosition().Y; }
    Handle<RoundChestWidgetView> View() const {
        return Room.Layout->Place->Owner().AllInChildren<RoundChestWidgetView>().at(0);
    }

    // Declared before Room, whose setup registers it. Room in turn stands before the services that
    // are resolved from it, and all of them are destroyed in the reverse order.
    const Ref<Features::Room::TestRoundModes> _modes = Make<Features::Room::TestRoundModes>();
    TestRoomScope Room{[this](ContainerBuilder& builder) {
        builder.RegisterInstance(_modes).As<Features::RoundModes::IRoundModesService>();
        builder.Register<FlyingSkuTargetWidgetsRegistry>(Lifetime::Singleton);
        // One instance under both types: the room's code tracks through the interface, and the
        // test reads Tracked from the same object.
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker, TestUiAnalytics>();
        builder.Install<A2BAnimationInstaller>();
        Make<RoundChestModule>()->Load(builder);
        RoundChestModule::LoadAtBootstrap(builder);
    }};
    const Ref<Room::IBingoRoomAnimationMediator> Animations = Room.Resolve<Room::IBingoRoomAnimationMediator>();
    const Ref<Room::IRoundEndTaskAwaiter> RoundEnd = Room.Resolve<Room::IRoundEndTaskAwaiter>();
    Ref<RoundChestControllerBase> Controller;
};

}  // namespace

TEST(RoundChestTests, StaysOpenUntilEverythingHasLanded) {
    ChestRoom room(3);
    EXPECT_FALSE(room.HasChest()) << "It comes with the round.";
    room.StartRound();
    EXPECT_TRUE(room.Chest().IsInState("IdleClosed"));

    auto coins = room.Grant(SkuId::Coins);
    // No button is registered for this booster here, so the chest is the only place it can fly to.
    auto gems = room.Grant(SkuId::FreeLastChanceCannon);
    room.Room.Game.Step(0.5);
    EXPECT_FALSE(coins.IsFinished());
    EXPECT_FALSE(room.Chest().IsInClosedIdleState());
    // Keeps the chest open longer than the rewards do. The task starts at 0.5 seconds and ends at
    // 6.5. The next check is at 5.5, with the rewards landed and the chest still open, and the
    // last one at 7.5, when it has had a second to close.
    auto drop = room.Room.Resolve<Room::IChestRewardsTaskAwaiter>()->AddTask(Delay(6));
    room.Room.Game.Step(5);
    EXPECT_TRUE(coins.Status() == TaskStatus::Completed && gems.Status() == TaskStatus::Completed)
        << "Without a button, boosters go into the chest too.";
    EXPECT_TRUE(room.Chest().IsInState("IdleOpen"));
    EXPECT_TRUE(room.RoundEnd->HasTasks());
    room.Room.Game.Step(2);
    EXPECT_TRUE(room.Chest().IsInState("IdleClosed"));
    EXPECT_FALSE(room.RoundEnd->HasTasks());
    // Two rewards share one opening, because a call that comes while the chest collects ends at
    // once.
    EXPECT_THAT(room.Room.Sounds->Played, Contains("InRoundChestOpen").Times(1));
    EXPECT_THAT(room.Room.Sounds->Played, Contains("InRoundChestClose").Times(1));
}

TEST(RoundChestTests, AnOpenOrMissingChestHoldsUpNobody) {
    ChestRoom room;
    // The chest hasn't entered the round yet.
    Forget(room.Animations->AnimateAsync(Room::BingoRewardGrantedAnimation{0}));
    room.Room.Game.Step(0.1);
    // A task added for a chest that isn't there would keep the round from ending.
    EXPECT_FALSE(room.RoundEnd->HasTasks());
    room.StartRound();
    // Whether the bingo opens the chest late or at once, a coin reaches the chest before that.
    for (auto animation : {Room::BingoRewardGrantedAnimation{0.1f}, Room::BingoRewardGrantedAnimation{0}}) {
        Forget(room.Animations->AnimateAsync(Room::BingoStampRewardEnteringAnimation()));
        Forget(room.Animations->AnimateAsync(animation));
        // 0.3 seconds are past both delays, 0.1 and 0, so the chest must have begun to open. The
        // second pass uses the same room, and so also shows that the chest opens again after
        // closing.
        room.Room.Game.Step(0.3);
        EXPECT_FALSE(room.Chest().IsInClosedIdleState());
        room.Room.Game.Step(2);
        EXPECT_TRUE(room.Chest().IsInState("IdleClosed"));
        EXPECT_FALSE(room.RoundEnd->HasTasks());
    }
}

TEST(RoundChestTests, BringsTheWayOutOfTheLastChance) {
    ChestRoom room;
    room.StartRound();
    EXPECT_FALSE(room.HasExit("_exitButton"));
    room.Room.Bus->Publish(Room::LastChanceStartedEvent{});
    // Just short of the view's delay of 0.45 seconds. The following step leads to 1.4 seconds,
    // well past the delay and the 0.35 seconds in which the button grows.
    room.Room.Game.Step(0.4);
    EXPECT_FALSE(room.HasExit("_exitButton"));
    room.Room.Game.Step(1);
    EXPECT_TRUE(room.Chest().IsInState("IdleTamboTime"));
    EXPECT_TRUE(room.HasExit("_giveUpButtonContent"));
    int exits = 0;
    // The subscription is kept in a variable, since it would end at once as a temporary.
    auto requested = room.Room.Bus->Subscribe<Room::RoundExitRequestedEvent>([&](const auto&) { exits++; });
    room.Room.Game.Tap("_exitButton");
    EXPECT_EQ(exits, 1);
    EXPECT_THAT(room.Room.Resolve<TestUiAnalytics>()->Tracked, ElementsAre("Room/Exit"));

    // An activity takes the chest's place. What it wins brings the chest back, but not yet the exit button.
    const float height = room.Height();
    room.Room.Bus->Publish(Room::LastChanceActivityStartedEvent{});
    room.Room.Game.Step(0.5);
    // The view moves down by 400 unless its template says otherwise, so 300 leaves some margin.
    EXPECT_LT(room.Height(), height - 300);
    // Turns the exit button from giving up to quitting, which shows only when the button is back.
    room.Room.Bus->Publish(Room::BingoReceivedEvent{1, 1});
    auto reward = room.Grant(SkuId::Coins);
    room.Room.Game.Step(0.5);
    EXPECT_FLOAT_EQ(room.Height(), height);
    EXPECT_FALSE(room.HasExit("_exitButton"));
    // No step follows, so the button has to be active as soon as the event is published, even if
    // it still has to grow.
    room.Room.Bus->Publish(Room::LastChanceActivityEndedEvent{false});
    EXPECT_TRUE(room.HasExit("_quitButtonContent"));
    EXPECT_FALSE(room.HasExit("_giveUpButtonContent"));

    // After the last activity only the results follow, so the chest stays away.
    room.Room.Bus->Publish(Room::LastChanceActivityStartedEvent{});
    room.Room.Game.Step(0.5);
    room.Room.Bus->Publish(Room::LastChanceActivityEndedEvent{true});
    room.Room.Game.Step(0.5);
    EXPECT_LT(room.Height(), height - 300);
    room.Room.Game.Step(5);
    // The hidden chest must not keep the reward's animation from ending.
    EXPECT_TRUE(reward.Status() == TaskStatus::Completed);
}

TEST(RoundChestTests, FreeBoostersFlyToTheirButtonsBeforeOneMayLeave) {
    ChestRoom room;
    room.StartRound();
    auto flights = room.Room.Resolve<Room::IFreeBoosterFlightTracker>();
    auto button = Instantiate(Assets::Load<Template<RoundLastChance::LastChanceButtonView>>(
                                  "BingoRoom/Prefabs/RoomPlugins/LastChanceCannon/LastChanceCannonView"),
                              &room.Room.Layout->Place->Owner());
    // Makes the button the target for this booster for as long as the subscription lives, here to
    // the end of the test.
    auto registration =
        room.Room.Resolve<FlyingSkuTargetWidgetsRegistry>()->RegisterSkuTargetView(SkuId::FreeLastChanceCannon, button);
    std::vector boosters{SkuExtensions::Create(SkuId::FreeLastChanceCannon, 2)};
    // Tracked before the last chance starts, so that the boosters are already pending when the
    // chest makes its transition.
    auto flight = flights->TrackFlights(boosters);
    room.Room.Bus->Publish(Room::LastChanceStartedEvent{});
    auto release = room.Animations->AnimateAsync(Room::LastChanceFreeBoostersReleaseAnimation{{boosters}, flight});
    // Without boosters the exit button would be there from 0.45 seconds on. That it is still
    // missing at 0.7 shows that it waits for them.
    room.Room.Game.Step(0.7);
    EXPECT_FALSE(room.HasExit("_exitButton"));
    room.Room.Game.Step(4);
    EXPECT_TRUE(release.Status() == TaskStatus::Completed);
    EXPECT_TRUE(room.HasExit("_exitButton"));
    EXPECT_TRUE(room.Chest().IsInState("IdleTamboTime"));

    auto won = room.Grant(SkuId::FreeLastChanceCannon, 1);
    // Checked without a step: the flight has to count as pending from the moment the reward is
    // granted, or the button could come too early.
    EXPECT_EQ(flights->GetPendingCount(SkuId::FreeLastChanceCannon), 1);
    room.Room.Bus->Publish(Room::BingoReceivedEvent{1, 1});
    EXPECT_FALSE(room.HasExit("_exitButton"));
    room.Room.Game.Step(3);
    EXPECT_TRUE(won.Status() == TaskStatus::Completed);
    EXPECT_FALSE(flights->HasPending());
    EXPECT_TRUE(room.HasExit("_exitButton"));
}

// Leaves the room some frames later each time. The end of the room finds what is left behind.
TEST(RoundChestTests, ARoomLeftAtAnyTimeLeavesNothingBehind) {
    for (int frames = 0; frames < 24; frames++) {
        ChestRoom room;
        // The calls share one supply of frames, and do nothing once it is used up. With 8 frames,
        // six pass before the reward and two after it, and the room ends right after the last
        // chance was announced. The events are published in any case.
        auto step = [&, left = frames](int count) mutable {
            for (; count > 0 && left > 0; count--, left--) {
                room.Room.Game.StepFrame(0.15);
            }
        };
        room.Room.Bus->Publish(Room::RoundStartedEvent{});
        step(6);
        Forget(room.Grant(SkuId::Coins, 1));
        Forget(room.Animations->AnimateAsync(Room::BingoRewardGrantedAnimation{0.3f}));
        step(4);
        room.Room.Bus->Publish(Room::LastChanceStartedEvent{});
        // At most 13 of the 23 frames are left here, so 100 stands for all the rest. The room is
        // then destroyed with whatever is still running.
        step(100);
    }
}

}  // namespace Kavo::Bingo::RoundChest
