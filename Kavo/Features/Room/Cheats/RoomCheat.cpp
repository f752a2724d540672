#include "Kavo/Features/Room/Cheats/RoomCheat.h"

#include "Kavo/Features/WidgetBar/WidgetBarUnlockStates.h"

namespace Kavo::Features::Room {

Task<bool> RoomCheat::EnterAsync(int roomNumber, CancellationToken token) {
    // Waits until the game has loaded the player's room, which would undo the change.
    while (_progress->CurrentRoomNumber() < 1) {
        co_await NextFrame(token);
    }
    if (co_await _rooms->EnsureConfigLoadedAsync(roomNumber, std::move(token)) != RoomConfigEnsureResult::Loaded) {
        co_return false;
    }
    // Replaces the stored room, as newer progress from the server does. RoomCompleted isn't raised then, because the
    // player hasn't completed the room that he leaves.
    const auto data = _state->Data();
    data->CurrentRoomNumber = roomNumber;
    data->RoundsPlayedInRoomCount = 0;
    _state->Save();
    _state->RaiseChanged();
    const auto context = _balanceContext->CreateContext("Cheats", SkuSystem::BalanceMovementConsts::ActionUse);
    _balances->Set(SkuId::RoomTarget, 0);
    WidgetBar::ClearUnlockStates(*_state);
    co_return true;
}

}  // namespace Kavo::Features::Room
