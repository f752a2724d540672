#pragma once

#include "Kavo/Core/Network/ApiClientBase.h"
#include "Kavo/Features/RoomProgression/Api/RoomDataModel.h"

namespace Kavo::Features::RoomProgression {

// The service that knows all rooms, in the order in which players come to them.
class RoomProgressionClient final : public ApiClientBase {
public:
    RoomProgressionClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
        : ApiClientBase(std::move(http), server, "kavo-room-progression") {}

    // Gives fewer rooms than `limit`, or none, where the rooms end.
    Task<RoomSequenceDataModel> GetRoomsAsync(int skip, int limit, CancellationToken token) {
        return GetAsync<RoomSequenceDataModel>(
            Text::Format("/public/room-progression/v1/rooms?skip={0}&limit={1}", skip, limit), std::move(token));
    }
};

}  // namespace Kavo::Features::RoomProgression
