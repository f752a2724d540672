/*
 * Applies the super charger in two parts: first the amount goes to the power-up service, then the
 * cut is played over the charger's progress bars. The animation needs both its loaded prefab and
 * the event that the power-up has left the charger, whichever comes last. The module preloads the
 * prefab and registers the applier for this type of power-up.
 */
#include "Kavo/Bingo/Modules/Plugins/SuperChargerPowerUp/SuperChargerPowerUpModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpChargerWidgetView.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Plugins/SuperChargerPowerUp/SuperChargerApplyAnimation.h"

namespace Kavo::Bingo::SuperChargerPowerUp {

static constexpr auto ActivationView = "BingoRoom/Prefabs/RoomPlugins/SuperChargerPowerUp/SuperChargerApplyAnimation";

Task<> SuperChargerPowerUpApplier::ApplyAsync(CancellationToken token) {
    // Comes before the first co_await, so a cancelled or failed load can't take the effect away.
    // Without details the amount is 0.
    _powerUps->ApplySuperCharger(PowerUpData->Details ? (*PowerUpData->Details)->SuperChargerAmount : 0);
    // Listens for the event before anything is loaded, because it could be missed otherwise.
    auto released = WaitForNext<Room::PowerUpReleasedFromChargerEvent>(
        *_roomEventBus,
        [](const Room::PowerUpReleasedFromChargerEvent& event) {
            // The bus reports other power-ups, too, and those must not start the cut.
            return event.PowerUpType == Round::PowerUpType::SuperCharger;
        },
        token);
    auto charger = _roomLayoutView->TopPanel()->PowerUpChargerPlaceholder();
    auto show = co_await _assetLoader->InstantiateResourceAsync(ActivationView, &charger->Owner(), token);
    token.ThrowIfCancelled();
    // If the event came while the prefab was loading, this goes on at once.
    co_await std::move(released);
    // By now the last daub has filled its part of the bars.
    co_await show->Get<SuperChargerApplyAnimation>()->PlayAsync(
        _views->Get<PowerUps::IPowerUpChargerWidgetView>()->ProgressBarsContainer(), token);
}

void SuperChargerPowerUpModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {ActivationView});
    PowerUps::ApplyPowerUpsBy<SuperChargerPowerUpApplier, Round::PowerUpType::SuperCharger>(builder);
}

}  // namespace Kavo::Bingo::SuperChargerPowerUp
