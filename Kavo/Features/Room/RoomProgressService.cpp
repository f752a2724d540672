/*
 * Works on a copy of the room record's numbers in _stored and writes them back through Save. Init
 * has to come before the first Save, because it creates a missing record and loads the copy; until
 * then the copy is zeros, and Save would write those over the record. Later, setters change the
 * copy and save it, while changes to the state itself arrive in OnStateChanged, which loads the
 * copy again.
 */
#include "Kavo/Features/Room/RoomProgressService.h"

namespace Kavo::Features::Room {

void RoomProgressService::Created() {
    Object::Created();
    _stateChanged = _state->Changed().Subscribe(this, &RoomProgressService::OnStateChanged);
}

void RoomProgressService::Init() {
    if (!_state->Data()) {
        _state->SetData(std::make_shared<RoomTargetProgressionDto>());
        _state->Save();
    }
    Load();
}

void RoomProgressService::OnStateChanged() {
    if (!_state->Data()) {
        return;
    }
    // Read before Load overwrites the copy. A change that leaves the room as it was, such as a new
    // mode count, raises nothing.
    int before = CurrentRoomNumber();
    Load();
    if (CurrentRoomNumber() != before) {
        _roomChanged.Raise();
    }
}

// Needs an existing record: Init creates one first, and OnStateChanged returns early without one.
void RoomProgressService::Load() {
    const auto& data = *_state->Data();
    // There is no room below the first.
    _stored = {std::max(1, data.CurrentRoomNumber), data.LastActiveModesCount, data.CurrentActiveModeId,
               data.RoundsPlayedInRoomCount};
}

RoomTargetProgressionDto& RoomProgressService::Stored() {
    if (!_state->Data()) {
        _state->SetData(std::make_shared<RoomTargetProgressionDto>());
    }
    return *_state->Data();
}

// Writes only these four numbers into the existing record, so the bingo pattern stored there
// survives.
void RoomProgressService::Save() {
    auto& data = Stored();
    data.CurrentRoomNumber = _stored.CurrentRoomNumber;
    data.LastActiveModesCount = _stored.LastActiveModesCount;
    data.CurrentActiveModeId = _stored.CurrentActiveModeId;
    data.RoundsPlayedInRoomCount = _stored.RoundsPlayedInRoomCount;
    _state->Save();
}

// Going from room 3, after 5 rounds, to room 4 stores room 4 with 0 rounds, then raises
// RoomCompleted(3, 5) and RoomChanged. Listeners thus already read the new room. The same room
// again is only saved and raises RoomChanged alone.
void RoomProgressService::ChangeRoom(int roomNumber) {
    if (roomNumber == CurrentRoomNumber()) {
        Save();
    } else {
        int left = std::exchange(_stored.CurrentRoomNumber, roomNumber);
        int rounds = std::exchange(_stored.RoundsPlayedInRoomCount, 0);
        Save();
        // The transaction that stores the player's new room may still be open: a listener's error must not discard it.
        _roomCompleted.RaiseReporting(left, rounds);
    }
    _roomChanged.RaiseReporting();
}

// The exchange returns the old count, so an unchanged one costs no save.
void RoomProgressService::ChangeLastActiveModesCount(int count) {
    if (std::exchange(_stored.LastActiveModesCount, count) != count) {
        Save();
    }
}

void RoomProgressService::ChangeCurrentActiveModeId(int modeId) {
    if (std::exchange(_stored.CurrentActiveModeId, modeId) != modeId) {
        Save();
    }
}

// A missing record or a name that can't be parsed gives Classic.
BingoPatternType RoomProgressService::LastPlayedBingoPatternType() const {
    const auto data = _state->Data();
    return Enums::Parse<BingoPatternType>(data ? data->LastPlayedBingoPatternType.value_or("") : "")
        .value_or(BingoPatternType::Classic);
}

void RoomProgressService::SetLastPlayedBingoPatternType(BingoPatternType type) {
    Stored().LastPlayedBingoPatternType = Enums::Name(type);
    Save();
}

// There is one slot: a second hold replaces the number, and the end of either hold clears it.
Subscription RoomProgressService::HoldRoundRoom() {
    _roundRoom = CurrentRoomNumber();
    return Subscription([self = Self(this)] { self->_roundRoom.reset(); });
}

void RoomProgressService::RecordRoundStarted() {
    _stored.RoundsPlayedInRoomCount++;
    Save();
}

// Forgets the round's transaction, so this may run only after the rewards that join it are
// claimed.
void RoomProgressService::ResetCurrentProgressInRound() {
    _roundTransaction.reset();
    _progressInRound = 0;
}

}  // namespace Kavo::Features::Room
