/*
 * Declares the service that answers for room configurations by joining shipped rooms, the storage
 * of downloaded ones, the loader and the carry-over service.
 */
#pragma once

#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomTargetCarryOverService.h"
#include "Kavo/Features/Room/RoomConfigLoadService.h"
#include "Kavo/Features/Room/RoomConfigsDataStorage.h"

namespace Kavo::Features::Room {

class RoomConfigsService final : public Object, public IRoomConfigsService {
public:
    RoomConfigsService(Ref<RoomConfigLoadService> loader, Ref<RoomConfigsDataStorage> storage,
                       Ref<IRoomTargetCarryOverService> carryOver)
        : _loader(std::move(loader)), _storage(std::move(storage)), _carryOver(std::move(carryOver)) {}

    Task<> InitAsync(CancellationToken token) override;
    Task<RoomConfigEnsureResult> EnsureConfigLoadedAsync(int roomNumber, CancellationToken token) override;
    // False for a room that GetConfig would serve with a fallback, as TryGet looks for the real
    // configuration alone.
    bool HasConfig(int roomNumber) const override { return TryGet(roomNumber) != nullptr; }
    Ref<const RoomDataModel> GetConfig(int roomNumber) const override;
    int GetNextRoomNumber(int currentRoomNumber) const override;
    RoomTargetConfig GetConfiguredRoomTargetConfig(int roomNumber) const override;
    // Not const, unlike the getter above, because it may settle a pending carry-over before it
    // adds the amount.
    RoomTargetConfig GetRoomTargetConfig(int roomNumber) override;

private:
    Ref<const RoomDataModel> TryGet(int roomNumber) const;
    void ResolvePendingCarryOver(int roomNumber);

    Ref<RoomConfigLoadService> _loader;
    Ref<RoomConfigsDataStorage> _storage;
    Ref<IRoomTargetCarryOverService> _carryOver;
    // Filled by InitAsync. GetConfig needs the map's order to find the nearest room below a
    // number.
    std::map<int, Ref<const RoomDataModel>> _localRooms;
};

}  // namespace Kavo::Features::Room
