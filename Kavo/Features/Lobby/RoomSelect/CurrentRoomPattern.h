#pragma once

#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/RoomBingoPatternResolver.h"

namespace Kavo::Features::Lobby {

// What wins a bingo in the player's room. It is pointed out until a round is played with it.
class CurrentRoomPattern final : public Object {
public:
    CurrentRoomPattern(Ref<Room::IRoomConfigsService> rooms, Ref<Room::IRoomProgressService> progress)
        : _rooms(std::move(rooms)), _progress(std::move(progress)) {}

    Room::BingoPatternType Type() const {
        return Room::RoomBingoPatternResolver::Resolve(*_rooms->GetConfig(_progress->CurrentRoomNumber()));
    }
    bool IsNew() const { return Type() != _progress->LastPlayedBingoPatternType(); }
    void RememberAsPlayed() { _progress->SetLastPlayedBingoPatternType(Type()); }

private:
    Ref<Room::IRoomConfigsService> _rooms;
    Ref<Room::IRoomProgressService> _progress;
};

}  // namespace Kavo::Features::Lobby
