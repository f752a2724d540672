/*
 * Plays the tutorial in a simulated room: cells are daubed, the controller is started, the round
 * is opened and ended, and time is stepped by hand between taps. What the player sees is read from
 * the spotlight's camera, the tooltip's object and the number of popups asked for. Further tests
 * publish room events directly, ask the modules whether they apply to a round, and tear the room
 * down at every frame.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimationModule.h"
#include "Kavo/Bingo/Modules/Plugins/CannonIntroRound/CannonIntroRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/CannonReminderRound/CannonReminderRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/WildDaubIntroRound/WildDaubIntroRoundModule.h"
#include "Kavo/Bingo/Testing/TestLastChance.h"
#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Presentation/PresentationInstaller.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"
#include "Kavo/Features/Ftue/FtueModules.h"
#include "Kavo/Features/Ftue/Testing/TestFtueProgress.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::LastChanceIntro {

using namespace RoundLastChance;
using CannonIntroRound::CannonIntroRoundModule;
using CannonReminderRound::CannonReminderRoundModule;
using Features::Ftue::TestFtueProgress;
using Features::RoomProgression::FtueDtoTutorial;
using testing::IsEmpty;
using testing::SizeIs;
using WildDaubIntroRound::WildDaubIntroRoundModule;

namespace {

// The tutorial of one module, in a room whose first card lacks one daub to a row.
template <class TModule>
class TutorialRoom : public LastChanceRoom {
public:
    // The spotlight and the finger come from their regular installers, so light and blocked taps
    // can be observed. Only the progress service is a test double, whose completed steps can be
    // read back.
    TutorialRoom()
        : LastChanceRoom([](ContainerBuilder& builder) {
              builder.Install<PresentationInstaller>();
              builder.Install<PointingFingerInstaller>();
              builder.Register<TestFtueProgress>(Lifetime::Singleton).As<Features::Ftue::IFtueProgressService>();
              InstallModules<RoundOverAnimation::RoundOverAnimationModule, TModule>(builder);
          }) {}

    void DaubRow() {
        // Daubs cells 0 to 3 of the first card, which leaves one cell to go. Without this call the
        // controller finds no winning cell and lights nothing.
        for (int cell = 0; cell < 4; cell++) {
            Cards[0]->Cells()[static_cast<std::size_t>(cell)]->Daub(BingoCards::DaubSource::Player, true);
        }
    }
    // Runs the tutorial's phase that has this order.
    Task<bool> RunPhase(int order) {
        // Phases are told apart by their order alone, and the first match runs. An unknown order
        // throws, so that a missing registration can't pass unnoticed.
        for (const auto& phase : _phases) {
            if (phase->Order() == order) {
                return phase->ExecuteAsync({});
            }
        }
        throw InvalidOperationError("There is no such phase.");
    }
    // Created before the round starts, because the phases listen to its events.
    const std::vector<Ref<Room::IRoundEndPhase>> _phases = _room.Scope->ResolveAll<Room::IRoundEndPhase>();

    // Searches the whole world by name, so nothing else in the room may be called "Body".
    bool HasTooltip() const { return static_cast<bool>(_room.Game.World->Find("Body")); }
    bool IsDark() { return _room.Resolve<ICameraProvider>()->SpotlightUI()->IsEnabled(); }
};

class CannonIntroRoom : public TutorialRoom<CannonIntroRoundModule> {
public:
    // Must come before OpenRoom: the controller learns of the round's data and cards only from
    // events, and would miss those published earlier.
    void StartIntro() {
        _room.Root->Execute<
            LastChanceIntroControllerOf<CannonIntroRoundModule, LastChanceCannon::ILastChanceCannonService>>();
    }
    // With 0 shots the button is there, but a press on it is refused.
    void OpenIntro(int shots = 2) {
        StartIntro();
        OpenRoom(RoomWithCannon(), shots);
    }
};

// The room is a class apart from the fixture, so that the last test can build a new one for each
// run.
class CannonIntroTests : public testing::Test, public CannonIntroRoom {};

}  // namespace

TEST_F(CannonIntroTests, OnlyTheCannonCanBeTappedUntilItHasHit) {
    DaubRow();
    StartIntro();
    auto modules = RoomWithCannon();
    // A second activity gives the room another button, which must not react while the cannon is
    // lit.
    modules.WildDaub = RoomWithWildDaubs().WildDaub;
    OpenRoom(modules);
    EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), 1);
    auto end = EndRound();
    // After 0.1 seconds the light is still coming up and the lock is held; 2 seconds later it is
    // up and the lock is free.
    _room.Game.Step(0.1);
    EXPECT_TRUE(_room.Resolve<ILastChanceActivityLocksHandler>()->IsActivityLocked());
    _room.Game.Step(2);
    EXPECT_FALSE(_room.Resolve<ILastChanceActivityLocksHandler>()->IsActivityLocked());
    EXPECT_TRUE(IsDark() && HasTooltip());
    // The tap doesn't reach the exit button, because the spotlight limits interaction to its
    // targets.
    _room.Game.Tap("ExitButton");
    EXPECT_EQ(_question->Asked, 0);
    EXPECT_FALSE(_room.Game.Tap("LastChanceWildDaubsView/_activateButton"));

    _room.Game.Tap("LastChanceCannonView/_activateButton");
    _room.Game.Step(0.5);
    EXPECT_TRUE(IsDark()) << "The shot is seen as well.";
    _room.Game.Step(4);
    EXPECT_THAT(CellsDaubedBy(BingoCards::DaubSource::LastChanceCannon), SizeIs(2));
    EXPECT_FALSE(IsDark() || HasTooltip());
    _room.Game.Tap("ExitButton");
    EXPECT_EQ(_question->Asked, 1);
    // A long wait without input must not close the last chance.
    _room.Game.Step(1000);
    EXPECT_FALSE(end.IsFinished()) << "Nobody is hurried.";
    EXPECT_TRUE(RunPhase(Room::RoundEndPhaseOrder::FtueComplete).IsFinished());
    EXPECT_TRUE(_room.Resolve<TestFtueProgress>()->IsStepCompleted(CannonIntroRoundModule::StepKey));
}

// Whatever goes wrong, the player can leave.
TEST_F(CannonIntroTests, TheLightGoesOutWhenThePressIsRefused) {
    const Annalo::CapturedLog log;
    DaubRow();
    OpenIntro(0);
    auto end = EndRound();
    _room.Game.Step(3);
    EXPECT_TRUE(IsDark());
    // Nothing takes the activity lock after this press, so ExpectUseAsync puts out the light a
    // frame later.
    _room.Game.Tap(ActivityButton);
    _room.Game.Step(1);
    EXPECT_FALSE(IsDark() || HasTooltip());
    _room.Game.Tap("ExitButton");
    EXPECT_EQ(_question->Asked, 1);
    // The phase finishes, but completes no step, since the activity was never used.
    EXPECT_TRUE(RunPhase(Room::RoundEndPhaseOrder::FtueComplete).IsFinished());
    EXPECT_THAT(_room.Resolve<TestFtueProgress>()->Completed, IsEmpty());
}

// The character may still bring a free shot, or have brought one already.
TEST_F(CannonIntroTests, AFreeShotIsGivenOnlyToWhoHasNone) {
    // In the fourth row nothing is owned, a shot is promised and 2 are won: the promise keeps the
    // balance at 0 at the start, and the 2 won shots, which don't enter the wallet, keep it at 0
    // at the end. In the third row the promise isn't kept, so the start of the last chance raises
    // 0 to 1.
    struct {
        int Owned;
        bool IsPromised;
        int Won;
        int AtTheStart;
        int AtTheEnd;
    } cases[]{{0, false, 0, 1, 1}, {3, false, 0, 3, 3}, {0, true, 0, 0, 1}, {0, true, 2, 0, 0}, {2, true, 0, 2, 2}};
    StartIntro();
    for (const auto& [owned, isPromised, won, atTheStart, atTheEnd] : cases) {
        SCOPED_TRACE(Text::Format("{0} {1} {2}", owned, isPromised, won));
        const auto cannon = _room.Resolve<LastChanceCannon::ILastChanceCannonService>();
        // One room serves all rows, so free uses left from the row before are spent first.
        // Otherwise they would count as this row's and hold back the gift.
        while (cannon->FreeUses().Value() > 0) {
            cannon->TryPay();
        }
        _wallet->Set(SkuId::FreeLastChanceCannon, owned);
        Round::StartRoundDataModel round;
        if (isPromised) {
            round.Character.emplace().Cycles = {{4, {{SkuExtensions::Create(SkuId::FreeLastChanceCannon, 1)}}}};
        }
        _room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(round)});
        EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), atTheStart);
        if (won > 0) {
            _room.Bus->Publish(Room::InRoundRewardGrantedEvent{.Amount = won, .SkuId = SkuId::FreeLastChanceCannon});
        }
        _room.Bus->Publish(Room::LastChanceStartedEvent{});
        EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), atTheEnd);
    }
}

// A player who has won something gets to his rewards even if the tutorial has nothing to show.
TEST_F(CannonIntroTests, TheRulesAreForThoseWhoCanWinAtOnce) {
    OpenIntro();
    // Runs the rules phase to its end and returns whether the round may go on. The 6 seconds leave
    // time for the animation or the hint.
    const auto run = [&] {
        auto phase = RunPhase(Room::RoundEndPhaseOrder::TamboTimeFtueRulesPopup);
        _room.Game.Step(6);
        EXPECT_TRUE(phase.IsFinished());
        return Outcome<bool>(phase.State()).Value();
    };
    EXPECT_FALSE(run()) << "Nothing was won, and nothing is near.";
    // A bingo on the second card is enough to go on, though no cell is near a win, so no popup is
    // asked for.
    Cards[1]->CompleteBingoPatterns({BingoPattern({1}, 0)});
    EXPECT_TRUE(run());
    EXPECT_EQ(_question->Asked, 0);
    auto end = EndRound();
    _room.Game.Step(3);
    EXPECT_FALSE(IsDark());
    _room.Game.Tap("ExitButton");
    EXPECT_EQ(_question->Asked, 1);
    // Now one daub would win, so the same phase opens the rules, which raise the count of popups
    // from 1 to 2.
    DaubRow();
    EXPECT_TRUE(run());
    EXPECT_EQ(_question->Asked, 2) << "Those are the rules.";
}

TEST_F(CannonIntroTests, WithoutACannonThereIsNoLight) {
    const Annalo::CapturedLog log;
    // A win is near here, so the missing cannon is the only reason for the dark to stay away. No
    // lock may remain either, or the wild daubs would be blocked.
    DaubRow();
    StartIntro();
    OpenRoom(RoomWithWildDaubs());
    auto end = EndRound();
    _room.Game.Step(3);
    EXPECT_FALSE(IsDark() || _room.Resolve<ILastChanceActivityLocksHandler>()->IsActivityLocked());
    _room.Game.Tap("ExitButton");
    EXPECT_EQ(_question->Asked, 1);
}

TEST(LastChanceIntroTests, ATutorialIsThereUntilItIsKnown) {
    using enum FtueDtoTutorial;
    struct {
        std::function<Ref<Room::IModuleCollector>(Ref<TestFtueProgress>)> Make;
        FtueDtoTutorial Tutorial;
        const char* StepKey;
        bool NeedsCannon;
    } cases[]{{&Make<TutorialRoundInfo<CannonIntroRoundModule>, Ref<TestFtueProgress>>, Cannon,
               "round_ftue_cannon_completed", true},
              {&Make<TutorialRoundInfo<CannonReminderRoundModule>, Ref<TestFtueProgress>>, CannonReminder,
               "round_ftue_cannon_reminder_completed", true},
              {&Make<TutorialRoundInfo<WildDaubIntroRoundModule>, Ref<TestFtueProgress>>, WildDaub,
               "round_ftue_wild_daub_completed", false}};
    // Each tutorial passes through the same steps: not collected without its entry in the round's
    // data, collected with it, not collected if the activity is missing, and not collected once
    // its step is complete. Progress is created anew for each, so no completed step carries over.
    for (const auto& each : cases) {
        SCOPED_TRACE(each.StepKey);
        const auto progress = Make<TestFtueProgress>();
        const auto info = each.Make(progress);
        auto room = each.NeedsCannon ? RoomWithCannon() : RoomWithWildDaubs();
        EXPECT_FALSE(info->Collect(room, {}).Collected);
        room.Ftue = Features::Ftue::CreateFtue({each.Tutorial});
        EXPECT_TRUE(info->Collect(room, {}).Collected);
        EXPECT_FALSE(info->Collect({.Ftue = room.Ftue}, {}).Collected) << "No round there would end.";
        progress->CompleteStep(each.StepKey);
        EXPECT_FALSE(info->Collect(room, {}).Collected);
    }
}

// Leaves the room at each frame, in the midst of the light and the shot. The end of the game finds what is left behind.
TEST(LeftCannonIntroTests, LeavesNothingBehind) {
    BreakIn::AtEachFrame([](BreakIn& breakIn) {
        CannonIntroRoom room;
        room.DaubRow();
        room.OpenIntro();
        breakIn.With(room._room.Game, [&] {
            // The root goes before the scope, so that the controllers stop while the services they
            // use still exist.
            room._room.Root->Dispose();
            room._room.Scope->Dispose();
        });
        auto end = room.EndRound();
        for (int i = 0; i < 30; i++) {
            // The tap comes after 14 frames of 0.15 seconds, that is 2.1 seconds, when the light
            // is up and presses count. All 30 frames make 4.5 seconds, which takes in part of the
            // shot. Once the room has been disposed of, there is no button left to tap.
            if (i == 14 && !breakIn.Happened()) {
                room._room.Game.Tap(ActivityButton);
            }
            room._room.Game.StepFrame(0.15);
        }
    });
}

}  // namespace Kavo::Bingo::LastChanceIntro
