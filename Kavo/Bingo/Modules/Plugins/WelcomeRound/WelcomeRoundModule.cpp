/*
 * Puts together the welcome round by registering its own versions of shared parts under the types
 * that the rest of the room asks for. The small classes here change one detail each and inherit or
 * implement the rest: the stamps, the target, the music and the animation at the end. The module's
 * controller runs the pointer during the round and records the tutorial step when the round ends.
 */
#include "Kavo/Bingo/Modules/Plugins/WelcomeRound/WelcomeRoundModule.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoStampAnimator.h"
#include "Kavo/Bingo/Modules/Basis/RoomTarget/RoomTargetModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/RoomModuleInstallController.h"
#include "Kavo/Bingo/Modules/Plugins/DaubPointer/DaubPointerController.h"
#include "Kavo/Bingo/Modules/Plugins/WelcomeRound/RoomTargetTutorialController.h"
#include "Kavo/Bingo/Modules/Plugins/WelcomeRound/WelcomeRoundEndPhases.h"

namespace Kavo::Bingo::WelcomeRound {

namespace {

// Shows the father and the daughter on the stamps in turn.
class WelcomeRoundBingoStampAnimator final : public BingoCards::BingoStampAnimator {
public:
    using BingoStampAnimator::BingoStampAnimator;

private:
    void SetStampVisual(const Handle<BingoCards::IBingoStampView>& stamp, const BingoCards::IBingoCard& card,
                        int bingoCount) override {
        // There may be no stamp to dress. Then the turn isn't used up, and the next stamp gets it.
        if (auto item = GetStampForVisual(stamp, card, bingoCount)) {
            // Hands over the old value and stores its opposite: the first stamp gets true, the
            // second false, the third true again.
            item->SetFtueVisual(std::exchange(_isFatherNext, !_isFatherNext));
        }
    }

    // Belongs to the animator and not to a card, so the turns go on from one card to the next.
    bool _isFatherNext = true;
};

// Leaves it to RoomTargetTutorialController to show the room's target.
class WelcomeRoundRoomTargetController final : public RoomTarget::RoomTargetController {
public:
    using RoomTargetController::RoomTargetController;

private:
    // Empty on purpose. The inherited version would show the target before the tutorial gets to
    // it.
    void ShowRoomTarget() override {}
};

// Differs from the usual music controller only in the cue that it names.
class WelcomeRoundBackgroundMusicController final : public Room::RoomBackgroundMusicController {
public:
    using RoomBackgroundMusicController::RoomBackgroundMusicController;

private:
    std::string MusicCueId() const override { return "WelcomeRoundMusic"; }
};

class WelcomeRoundOverAnimationAssetPathProvider final
    : public Object,
      public RoundOverAnimation::IRoundOverAnimationAssetPathProvider {
public:
    std::string RoundOverAnimationView() const override {
        return "BingoRoom/Prefabs/Ftue/WelcomeRoundOverAnimationView";
    }
};

}  // namespace

void WelcomeRoundModuleController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    // The subscription ends with the controller. The step is completed on the event itself,
    // without waiting for the end phases.
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndedEvent>(
        this, [](WelcomeRoundModuleController* self, const Room::RoundEndedEvent&) {
            self->_progress->CompleteStep(Features::Ftue::FtueStepKey::RoundFtueWelcomeCompleted);
        }));
}

Task<> WelcomeRoundModuleController::FlowAsync(CancellationToken token) {
    // As a number of milliseconds this is almost 25 days, so in practice the pointer stays until
    // the flow is cancelled, and may come back any number of times.
    constexpr int always = std::numeric_limits<int>::max();
    return ExecuteAndWaitResultAsync<DaubPointer::DaubPointerController>(
        {.ExtraDelayAfterDaubAlertMs = 4000, .HangDurationMs = always, .MaxShowCount = always}, std::move(token));
}

void WelcomeRoundModule::LoadAtBootstrap(ContainerBuilder& builder) {
    using Info = Room::ModuleInfo<WelcomeRoundModule>;
    Room::StartWithModule<WelcomeRoundModuleController, Info>(builder);
    // Registered as a pre-round task, so that the start of the round waits for it, and below also
    // started with the module, which gives it its lifetime.
    builder.Register<RoomTargetTutorialController>(Lifetime::Scoped).As<Round::IPreRoundTask>();
    Room::StartWithModule<RoomTargetTutorialController, Info>(builder);
    builder.Register<WelcomeRoundBingoStampAnimator>(Lifetime::Scoped).As<BingoCards::IBingoStampAnimator>();
    // Registered under the base class itself, as there is no interface between them. Whoever asks
    // for the base gets the version that doesn't show the target.
    builder.Register<WelcomeRoundRoomTargetController>(Lifetime::Transient).As<RoomTarget::RoomTargetController>();
    builder.Register<WelcomeRoundBackgroundMusicController>(Lifetime::Transient)
        .As<Room::RoomBackgroundMusicController>();
    builder.Register<WelcomeRoundOverAnimationAssetPathProvider>(Lifetime::Scoped)
        .As<RoundOverAnimation::IRoundOverAnimationAssetPathProvider>();
    // Both phases share one interface. This one says with Order() when its turn is, so its place
    // in this list doesn't decide that.
    builder.Register<WelcomeRoundDeconstructEndPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
    builder.Register<WelcomeRoundSummaryEndPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
}

}  // namespace Kavo::Bingo::WelcomeRound
