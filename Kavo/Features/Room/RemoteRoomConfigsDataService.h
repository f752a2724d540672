/*
 * Fetches a room by requesting a list of one from the progression client and taking its first
 * entry; an empty list becomes an empty result. Nothing is caught here, so a failed request throws
 * to the caller.
 */
#pragma once

#include "Kavo/Features/Room/RoomConfigLoadService.h"
#include "Kavo/Features/RoomProgression/Api/RoomProgressionClient.h"

namespace Kavo::Features::Room {

// Asks the server for one room at a time.
class RemoteRoomConfigsDataService final : public Object, public IRemoteRoomConfigsDataService {
public:
    explicit RemoteRoomConfigsDataService(Lazy<RoomProgression::RoomProgressionClient> client)
        : _client(std::move(client)) {}

    Task<std::optional<RoomDataModel>> LoadConfigAsync(int roomNumber, CancellationToken token) override {
        // The first argument is one less than the room number, so room 5 is asked for as 4.
        // Numbers below 1 are raised to 1 and ask for the first room.
        auto rooms = (co_await _client->GetRoomsAsync(std::max(roomNumber, 1) - 1, 1, token)).Rooms;
        co_return rooms.empty() ? std::nullopt : std::optional(std::move(rooms.front()));
    }

private:
    Lazy<RoomProgression::RoomProgressionClient> _client;
};

}  // namespace Kavo::Features::Room
