#include "Kavo/Features/Room/RoomTargetCarryOverService.h"

#include "Kavo/Features/Room/FtueRoomResolver.h"

namespace Kavo::Features::Room {

// Returns by how much the room's target is raised: in the first rooms, the player has to win the whole target anew, in
// the others at least one more point. A room without a target stays without one.
static int ResolveCarryOverAmount(int roomNumber, int leftover, int baseTarget) {
    if (baseTarget < 1) {
        return 0;
    }
    if (roomNumber < IFtueRoomResolver::FirstNonFtueRoomNumber) {
        return leftover;
    }
    return leftover < baseTarget ? 0 : leftover - baseTarget + 1;
}

int RoomTargetCarryOverService::GetCarryOverAmount(int roomNumber, int baseTargetValue) const {
    const auto data = _state->Data();
    if (!data || data->RoomNumber != roomNumber) {
        return 0;
    }
    return data->IsPending ? ResolveCarryOverAmount(roomNumber, data->CarryOver, baseTargetValue) : data->CarryOver;
}

void RoomTargetCarryOverService::UpdateCarryOverAmount(int roomNumber, int leftoverAmount, int baseTargetValue) {
    Store({.RoomNumber = roomNumber,
           .CarryOver = leftoverAmount > 0 ? ResolveCarryOverAmount(roomNumber, leftoverAmount, baseTargetValue) : 0});
}

void RoomTargetCarryOverService::SetPendingCarryOver(int roomNumber, int leftoverAmount) {
    Store({.RoomNumber = roomNumber, .CarryOver = leftoverAmount, .IsPending = true});
}

void RoomTargetCarryOverService::ResolvePendingCarryOver(int roomNumber, int baseTargetValue) {
    const auto data = _state->Data();
    if (data && data->IsPending && data->RoomNumber == roomNumber) {
        UpdateCarryOverAmount(roomNumber, data->CarryOver, baseTargetValue);
    }
}

void RoomTargetCarryOverService::Store(RoomTargetCarryOverDto data) {
    if (data.CarryOver > 0) {
        _state->SetData(std::make_shared<RoomTargetCarryOverDto>(data));
    } else if (_state->Data()) {
        _state->SetData(nullptr);
    } else {
        return;
    }
    _state->Save();
}

}  // namespace Kavo::Features::Room
