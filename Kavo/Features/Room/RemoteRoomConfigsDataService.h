#pragma once

#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Features/Room/RoomConfigLoadService.h"
#include "Kavo/Features/RoomProgression/Api/RoomProgressionClient.h"

namespace Kavo::Features::Room {

// One room a request, once the player is logged in.
class RemoteRoomConfigsDataService final : public Object, public IRemoteRoomConfigsDataService {
public:
    RemoteRoomConfigsDataService(Ref<ILoginStateProvider> login, Lazy<RoomProgression::RoomProgressionClient> client)
        : _login(std::move(login)), _client(std::move(client)) {}

    Task<std::optional<RoomDataModel>> LoadConfigAsync(int roomNumber, CancellationToken token) override {
        auto login = co_await _login->WaitForLoginAsync(token);
        if (!login.IsSuccessful()) {
            throw InvalidOperationError("Login is not successful.");
        }
        auto rooms = (co_await _client->GetRoomsAsync(std::max(roomNumber, 1) - 1, 1, token)).Rooms;
        co_return rooms.empty() ? std::nullopt : std::optional(std::move(rooms.front()));
    }

private:
    Ref<ILoginStateProvider> _login;
    Lazy<RoomProgression::RoomProgressionClient> _client;
};

}  // namespace Kavo::Features::Room
