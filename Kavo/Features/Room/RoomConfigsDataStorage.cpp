/*
 * Holds downloaded rooms in a map by room number, with a JSON file for each. InitAsync fills the
 * map from the files: a worker reads them one by one, and each is parsed and stored back on the
 * main thread. After that AddOrReplace puts a room into the map first and lets WriteAsync save the
 * same immutable object.
 */
#include "Kavo/Features/Room/RoomConfigsDataStorage.h"

#include "Base/DoubledFile.h"
#include "Kavo/Core/Events/CacheErrorEvent.h"
#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Features::Room {

static const ClassLogger Log("RoomConfigsDataStorage");

Task<> RoomConfigsDataStorage::InitAsync(CancellationToken token) {
    auto files = co_await Files::ListAsync(AppStorage::RoomConfigurationsDirectory(), "room_*.json");
    co_await MainThread();
    for (const auto& path : files) {
        // Accepts every file here: a damaged one fails below, when it is parsed.
        const auto isWhole = [](const std::string&) { return true; };
        auto text = co_await Settled(Workers::Run([=] { return DoubledFile::Read(path, isWhole).value_or(""); }));
        co_await MainThread();
        // A cancelled start ends here without an error and keeps the rooms read so far, so the
        // caller has to check the token itself.
        if (token.IsCancelled()) {
            co_return;
        }
        try {
            if (auto room = Json::ReadOptional<RoomDataModel>(text.Value())) {
                // The key is the number inside the JSON, whatever the file's name says.
                int number = room->RoomNumber;
                _rooms[number] = std::make_shared<const RoomDataModel>(std::move(*room));
            }
        } catch (...) {
            _events->Publish(
                CacheErrorEvent{std::current_exception(), "room configuration from '" + path.string() + "'"});
            MoveAside(path);
        }
    }
}

void RoomConfigsDataStorage::MoveAside(const std::filesystem::path& path) {
    auto damaged = std::filesystem::path(path).replace_extension("damaged");
    try {
        // The target is cleared first, so room_8.json can become room_8.damaged although an
        // earlier start left one. The new ending doesn't match room_*.json, so InitAsync passes
        // over it from then on.
        Files::Delete(damaged);
        Files::Move(path, damaged);
    } catch (...) {
        // An error that got out would leave the catch block in InitAsync and end the reading of
        // the other files.
        LogTaskError(Log, std::current_exception());
    }
}

void RoomConfigsDataStorage::AddOrReplace(RoomDataModel room) {
    int number = room.RoomNumber;
    auto& kept = _rooms[number];
    kept = std::make_shared<const RoomDataModel>(std::move(room));
    // WriteAsync holds its own reference, so replacing the map's entry meanwhile doesn't touch the
    // room being written.
    Forget(WriteAsync(kept), Log, {});
}

Task<> RoomConfigsDataStorage::WriteAsync(Ref<const RoomDataModel> room) {
    auto folder = AppStorage::RoomConfigurationsDirectory();
    Files::CreateFolder(folder);
    auto path = folder / Text::Format("room_{0}.json", room->RoomNumber);
    // The file is written twice. As the room is never downloaded again, damage would stay, as a wrong price or a round
    // without an end.
    co_await Workers::Run(
        [path = std::move(path), text = Json::WriteIndented(*room)] { DoubledFile::Write(path, text); });
}

Ref<const RoomDataModel> RoomConfigsDataStorage::TryGet(int roomNumber) const {
    auto found = _rooms.find(roomNumber);
    return found == _rooms.end() ? nullptr : found->second;
}

}  // namespace Kavo::Features::Room
