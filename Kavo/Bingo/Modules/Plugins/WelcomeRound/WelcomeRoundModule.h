#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"

namespace Kavo::Bingo::WelcomeRound {

// Points at what the player overlooks. He has the round behind him as soon as it is over, whatever follows.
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

// A new player's first round: what it does otherwise than other rounds, but for its start, which is
// BingoRoundFtueModule's. Whoever comes to such a room plays it that way, also for the second time.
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
