#pragma once

#include "Engine/Drawing/Picture.h"
#include "Engine/Scene/Transform.h"

namespace Kavo::Bingo::RoomTarget {

// Shows in the top panel what the player collects in this room.
class IRoomTargetView {
public:
    virtual ~IRoomTargetView() = default;
    // Where drops fly to.
    virtual Handle<RectTransform> FlightAnchor() const = 0;
    virtual void UpdateRoomProgressIcon(Ref<const Picture> sprite) = 0;
    virtual void UpdateRoomProgress(int currentProgress, int totalProgress) = 0;
    // Shows that a drop has arrived.
    virtual void PlayEffectAnimation() = 0;
    virtual void PlayShowAnimation() = 0;
    virtual Handle<SceneObject> ViewObject() const = 0;
};

class IRoomTargetViewProvider {
public:
    virtual ~IRoomTargetViewProvider() = default;
    virtual Handle<IRoomTargetView> View() const = 0;
    virtual void SetView(Handle<IRoomTargetView> view) = 0;
};

}  // namespace Kavo::Bingo::RoomTarget
