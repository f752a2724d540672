#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpService.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsInfoProvider.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"

namespace Kavo::Bingo::PowerUps {

// Charges power-ups from the start of the round on, and runs the widget that shows them.
class PowerUpsModuleController final : public Room::ModuleControllerBase {
public:
    PowerUpsModuleController(Ref<IPowerUpService> powerUps, Ref<Room::IBingoRoomEventBus> roomEventBus,
                             Ref<Round::IRoundDataService> roundData)
        : _powerUps(std::move(powerUps)), _roomEventBus(std::move(roomEventBus)), _roundData(std::move(roundData)) {}

private:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    void OnRoundStarted(const Room::RoundStartedEvent& event);

    Ref<IPowerUpService> _powerUps;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IRoundDataService> _roundData;
};

class PowerUpsModule final : public Room::ModuleBase<PowerUpsModule, PowerUpsInfoProvider, IPowerUpsInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

// Registers what plug-ins need even in rooms without power-ups, because modifiers and the last chance use it, too.
void LoadPowerUpTargets(ContainerBuilder& builder);

}  // namespace Kavo::Bingo::PowerUps
