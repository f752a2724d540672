/*
 * Ties the ball service to the course of a round and registers what the usual ball caller needs.
 * The start of a round hands sequence, start time and interval to the service, and several events
 * can stop it again. Meanwhile the flow runs the widget and completes when that gives its result.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerModule.h"

#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerController.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallService.h"

namespace Kavo::Bingo::BallCaller {

void BallCallerModuleController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    using Self = BallCallerModuleController;
    UntilStopped(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndedEvent>(this, &Self::OnRoundEnded));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndGracePeriodStartedEvent>(this, &Self::OnGracePeriodStarted));
    UntilStopped(_exitService->ExitRequested().Subscribe(this, &Self::OnExitRequested));
}

void BallCallerModuleController::OnStop() {
    Room::ModuleControllerBase::OnStop();
    // The module can stop in the middle of a round. If an event has already stopped the service,
    // this call finds nothing running.
    _ballService->Stop();
}

Task<> BallCallerModuleController::FlowAsync(CancellationToken token) {
    co_await ExecuteAndWaitResultAsync<BallCallerController>(token);
    Complete();
}

void BallCallerModuleController::OnRoundStarted(const Room::RoundStartedEvent& event) {
    // The round data must be loaded and the info model filled by now, as both are used unchecked.
    // The start time lets BallService catch up when the round began earlier.
    _ballService->Start(_roundDataService->RoundData()->Balls.Sequence, event.StartTimeSeconds,
                        _infoProvider->InfoModel()->IntervalSeconds);
}

void LoadBallCallerCommon(ContainerBuilder& builder) {
    builder.Register<BallCallerAssetPathProvider>(Lifetime::Scoped)
        .As<IBallCallerAssetPathProvider, Room::IModulePreloadAssetPathProvider>();
    Room::StartWithModule<BallCallerModuleController, IBallCallerInfoProvider>(builder);
}

void BallCallerModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadBallCallerCommon(builder);
    builder.Register<BallService>(Lifetime::Scoped).As<IBallService, IBallBuffer>();
    builder.Register<BallCallerAnimator>(Lifetime::Transient).As<IBallCallerAnimator>();
}

}  // namespace Kavo::Bingo::BallCaller
