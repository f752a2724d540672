#pragma once

#include "Kavo/Features/Room/RoomTargetConfig.h"
#include "Kavo/Features/RoomProgression/Api/RoomDataModel.h"

namespace Kavo::Features::Room {

using RoomProgression::RoomDataModel;

enum class RoomConfigEnsureResult : std::int32_t {
    Missing,  // the server has no such room
    Loaded,
    Failed,
};
BOOST_DESCRIBE_ENUM(RoomConfigEnsureResult, Missing, Loaded, Failed)

// The configuration of each room: shipped with the game, or downloaded once and kept. Numbers from 1,000,000 on are
// test rooms, which are never downloaded and have no next room.
class IRoomConfigsService {
public:
    static constexpr int FirstTestRoomNumber = 1'000'000;
    static constexpr bool IsRoomNumberNavigable(int roomNumber) { return roomNumber < FirstTestRoomNumber; }

    virtual ~IRoomConfigsService() = default;
    // Call this once, at the start of the game.
    virtual Task<> InitAsync(CancellationToken token) = 0;
    // Makes the configuration available. Only a cancellation throws.
    virtual Task<RoomConfigEnsureResult> EnsureConfigLoadedAsync(int roomNumber, CancellationToken token) = 0;
    virtual bool HasConfig(int roomNumber) const = 0;
    // If the room isn't available, gives the configuration of the nearest shipped room below it. Throws if there is
    // none either.
    virtual Ref<const RoomDataModel> GetConfig(int roomNumber) const = 0;
    virtual int GetNextRoomNumber(int currentRoomNumber) const = 0;
    virtual RoomTargetConfig GetConfiguredRoomTargetConfig(int roomNumber) const = 0;
    // The target that counts: the configured one, raised by the points that are carried over from the room before.
    virtual RoomTargetConfig GetRoomTargetConfig(int roomNumber) = 0;
};

}  // namespace Kavo::Features::Room
