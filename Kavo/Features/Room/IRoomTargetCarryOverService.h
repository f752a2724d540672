#pragma once

namespace Kavo::Features::Room {

// Points that were left over when a room was completed. They raise the next room's target, so that no room is completed
// by what was won in the one before.
class IRoomTargetCarryOverService {
public:
    virtual ~IRoomTargetCarryOverService() = default;
    // By how much the room's own target is raised.
    virtual int GetCarryOverAmount(int roomNumber, int baseTargetValue) const = 0;
    virtual void UpdateCarryOverAmount(int roomNumber, int leftoverAmount, int baseTargetValue) = 0;
    // Keeps the points for a room whose own target isn't known yet. ResolvePendingCarryOver() raises the target once it
    // is.
    virtual void SetPendingCarryOver(int roomNumber, int leftoverAmount) = 0;
    virtual void ResolvePendingCarryOver(int roomNumber, int baseTargetValue) = 0;
};

}  // namespace Kavo::Features::Room
