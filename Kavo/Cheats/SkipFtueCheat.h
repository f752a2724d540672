#pragma once

#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Room/Cheats/RoomCheat.h"

namespace Kavo::Cheats {

// Completes all tutorials, and takes the player to the first room after them if he hasn't come that far.
class SkipFtueCheat final : public Object {
public:
    static constexpr int FirstRoomAfterFtue = 11;

    SkipFtueCheat(Ref<Features::Ftue::IFtueProgressService> ftue,
                  std::vector<Ref<Features::Ftue::IFtueStepKeyProvider>> steps, Ref<Features::Room::RoomCheat> room,
                  Ref<Features::Room::IRoomProgressService> progress, Ref<IAppRestartCommand> restart)
        : _ftue(std::move(ftue)),
          _steps(std::move(steps)),
          _room(std::move(room)),
          _progress(std::move(progress)),
          _restart(std::move(restart)) {}

    // The keys of all steps, each once: the game's own, then those that features add.
    std::vector<std::string> GetAllStepKeys() const;
    void CompleteAllSteps();
    // Completes the tutorials, changes the room and restarts the app. Returns false, and changes nothing, if the room
    // can't be had. Throws an InvalidOperationError while no game runs, as only a part would be stored then.
    Task<bool> ExecuteAsync(CancellationToken token);

private:
    Task<bool> SkipAsync(CancellationToken token);

    Ref<Features::Ftue::IFtueProgressService> _ftue;
    std::vector<Ref<Features::Ftue::IFtueStepKeyProvider>> _steps;
    Ref<Features::Room::RoomCheat> _room;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<IAppRestartCommand> _restart;
};

}  // namespace Kavo::Cheats
