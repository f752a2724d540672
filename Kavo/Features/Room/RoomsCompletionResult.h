#pragma once

namespace Kavo::Features::Room {

// What a round's points did to the room.
struct RoomsCompletionResult {
    int RoomTargetProgress = 0;  // the points that are left
    int RoomTarget = 0;          // of the room where the player is now
    // What each completed room cost, in order.
    std::vector<int> CompletedRoomsTargets;

    bool operator==(const RoomsCompletionResult&) const = default;
};

}  // namespace Kavo::Features::Room
