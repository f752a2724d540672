#pragma once

#include "Kavo/Features/RoomProgression/Api/RoomDataModel.h"

namespace Kavo::Features::Room {

using RoomProgression::RoomDataModel;

// The rooms that were downloaded, in memory and in a file each. They are kept until somebody deletes the folder, so a
// room is downloaded once.
class RoomConfigsDataStorage final : public Object {
public:
    explicit RoomConfigsDataStorage(Ref<IEventBus> events) : _events(std::move(events)) {}

    // Reads the files. A damaged one is reported and moved aside, so that its room is downloaded again.
    Task<> InitAsync(CancellationToken token);
    // Changes the memory at once. The file is written later, and matters only to the next start.
    void AddOrReplace(RoomDataModel room);
    // Null if the room wasn't downloaded.
    Ref<const RoomDataModel> TryGet(int roomNumber) const;

private:
    void MoveAside(const std::filesystem::path& path);
    Task<> WriteAsync(Ref<const RoomDataModel> room);

    Ref<IEventBus> _events;
    std::map<int, Ref<const RoomDataModel>> _rooms;
};

}  // namespace Kavo::Features::Room
