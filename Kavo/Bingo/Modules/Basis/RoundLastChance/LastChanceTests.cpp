/*
 * Plays the last chance in a simulated room: the tests open it, end the round, tap buttons and
 * cells, and let game time pass in steps. What they check is what a player or the rest of the room
 * would notice, such as daubed cells, balances, published uses, and whether the round's end has
 * finished. Time matters throughout, as taps, shots and flights only take effect while the game is
 * stepped. The last test leaves the room in the midst of it all.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoosterReleaseAnimator.h"
#include "Kavo/Bingo/Testing/TestLastChance.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::RoundLastChance {

using namespace BingoCards;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Counts the calls instead of playing animations. Its tasks are ready at once, so the chest adds
// no time to a release.
class Chest : public Component, public IFreeBoosterChestView {
public:
    Handle<RectTransform> RewardsOrigin() const override { return &OwnTransform(); }
    Task<> PlayRewardEnteringAnimationAsync(CancellationToken) override {
        Opened++;
        return ReadyTask();
    }
    Task<> CloseAfterReleaseAsync(CancellationToken) override {
        Closed++;
        return ReadyTask();
    }

    int Opened = 0;
    int Closed = 0;
};

constexpr auto Button = ActivityButton;

class LastChanceTests : public testing::Test, public LastChanceRoom {};

}  // namespace

TEST_F(LastChanceTests, ItShowsItsPanelAndClosesWhenNothingHappens) {
    std::vector<double> shown;
    auto subscription = _room.Bus->Subscribe<Room::LastChancePanelShownEvent>(
        [&](const auto&) { shown.push_back(FrameClockOfProcess().Scaled()); });
    // Without any activity that is ready, the last chance would end before its panel is shown.
    auto idle = Register(RoundLastChanceActivitySlotId::Slot2, Idle());
    OpenRoom();
    const double start = FrameClockOfProcess().Scaled();
    auto end = EndRoundAndWait();
    ASSERT_THAT(shown, SizeIs(1));
    // The panel comes after a delay, not together with the end of the round.
    EXPECT_GE(shown[0], start + 0.4);
    // Almost the whole 300 seconds pass before the report starts them again. 299 seconds later the
    // wait goes on, although 597 have passed in all, and 2 more exceed the new deadline.
    _room.Game.Step(298);
    _room.Resolve<ILastChanceActivityLocksHandler>()->ReportLastChanceActivated();
    _room.Game.Step(299);
    EXPECT_FALSE(end.IsFinished()) << "Who tries to use something has the whole time again.";
    _room.Game.Step(2);
    ASSERT_TRUE(end.IsFinished());
    EXPECT_TRUE(Outcome<bool>(end.State()).Value());
}

TEST_F(LastChanceTests, AFailureLeadsToTheResultsToo) {
    const Annalo::CapturedLog log;
    // Has no co_await, so it is no coroutine and throws right at the call. The controller has to
    // turn that into a failed task as well.
    auto fail = [](const auto&...) -> Task<> { throw InvalidOperationError("It is broken."); };
    bool ran = false;
    auto broken = Register(RoundLastChanceActivitySlotId::Slot2, {fail, [&](const auto&) {
                                                                      ran = true;
                                                                      return ReadyTask();
                                                                  }});
    // Initializes well, so it gets as far as running and completing, and fails in both.
    auto failing = Register(RoundLastChanceActivitySlotId::Slot3, {Idle().InitializeAsync, fail, fail});
    // The refused registration leaves the first one in its slot, so the failing activity still
    // takes part.
    EXPECT_THROW((void)Register(RoundLastChanceActivitySlotId::Slot3, Idle()), ArgumentError);
    OpenRoom();
    auto end = EndRoundAndWait();
    ASSERT_TRUE(end.IsFinished());
    EXPECT_TRUE(Outcome<bool>(end.State()).Value());
    EXPECT_FALSE(ran) << "What has no button is left out.";
    // One line each for the initialization in Slot2 and for the execution and the completion in
    // Slot3. The refused registration is thrown to its caller and not logged.
    EXPECT_THAT(log.Lines(), SizeIs(3));
}

TEST_F(LastChanceTests, WithoutABingoLeftThereIsNone) {
    for (const auto& card : Cards) {
        // Takes the bingos that the card has left, so that no card can win any more.
        card->CompleteBingoPatterns({BingoPattern({0}, 0), BingoPattern({1}, 0), BingoPattern({2}, 0)});
    }
    bool started = false;
    auto subscription = _room.Bus->Subscribe<Room::LastChanceStartedEvent>([&](const auto&) { started = true; });
    OpenRoom(RoomWithCannon());
    _room.Game.Step(0.1);
    // No step is needed after the end of the round: the controller returns before it publishes the
    // start, and the phase completes at once.
    EXPECT_TRUE(EndRound().IsFinished());
    EXPECT_FALSE(started);
}

TEST_F(LastChanceTests, WhoeverHasWonNothingIsAskedBeforeHeLeaves) {
    OpenRoom(RoomWithCannon());
    auto end = EndRoundAndWait();
    auto leave = [&] {
        _room.Game.Tap("ExitButton");
        _room.Game.Step(0.5);
        return end.IsFinished();
    };
    // The first try to leave brings the question, and the player stays.
    EXPECT_FALSE(leave());
    EXPECT_EQ(_question->Asked, 1);
    _wallet->Set(SkuId::Coins, 100);
    // The answer now takes longer than the half second that leave() waits, so the tap on the
    // button falls into the time when the question is open.
    _question->ThinkingSeconds = 1;
    EXPECT_FALSE(leave());
    _room.Game.Tap(Button);
    EXPECT_EQ(_wallet->GetBalance(SkuId::Coins), 100) << "His answer might end what he pays for.";
    // Lets the answer arrive before the next part begins.
    _room.Game.Step(1);
    {
        // Held until the end of the block, as if an activity were playing.
        auto lock =
            _room.Resolve<ILastChanceActivityLocksHandler>()->TryLockActivity(RoundLastChanceActivitySlotId::Slot3);
        // The lock isn't bound to a slot: another one is refused, too, and gets an empty
        // subscription, which is false.
        EXPECT_FALSE(
            _room.Resolve<ILastChanceActivityLocksHandler>()->TryLockActivity(RoundLastChanceActivitySlotId::Slot2));
        EXPECT_FALSE(leave());
        EXPECT_EQ(_question->Asked, 2) << "Not while something plays.";
    }
    // From now on there is something won, so leaving needs no question and the count stays at 2.
    _room.Bus->Publish(Room::BingoReceivedEvent{1, 1});
    EXPECT_TRUE(leave());
    EXPECT_EQ(_question->Asked, 2);
}

TEST_F(LastChanceTests, TheCannonHitsACellOfEachCard) {
    _wallet->Set(SkuId::Coins, 130);
    _wallet->Set(SkuId::FreeLastChanceCannon, 1);
    OpenRoom(RoomWithCannon());
    auto end = EndRoundAndWait();
    _room.Game.Tap(Button);
    // The second tap comes while the first shot is under way and must not start or pay another. If
    // it did, the balances and the two uses below wouldn't fit.
    _room.Game.Tap(Button);
    EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), 0);
    _room.Game.Step(4);
    // One shot daubs a cell on each of the two cards, so two shots make four.
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceCannon), SizeIs(2));
    EXPECT_FALSE(end.IsFinished());
    _room.Game.Tap(Button);
    _room.Game.Step(5);
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceCannon), SizeIs(4));
    // The free use goes first and costs no coins; the second shot takes 100 of the 130.
    EXPECT_EQ(_wallet->GetBalance(SkuId::Coins), 30) << "Of two prices the first counts.";
    EXPECT_THAT(_wallet->Reasons, ElementsAre("Cannon/round_1", "Cannon/round_2"));
    ASSERT_THAT(_uses, SizeIs(2));
    EXPECT_TRUE(_uses[0].IsFree);
    EXPECT_FALSE(_uses[1].IsFree);
    // Free and paid uses are counted together, starting from 1.
    EXPECT_EQ(_uses[1].ActivationNumber, 2);
    EXPECT_TRUE(end.IsFinished()) << "There are no more shots.";
}

TEST_F(LastChanceTests, AShotThatCantBePaidChangesNothing) {
    OpenRoom(RoomWithCannon());
    auto end = EndRoundAndWait();
    auto tryToShoot = [&] {
        _room.Game.Tap(Button);
        _room.Game.Step(4);
        EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceCannon), IsEmpty());
        EXPECT_THAT(_uses, IsEmpty());
        EXPECT_FALSE(end.IsFinished());
    };
    // Nothing was put into the wallet, so the tap must neither shoot nor end the last chance.
    tryToShoot();
    const Annalo::CapturedLog log;
    // Gives the module other room data, with which the next try gets as far as consuming and fails
    // there, as the log shows.
    _room.Resolve<LastChanceActivityInfo<LastChanceCannon::LastChanceCannonModule>>()->Collect(RoomWithCannon(0), {});
    tryToShoot();
    EXPECT_THAT(log.Lines(), Contains("ERROR|ErrorHandler|Unable to consume shot resources"));
    // Even after a failed payment, another tap daubs nothing and the last chance stays open.
    tryToShoot();
}

// Free uses that the round has brought are used first, and what is left of them is a reward.
TEST_F(LastChanceTests, ModesWithoutAPriceHaveTheirFreeUses) {
    auto modules = RoomWithCannon();
    // With no cost there is nothing to buy, so only free uses allow a shot.
    modules.Cannon->Cost.reset();
    OpenRoom(modules);
    auto cannon = _room.Resolve<LastChanceCannon::ILastChanceCannonService>();
    auto rewards = _room.Resolve<Round::IRoundRewardsService>();
    EXPECT_FALSE(cannon->EnsureCanUse());
    _wallet->Set(SkuId::FreeLastChanceCannon, 1);
    _room.Bus->Publish(Room::InRoundRewardGrantedEvent{.Amount = 2, .SkuId = SkuId::FreeLastChanceCannon});
    // One from the wallet and two from the round.
    EXPECT_EQ(cannon->FreeUses().Value(), 3);
    EXPECT_TRUE(cannon->EnsureCanUse() && cannon->TryPay());
    // The round's uses go first: the wallet still has its 1, and of the round's 2 one is left as
    // an unused reward.
    EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), 1);
    EXPECT_EQ(SkuExtensions::GetAmount(rewards->GetUnusedFreeBoosterRewards()->Skus.at(0)), 1);
    // The second payment takes the last use of the round and the third the one in the wallet.
    EXPECT_TRUE(cannon->TryPay() && cannon->TryPay());
    EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), 0);
    EXPECT_FALSE(rewards->GetUnusedFreeBoosterRewards());
    // A refused payment isn't counted, so the number of uses stays at 3.
    EXPECT_FALSE(cannon->TryPay());
    EXPECT_EQ(cannon->UsedCount(), 3);

    // The first grant alone reaches the largest int, so the second would overflow a plain sum. The
    // count has to stay at the maximum.
    constexpr int most = std::numeric_limits<int>::max();
    for (int i = 0; i < 2; i++) {
        _room.Bus->Publish(Room::InRoundRewardGrantedEvent{.Amount = most, .SkuId = SkuId::FreeLastChanceCannon});
    }
    EXPECT_EQ(cannon->FreeUses().Value(), most);
}

TEST_F(LastChanceTests, AWildDaubGoesWhereThePlayerTaps) {
    _wallet->Set(SkuId::Coins, 500);
    // Daubed beforehand, so this cell must not be offered as a target later.
    Cards[0]->Cells()[3]->Daub(DaubSource::Player, true);
    OpenRoom(RoomWithWildDaubs(), 3);
    auto end = EndRoundAndWait();
    _room.Game.Tap(Button);
    EXPECT_EQ(_room.Vibration->Pulses, 1) << "The press is felt.";
    _room.Game.Step(1);
    // The tap on the button only starts the choice; coins are taken once a cell is chosen.
    EXPECT_EQ(_wallet->GetBalance(SkuId::Coins), 500) << "He pays when he has chosen.";
    auto cell = [this](std::size_t card, std::size_t index) {
        return dynamic_cast<TestCellView*>(Cards[card]->Cells()[index]->View().Get());
    };
    EXPECT_FALSE(cell(0, 3)->IsTappable());
    ASSERT_TRUE(cell(1, 7)->IsTappable());
    cell(1, 7)->Clicked().Raise();
    // A second choice right after the first has to be ignored. Cell 8 stays without a daub, and a
    // single use is paid.
    cell(1, 8)->Clicked().Raise();
    EXPECT_FALSE(cell(1, 8)->IsTappable());
    _room.Game.Step(3);
    // The daub names the card by its id, 2, which is the second in the list.
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceWildDaubs), ElementsAre(CardCellData{2, 7}));
    // One wild daub costs 200 of the 500 coins.
    EXPECT_EQ(_wallet->GetBalance(SkuId::Coins), 300);
    ASSERT_THAT(_uses, SizeIs(1));
    EXPECT_EQ(_uses[0].Type, Room::LastChanceActivationType::Wild);

    // A bingo ends the last chance.
    _room.Game.Tap(Button);
    _room.Game.Step(1);
    cell(0, 7)->Clicked().Raise();
    // Arrives right after the choice, while the second daub is still being played.
    _room.Bus->Publish(Room::BingoReceivedEvent{1, 1});
    _room.Game.Step(4);
    EXPECT_TRUE(end.IsFinished());
}

// Neither a timeout nor a view that is gone takes away the daub.
TEST_F(LastChanceTests, WhatWasPaidForIsDaubed) {
    const Annalo::CapturedLog log;
    _wallet->Set(SkuId::Coins, 1000);
    auto modules = RoomWithCannon();
    modules.WildDaub = RoomWithWildDaubs().WildDaub;
    OpenRoom(modules, 5);
    auto end = EndRoundAndWait();
    std::size_t wildDaubs = 0;
    // Each shot loses its view at another moment, once soon after the choice and once later.
    for (const double shotSeconds : {0.1, 0.8}) {
        _room.Game.Tap("LastChanceWildDaubsView/_activateButton");
        // Uses up nearly all of the timer's 300 seconds before the player chooses, so that the
        // shot plays around the deadline.
        _room.Game.Step(299.5);
        // The cell moves on by one each time, as the one before has been daubed.
        dynamic_cast<TestCellView&>(*Cards[1]->Cells()[7 + wildDaubs]->View()).Clicked().Raise();
        _room.Game.Step(shotSeconds);
        // Destroys the view that plays the shot. The daub has been paid for and must come without
        // it.
        Destroy(&_room.Layout->Panel->FindInChildren<LastChanceWildDaubs::ArcherView>()->Owner());
        _room.Game.Step(2);
        EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceWildDaubs), SizeIs(++wildDaubs));
    }
    std::size_t shots = 0;
    for (const double shotSeconds : {0.2, 0.8, 1.6}) {
        _room.Game.Tap("LastChanceCannonView/_activateButton");
        _room.Game.Step(shotSeconds);
        Destroy(&_room.Layout->Panel->FindInChildren<LastChanceCannon::CannonShotView>()->Owner());
        _room.Game.Step(3);
        // A shot daubs a cell on each card, so the three make 2, 4 and 6.
        EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceCannon), SizeIs(2 * ++shots));
    }
    // Two wild daubs and three shots have used up the five that the room was opened with.
    EXPECT_TRUE(end.IsFinished());
}

TEST_F(LastChanceTests, FreeBoostersFlyFromTheChestToTheirButtons) {
    auto flights = _room.Resolve<Room::IFreeBoosterFlightTracker>();
    auto targets = _room.Resolve<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry>();
    auto chest = SceneObject::Create("Chest", &_room.Layout->Place->Owner())->Add<Chest>();
    auto button = Instantiate(Assets::Load<Template<LastChanceButtonView>>(
                                  "BingoRoom/Prefabs/RoomPlugins/LastChanceCannon/LastChanceCannonView"),
                              &_room.Layout->Place->Owner());
    // Only the cannon's boosters get a target to fly to; the wild daub has none and must not hold
    // up the release.
    auto registration = targets->RegisterSkuTargetView(SkuId::FreeLastChanceCannon, button);
    bool isRevealed = false;
    auto animator = Make<LastChanceFreeBoosterReleaseAnimator>(
        chest, targets, _room.Resolve<IA2BPresetProvider>(), _room.Resolve<IA2BFlyingPrefabProvider>(),
        _room.Resolve<ICameraProvider>(), [&](const auto&) { isRevealed = true; });
    std::vector boosters{SkuExtensions::Create(SkuId::FreeLastChanceCannon, 2),
                         SkuExtensions::Create(SkuId::FreeLastChanceWildDaubs, 1)};
    auto release = animator->PlayAsync({{boosters}, flights->TrackFlights(boosters)}, {});
    // Revealed within the call to PlayAsync, before any frame has passed.
    EXPECT_TRUE(isRevealed);
    // Both count as pending until they land, so a button can hold back its number for that long.
    EXPECT_EQ(flights->GetPendingCount(SkuId::FreeLastChanceCannon), 2);
    _room.Game.Step(4);
    EXPECT_TRUE(release.IsFinished());
    // Covers the wild daub as well: a booster without a button must not stay pending forever.
    EXPECT_FALSE(flights->HasPending());
    // The chest opens once for the cannon's entry, not once for each of its two boosters.
    EXPECT_EQ(chest->Opened, 1) << "The other one has no button.";
    EXPECT_EQ(chest->Closed, 1);
}

TEST_F(LastChanceTests, TheButtonTellsWhatTheNextUseCosts) {
    _wallet->Set(SkuId::Coins, 500);
    _wallet->Set(SkuId::FreeLastChanceWildDaubs, 1);
    OpenRoom(RoomWithWildDaubs(), 3);
    auto end = EndRoundAndWait();
    const auto shown = [this] {
        std::vector<std::string> names;
        // The names come out in this order, whatever the order in the scene, so the expectations
        // can list them exactly.
        for (const char* name : {"_freeLabel", "_freeUsesCountBadge", "_price", "_lastTryLabel"}) {
            if (_room.Game.World->Find(name)->IsActiveInHierarchy()) {
                names.emplace_back(name);
            }
        }
        return names;
    };
    // Plays one whole use: press, choose a cell, and wait until the panel can be read again.
    const auto use = [this](std::size_t cell) {
        _room.Game.Tap(Button);
        _room.Game.Step(1);
        dynamic_cast<TestCellView&>(*Cards[1]->Cells()[cell]->View()).Clicked().Raise();
        _room.Game.Step(4);
    };
    // The one free use is shown with its count instead of a price.
    EXPECT_THAT(shown(), ElementsAre("_freeLabel", "_freeUsesCountBadge"));
    use(7);
    EXPECT_THAT(shown(), ElementsAre("_price"));
    use(8);
    // Two of the three uses are spent, so the next is announced as the last; 300 coins are left
    // for it.
    EXPECT_THAT(shown(), ElementsAre("_price", "_lastTryLabel"));
}

// The archer comes up from below, and stands in its place once it shoots.
TEST_F(LastChanceTests, TheArcherIsSeenHoweverQuickThePlayerChooses) {
    _wallet->Set(SkuId::Coins, 500);
    OpenRoom(RoomWithWildDaubs());
    auto end = EndRoundAndWait();
    _room.Game.Tap(Button);
    _room.Game.Step(0.1);
    const auto archer = _room.Game.World->Find("Figure");
    // After a tenth of a second the figure is still far below its place.
    EXPECT_LT(archer->OwnTransform().LocalPosition().Y, -100);
    // The choice comes before the archer has arrived, so the rest of the way has to be covered
    // before the shot.
    dynamic_cast<TestCellView&>(*Cards[1]->Cells()[7]->View()).Clicked().Raise();
    _room.Game.Step(0.5);
    EXPECT_FLOAT_EQ(archer->OwnTransform().LocalPosition().Y, 0);
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceWildDaubs), IsEmpty()) << "The arrow is on its way.";
    _room.Game.Step(2);
    EXPECT_THAT(CellsDaubedBy(DaubSource::LastChanceWildDaubs), SizeIs(1));
}

// Leaves the room at each frame, in the midst of shots and flights. The end of the game finds what is left behind.
TEST(LeftLastChanceTests, LeavesNothingBehind) {
    for (const char* button : {"LastChanceCannonView", "LastChanceWildDaubsView"}) {
        SCOPED_TRACE(button);
        // Each run builds a new room, so what one leaves behind can't hide in the next.
        BreakIn::AtEachFrame([&](BreakIn& breakIn) {
            LastChanceRoom room;
            room._wallet->Set(SkuId::Coins, 500);
            auto modules = RoomWithCannon();
            modules.WildDaub = RoomWithWildDaubs().WildDaub;
            room.OpenRoom(modules);
            // Leaving means disposing the root and then the scope, while tasks of the last chance
            // may still be waiting.
            breakIn.With(room._room.Game, [&] {
                room._room.Root->Dispose();
                room._room.Scope->Dispose();
            });
            auto end = room.EndRound();
            // Tells whether the room is still there, so that nothing is tapped after it has been
            // left. Seven frames of 0.15 make about one second.
            auto step = [&](int frames) {
                for (int i = 0; i < frames; i++) {
                    room._room.Game.StepFrame(0.15);
                }
                return !breakIn.Happened();
            };
            if (step(7)) {
                room._room.Game.Tap(std::string(button) + "/_activateButton");
                if (step(7)) {
                    dynamic_cast<TestCellView&>(*room.Cards[1]->Cells()[7]->View()).Clicked().Raise();
                }
            }
            // Runs on even after the break, so that whatever was wrongly left running gets frames
            // in which to show up.
            step(20);
            const auto& panel = *room._room.Layout->Panel;
            // Neither view may remain, whether the room was left during the shot or the shot has
            // ended by itself.
            EXPECT_FALSE(panel.FindInChildren<LastChanceCannon::CannonShotView>(true));
            EXPECT_FALSE(panel.FindInChildren<LastChanceWildDaubs::ArcherView>(true));
        });
    }
}

}  // namespace Kavo::Bingo::RoundLastChance
