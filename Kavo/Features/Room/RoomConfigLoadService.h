#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/Analytics/MeasuredRequest.h"
#include "Kavo/Core/FeatureManager/IFeatureRoomProgressProvider.h"
#include "Kavo/Features/Room/LocalRoomsResolver.h"
#include "Kavo/Features/RoomProgression/Api/RoomDataModel.h"

namespace Kavo::Features::Room {

using RoomProgression::RoomDataModel;

// Loads rooms from the server.
class IRemoteRoomConfigsDataService {
public:
    virtual ~IRemoteRoomConfigsDataService() = default;
    // Empty when there is no such room.
    virtual Task<std::optional<RoomDataModel>> LoadConfigAsync(int roomNumber, CancellationToken token) = 0;
};

struct RoomConfigRequestEventData {
    static constexpr auto EventName = "ROOM_CONFIG_REQUEST";
    std::string Operation;  // "load_local" or "load_remote"
    std::int64_t DurationMs = 0;
    std::string Result;
    std::int32_t AttemptCount = 0;
    std::int32_t RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(RoomConfigRequestEventData, (), (Operation, DurationMs, Result, AttemptCount, RoomNumber))

// Loads rooms and tells analytics how long it took.
class RoomConfigLoadService final : public Object {
public:
    RoomConfigLoadService(Ref<ILocalRoomsResolver> localRooms, Ref<IRemoteRoomConfigsDataService> remote,
                          Ref<ITechAnalyticsSender> analytics, Ref<IFeatureRoomProgressProvider> progress)
        : _localRooms(std::move(localRooms)),
          _remote(std::move(remote)),
          _analytics(std::move(analytics)),
          _progress(std::move(progress)) {}

    // Loads all rooms that the game ships. If this version lacks a room's file, that is logged, and the room is
    // downloaded like any other.
    Task<std::vector<RoomDataModel>> LoadLocalConfigsAsync(CancellationToken token);
    Task<std::optional<RoomDataModel>> LoadRemoteConfigAsync(int roomNumber, CancellationToken token);

private:
    Task<std::vector<RoomDataModel>> LoadAllAsync(CancellationToken token);
    void Report(std::string operation, int roomNumber, RequestMeasure measure);

    Ref<ILocalRoomsResolver> _localRooms;
    Ref<IRemoteRoomConfigsDataService> _remote;
    Ref<ITechAnalyticsSender> _analytics;
    Ref<IFeatureRoomProgressProvider> _progress;
};

}  // namespace Kavo::Features::Room
