/*
 * Ties the charging of power-ups to the life of the room and registers what that takes. The
 * controller subscribes when it starts, hands the round's power-ups to the service once the
 * round-started event arrives, and stops the service when it stops itself. The charger widget runs
 * beside this as the controller's flow. The controller's IPowerUpService is registered by
 * LoadPowerUpTargets, not by LoadAtBootstrap.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/DaubActions.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpService.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpTargets.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsChargerWidgetController.h"

namespace Kavo::Bingo::PowerUps {

void PowerUpsModuleController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    UntilStopped(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &PowerUpsModuleController::OnRoundStarted));
}

void PowerUpsModuleController::OnStop() {
    _powerUps->Stop();
    Room::ModuleControllerBase::OnStop();
}

Task<> PowerUpsModuleController::FlowAsync(CancellationToken token) {
    co_await ExecuteAndWaitResultAsync<PowerUpsChargerWidgetController>(token);
}

void PowerUpsModuleController::OnRoundStarted(const Room::RoundStartedEvent&) {
    // The round data has to be loaded before this event arrives, because it is dereferenced here.
    // A round without power-ups still starts the service, with a default model.
    _powerUps->Start(_roundData->RoundData()->PowerUps.value_or(Round::PowerUpsDataModel()));
}

void LoadPowerUpTargets(ContainerBuilder& builder) {
    builder.Register<PowerUpService>(Lifetime::Scoped).As<IPowerUpService>();
    builder.Register<PowerUpDaubTargetsResolver>(Lifetime::Scoped).As<IPowerUpDaubTargetsResolver>();
    builder.Register<PowerUpModifierTargetsResolver>(Lifetime::Scoped).As<IPowerUpModifierTargetsResolver>();
    builder.Register<PowerUpA2BFxProvider>(Lifetime::Scoped).As<IPowerUpA2BFxProvider>();
}

void PowerUpsModule::LoadAtBootstrap(ContainerBuilder& builder) {
    builder.Register<PowerUpsAssetPathProvider>(Lifetime::Scoped)
        .As<IPowerUpsAssetPathProvider, Room::IModulePreloadAssetPathProvider>();
    Room::StartWithModule<PowerUpsModuleController, IPowerUpsInfoProvider>(builder);
    builder.Register<PowerUpApplierFactoryCollection>(Lifetime::Scoped).As<IPowerUpApplierFactoryCollection>();
    builder.Register<DaubActionProvider>(Lifetime::Scoped).As<IDaubActionProvider>();
    builder.Register<PowerUpDaubChargeFlyAnimator>(Lifetime::Scoped);
}

}  // namespace Kavo::Bingo::PowerUps
