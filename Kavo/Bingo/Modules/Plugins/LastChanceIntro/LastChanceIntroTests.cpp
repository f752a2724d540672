#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimationModule.h"
#include "Kavo/Bingo/Modules/Plugins/CannonIntroRound/CannonIntroRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/CannonReminderRound/CannonReminderRoundModule.h"
#include "Kavo/Bingo/Modules/Plugins/WildDaubIntroRound/WildDaubIntroRoundModule.h"
#include "Kavo/Bingo/Testing/TestLastChance.h"
#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Presentation/PresentationInstaller.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"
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
class TutorialFixture : public testing::Test, public LastChanceRoom {
protected:
    TutorialFixture()
        : LastChanceRoom([](ContainerBuilder& builder) {
              builder.Install<PresentationInstaller>();
              builder.Install<PointingFingerInstaller>();
              builder.Register<TestFtueProgress>(Lifetime::Singleton).As<Features::Ftue::IFtueProgressService>();
              InstallModules<RoundOverAnimation::RoundOverAnimationModule, TModule>(builder);
          }) {}

    void DaubRow() {
        for (int cell = 0; cell < 4; cell++) {
            Cards[0]->Cells()[static_cast<std::size_t>(cell)]->Daub(BingoCards::DaubSource::Player, true);
        }
    }
    // Of the phases there, that of the tutorial.
    Task<bool> RunPhase(int order) {
        for (const auto& phase : _room.Scope->ResolveAll<Room::IRoundEndPhase>()) {
            if (phase->Order() == order) {
                return phase->ExecuteAsync({});
            }
        }
        throw InvalidOperationError("There is no such phase.");
    }
    bool HasTooltip() const { return static_cast<bool>(_room.Game.World->Find("Body")); }
    bool IsDark() { return _room.Resolve<ICameraProvider>()->SpotlightUI()->IsEnabled(); }
};

class CannonIntroTests : public TutorialFixture<CannonIntroRoundModule> {
protected:
    void OpenIntro(int shots = 2) {
        _room.Root->Execute<
            LastChanceIntroControllerOf<CannonIntroRoundModule, LastChanceCannon::ILastChanceCannonService>>();
        OpenRoom(RoomWithCannon(), shots);
    }
};

}  // namespace

TEST_F(CannonIntroTests, OnlyTheCannonCanBeTappedUntilItHasHit) {
    DaubRow();
    OpenIntro();
    EXPECT_EQ(_wallet->GetBalance(SkuId::FreeLastChanceCannon), 1);
    auto end = EndRound();
    _room.Game.Step(0.1);
    EXPECT_TRUE(_room.Resolve<ILastChanceActivityLocksHandler>()->IsActivityLocked());
    _room.Game.Step(2);
    EXPECT_FALSE(_room.Resolve<ILastChanceActivityLocksHandler>()->IsActivityLocked());
    EXPECT_TRUE(IsDark() && HasTooltip());
    _room.Game.Tap("ExitButton");
    EXPECT_EQ(_question->Asked, 0);

    _room.Game.Tap(ActivityButton);
    _room.Game.Step(0.5);
    EXPECT_TRUE(IsDark()) << "The shot is seen as well.";
    _room.Game.Step(4);
    EXPECT_THAT(CellsDaubedBy(BingoCards::DaubSource::LastChanceCannon), SizeIs(2));
    EXPECT_FALSE(IsDark() || HasTooltip());
    _room.Game.Tap("ExitButton");
    EXPECT_EQ(_question->Asked, 1);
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
    _room.Game.Tap(ActivityButton);
    _room.Game.Step(1);
    EXPECT_FALSE(IsDark() || HasTooltip());
    _room.Game.Tap("ExitButton");
    EXPECT_EQ(_question->Asked, 1);
    EXPECT_TRUE(RunPhase(Room::RoundEndPhaseOrder::FtueComplete).IsFinished());
    EXPECT_THAT(_room.Resolve<TestFtueProgress>()->Completed, IsEmpty());
}

}  // namespace Kavo::Bingo::LastChanceIntro
