#pragma once

#include "Base/Event.h"
#include "Engine/UI/Camera.h"

namespace Kavo::Features::Saga {

// The player holds and drags the island to look around on it.
class ICameraLookAround {
public:
    virtual ~ICameraLookAround() = default;
    virtual Event<>& OnLookAroundBegan() = 0;
    virtual Event<>& OnLookAroundEnded() = 0;
    // Switched off, it puts the camera back at once, without a word.
    virtual void SetActive(bool isActive) = 0;
    virtual void SetCamera(Handle<Camera> camera) = 0;
};

}  // namespace Kavo::Features::Saga
