#pragma once

namespace Kavo::Core {

// The player's current room, which counts as the level from which features open.
class IFeatureRoomProgressProvider {
public:
    virtual ~IFeatureRoomProgressProvider() = default;
    virtual int CurrentRoomNumber() const = 0;
    virtual Event<>& RoomChanged() = 0;
};

}  // namespace Kavo::Core
