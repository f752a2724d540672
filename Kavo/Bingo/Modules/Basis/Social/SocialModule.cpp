/*
 * Ties the social parts to the course of a round. Loaded round data sets up the winners and the
 * joining, the pre-round task plays the joins, the round's start fills the room and starts the
 * winners, and its end stops them. The two modules register the same controller and differ in the
 * services behind it.
 */
#include "Kavo/Bingo/Modules/Basis/Social/SocialModule.h"

#include "Kavo/Bingo/Modules/Basis/Social/PlayerJoinSimulator.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialService.h"
#include "Kavo/Bingo/Modules/Basis/Social/WinnerScheduler.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Bingo::Social {

void SocialModuleController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    using Self = SocialModuleController;
    UntilStopped(_roomEventBus->Subscribe<Room::RoundDataLoadedEvent>(this, &Self::OnRoundDataLoaded));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndedEvent>(this, &Self::OnRoundEnded));
}

void SocialModuleController::OnStop() {
    _social->Stop();
    Room::ModuleControllerBase::OnStop();
}

PlayerJoinSimulationOptions SocialModuleController::JoinOptions() const {
    using namespace Round::RoundStartTimingConfig;
    // The second value is the normal window in both cases. A normal start thus gives a ratio of 1
    // and a nearly empty room, a fast start a smaller ratio and more players from the beginning.
    return {_startFlow->IsFastStart() ? FastPlayerJoinWindowSeconds : NormalPlayerJoinWindowSeconds,
            NormalPlayerJoinWindowSeconds};
}

void SocialModuleController::OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event) {
    const auto& round = *event.RoundData;
    const auto& info = _roundInfo->InfoModel();
    // For example, 75 balls at 4 seconds each make 300 seconds. Without round info the duration is
    // 0, and then no winners are made up.
    const float duration = static_cast<float>(round.Balls.Sequence.size()) * (info ? info->BallIntervalSeconds : 0);
    _social->Setup(duration, round.StartRoundTs, round.BingosLeft);
    _joining->Setup(round.NumberOfPlayers, round.BingosLeft, JoinOptions());
}

Task<> SocialModuleController::RunPreRoundAsync(Round::PreRoundTaskContext context, CancellationToken token) {
    // Ends the work when either the caller cancels or this controller's lifetime is over.
    const CancellationSource running(token, LifetimeToken());
    // Joins wait for the screen to be built, since the joining window only starts to run inside
    // SimulateAsync().
    co_await _roomLayoutView->ScreenConstructAnimator()->WaitUntilConstructedAsync(running.Token());
    co_await _joining->SimulateAsync(JoinOptions(), context.PreRoundAppPauseSeconds, running.Token());
}

void SocialModuleController::OnRoundStarted(const Room::RoundStartedEvent& event) {
    // The joins may have been cut short, so the room is filled before the first winner can come.
    _joining->Complete();
    _social->Start(event.StartTimeSeconds);
}

// What both modules need. The controller is registered here as a pre-round task, and by each
// module once more as the controller that starts with it.
static void LoadPlayers(ContainerBuilder& builder) {
    builder.Register<SocialAssetPathProvider>(Lifetime::Scoped).As<ISocialAssetPathProvider>();
    builder.Register<MockPlayerDataService>(Lifetime::Scoped).As<IMockPlayerDataService>();
    builder.Register<SocialModuleController>(Lifetime::Scoped).As<Round::IPreRoundTask>();
}

void SocialModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadPlayers(builder);
    Room::StartWithModule<SocialModuleController, Room::ModuleInfo<SocialModule>>(builder);
    builder.Register<WinnerScheduler>(Lifetime::Scoped).As<IWinnerScheduler>();
    builder.Register<SocialService>(Lifetime::Scoped).As<ISocialService>();
    builder.Register<PlayerJoinSimulator>(Lifetime::Scoped).As<IPlayerJoinSimulator>();
}

void WelcomeRoundSocialModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadPlayers(builder);
    Room::StartWithModule<SocialModuleController, Room::ModuleInfo<WelcomeRoundSocialModule>>(builder);
    // These two take the places of SocialService and PlayerJoinSimulator. No IWinnerScheduler is
    // registered here, so a service that needs one can't simply be swapped in.
    builder.Register<WelcomeRoundSocialService>(Lifetime::Scoped).As<ISocialService>();
    builder.Register<PlayerJoinFtueSimulator>(Lifetime::Scoped).As<IPlayerJoinSimulator>();
}

}  // namespace Kavo::Bingo::Social
