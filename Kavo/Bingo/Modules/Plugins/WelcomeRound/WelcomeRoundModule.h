#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"

namespace Kavo::Bingo::WelcomeRound {

// Points at cells that the player overlooks. The welcome round counts as completed as soon as it has ended, whatever
// follows.
class WelcomeRoundModuleController final : public Room::ModuleControllerBase {
public:
    WelcomeRoundModuleController(Ref<Room::IBingoRoomEventBus> roomEventBus,
                                 Ref<Features::Ftue::IFtueProgressService> progress)
        : _roomEventBus(std::move(roomEventBus)), _progress(std::move(progress)) {}

private:
    void OnStart() override;
    Task<> FlowAsync(CancellationToken token) override;

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Features::Ftue::IFtueProgressService> _progress;
};

// A new player's first round: all that differs from other rounds, except for the start, which BingoRoundFtueModule
// handles. In a room with this tutorial every round is played that way, even if the player has completed it before.
class WelcomeRoundModule final : public Room::ModuleBase<WelcomeRoundModule> {
public:
    static constexpr auto Id = "ftueWelcome";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::WelcomeRound
