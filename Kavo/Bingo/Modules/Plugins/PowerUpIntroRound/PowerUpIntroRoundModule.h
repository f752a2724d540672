#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsChargerWidgetController.h"

namespace Kavo::Bingo::PowerUpIntroRound {

// Shows the charger locked until the round's first power-up opens it, whatever the room's settings say.
class FtuePowerUpsChargerWidgetController final : public PowerUps::PowerUpsChargerWidgetController {
public:
    using PowerUpsChargerWidgetController::PowerUpsChargerWidgetController;

private:
    void ShowInitial() override { ShowLocked(); }
};

// Active in rooms where the player gets to know power-ups.
class PowerUpIntroRoundModule final : public Room::ModuleBase<PowerUpIntroRoundModule> {
public:
    static constexpr auto Id = "ftuePowerUps";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::PowerUps);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder) {
        builder.Register<FtuePowerUpsChargerWidgetController>(Lifetime::Transient)
            .As<PowerUps::PowerUpsChargerWidgetController>();
    }
};

}  // namespace Kavo::Bingo::PowerUpIntroRound
