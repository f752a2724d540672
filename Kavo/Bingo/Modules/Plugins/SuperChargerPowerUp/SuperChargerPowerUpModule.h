/*
 * Declares the applier that carries out a super charger, and the module that registers it with the
 * container. The applier gets its services through the constructor and keeps them as references
 * for the whole of ApplyAsync(), which goes on across several waits.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomViewProvider.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::SuperChargerPowerUp {

// Lets later power-ups need fewer daubs. That holds at once, even if the animation in the charger fails.
class SuperChargerPowerUpApplier final : public PowerUps::PowerUpApplierBase {
public:
    SuperChargerPowerUpApplier(Ref<Round::PowerUpDataModel> powerUp, BingoCards::BingoCardList,
                               Ref<PowerUps::IPowerUpService> powerUps, Ref<IAssetLoader> assetLoader,
                               Ref<Room::IRoomLayoutView> roomLayoutView, Ref<Room::IBingoRoomEventBus> roomEventBus,
                               Ref<Room::IRoomViewProvider> views)
        : PowerUpApplierBase(std::move(powerUp)),
          _powerUps(std::move(powerUps)),
          _assetLoader(std::move(assetLoader)),
          _roomLayoutView(std::move(roomLayoutView)),
          _roomEventBus(std::move(roomEventBus)),
          _views(std::move(views)) {}
    // Passes on the amount at once, then waits for the prefab and the release event, and ends with
    // the knife's clip.
    Task<> ApplyAsync(CancellationToken token) override;

private:
    // Receives the amount before any animation starts.
    Ref<PowerUps::IPowerUpService> _powerUps;
    Ref<IAssetLoader> _assetLoader;
    // Gives the charger's placeholder, which becomes the parent of the animation.
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    // Gives the charger's widget, whose progress bars are pictured and cut.
    Ref<Room::IRoomViewProvider> _views;
};

class SuperChargerPowerUpModule final : public Room::ModuleBase<SuperChargerPowerUpModule> {
public:
    static constexpr auto Id = "superChargerPowerUp";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // Doesn't depend on the room's data, so the module is active in every room.
    static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::SuperChargerPowerUp
