#pragma once

#include "Base/Event.h"
#include "Engine/UI/Camera.h"

namespace Kavo::Features::Saga {

// Lets the player look around on the island, by holding and dragging.
class ICameraLookAround {
public:
    virtual ~ICameraLookAround() = default;
    virtual Event<>& OnLookAroundBegan() = 0;
    virtual Event<>& OnLookAroundEnded() = 0;
    // Switching it off puts the camera back at once, without raising OnLookAroundEnded().
    virtual void SetActive(bool isActive) = 0;
    virtual void SetCamera(Handle<Camera> camera) = 0;
};

}  // namespace Kavo::Features::Saga
