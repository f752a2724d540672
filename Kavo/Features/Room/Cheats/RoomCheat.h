/*
 * Moves the player to a chosen room by rewriting the stored room state instead of calling
 * ChangeRoom(). EnterAsync() first waits until the progress service knows a current room, then has
 * the chosen room's configuration loaded, and only then saves the state and announces the change.
 * After that it sets the RoomTarget balance to 0 and clears the widget bar's unlock states.
 */
#pragma once

#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/RoomFeature.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Features::Room {

// Puts the player at the beginning of any room.
class RoomCheat final : public Object {
public:
    RoomCheat(Ref<IRoomConfigsService> rooms, Ref<IRoomProgressService> progress, Ref<RoomFeatureState> state,
              Ref<SkuSystem::IBalanceService> balances, Ref<SkuSystem::IBalanceContext> balanceContext)
        : _rooms(std::move(rooms)),
          _progress(std::move(progress)),
          _state(std::move(state)),
          _balances(std::move(balances)),
          _balanceContext(std::move(balanceContext)) {}

    // False if the room can't be loaded; then nothing changes.
    Task<bool> EnterAsync(int roomNumber, CancellationToken token);

private:
    Ref<IRoomConfigsService> _rooms;
    Ref<IRoomProgressService> _progress;
    Ref<RoomFeatureState> _state;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
};

}  // namespace Kavo::Features::Room
