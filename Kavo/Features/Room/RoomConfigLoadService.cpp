/*
 * Loads room configurations, either all shipped ones together or a single one from the server, and
 * reports each request to analytics. Both public methods wrap their load in Measured(), whose
 * callback passes the measure on to Report() with the operation's name and a room number. Shipped
 * rooms that fail to load are left out, so the list may be shorter than the list of file names.
 */
#include "Kavo/Features/Room/RoomConfigLoadService.h"

#include "Kavo/Core/Utility/LocalConfigLoader.h"

namespace Kavo::Features::Room {

static const ClassLogger Log("RoomConfigLoadService");

Task<std::vector<RoomDataModel>> RoomConfigLoadService::LoadAllAsync(CancellationToken token) {
    const auto names = _localRooms->GetLocalRoomFileNames();
    // Loads all rooms at the same time, because the start of the game waits for them.
    std::vector<Task<RoomDataModel>> loads;
    for (const auto& name : names) {
        loads.push_back(LocalConfigLoader::LoadConfigAsync<RoomDataModel>("Configs/Rooms/" + name, token));
    }
    std::vector<RoomDataModel> rooms;
    for (std::size_t i = 0; i < names.size(); i++) {
        // Settled() hands back a failure as a result instead of throwing it, so one unreadable
        // file doesn't cost the rooms after it. Awaiting by index keeps each result paired with
        // its name for the log.
        auto room = co_await Settled(std::move(loads[i]));
        // Comes before the result is looked at, so that a cancellation ends the whole load instead
        // of being logged as a lacking room.
        token.ThrowIfCancelled();
        if (room.IsCompleted()) {
            rooms.push_back(room.Value());
        } else {
            Log->Error("This version lacks the room " + names[i], room.Error());
        }
    }
    co_return rooms;
}

Task<std::vector<RoomDataModel>> RoomConfigLoadService::LoadLocalConfigsAsync(CancellationToken token) {
    // Loading all rooms has no room number of its own, so the event carries the player's current
    // one. It is read before the load begins and stays the same if the player moves on meanwhile.
    int current = _progress->CurrentRoomNumber();
    return Measured<std::vector<RoomDataModel>>(
        LoadAllAsync(token), token, [](const auto&) { return true; },
        [self = Self(this), current](RequestMeasure measure) {
            self->Report("load_local", current, std::move(measure));
        });
}

Task<std::optional<RoomDataModel>> RoomConfigLoadService::LoadRemoteConfigAsync(int roomNumber,
                                                                                CancellationToken token) {
    // The local load accepts every list, even an empty one. Here the check is has_value(), so that
    // an answer without a room is told apart from a room that was found.
    return Measured<std::optional<RoomDataModel>>(
        _remote->LoadConfigAsync(roomNumber, token), token, [](const auto& room) { return room.has_value(); },
        [self = Self(this), roomNumber](RequestMeasure measure) {
            self->Report("load_remote", roomNumber, std::move(measure));
        });
}

void RoomConfigLoadService::Report(std::string operation, int roomNumber, RequestMeasure measure) {
    _analytics->SendEvent(RoomConfigRequestEventData{.Operation = std::move(operation),
                                                     .DurationMs = measure.DurationMs,
                                                     .Result = std::move(measure.Result),
                                                     .AttemptCount = measure.AttemptCount,
                                                     .RoomNumber = roomNumber});
}

}  // namespace Kavo::Features::Room
