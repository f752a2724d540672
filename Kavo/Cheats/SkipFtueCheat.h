#pragma once

#include "Kavo/Cheats/CheatBalances.h"
#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"

namespace Kavo::Cheats {

// Completes all tutorials, and takes the player to the first room after them if he hasn't come that far.
class SkipFtueCheat final : public Object {
public:
    static constexpr int FirstRoomAfterFtue = 11;

    SkipFtueCheat(Ref<Features::Ftue::IFtueProgressService> ftue,
                  std::vector<Ref<Features::Ftue::IFtueStepKeyProvider>> steps,
                  Ref<Features::Room::IRoomConfigsService> rooms, Ref<Features::Room::IRoomProgressService> progress,
                  Ref<CheatBalances> balances, Ref<IAppRestartCommand> restart)
        : _ftue(std::move(ftue)),
          _steps(std::move(steps)),
          _rooms(std::move(rooms)),
          _progress(std::move(progress)),
          _balances(std::move(balances)),
          _restart(std::move(restart)) {}

    // The keys of all steps, each once: the game's own, then those that features add.
    std::vector<std::string> GetAllStepKeys() const;
    void CompleteAllSteps();
    // False when that room can't be had; then all stays as it was. Otherwise the app restarts.
    Task<bool> ExecuteAsync(CancellationToken token);

private:
    Ref<Features::Ftue::IFtueProgressService> _ftue;
    std::vector<Ref<Features::Ftue::IFtueStepKeyProvider>> _steps;
    Ref<Features::Room::IRoomConfigsService> _rooms;
    Ref<Features::Room::IRoomProgressService> _progress;
    Ref<CheatBalances> _balances;
    Ref<IAppRestartCommand> _restart;
};

}  // namespace Kavo::Cheats
