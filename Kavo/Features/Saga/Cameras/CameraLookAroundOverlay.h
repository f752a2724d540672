#pragma once

#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Saga/Cameras/CameraLookAround.h"

namespace Kavo::Features::Saga {

// The layer behind all screens that takes the touches for the island. It lives as long as the app scope, and sleeps
// until somebody switches it on.
class CameraLookAroundOverlay final : public Object, public ICameraLookAround {
public:
    explicit CameraLookAroundOverlay(const Ref<UIPlaceholder>& placeholder);

    Event<>& OnLookAroundBegan() override { return _lookAround->OnLookAroundBegan(); }
    Event<>& OnLookAroundEnded() override { return _lookAround->OnLookAroundEnded(); }
    void SetActive(bool isActive) override { _lookAround->SetActive(isActive); }
    void SetCamera(Handle<Camera> camera) override { _lookAround->SetCamera(std::move(camera)); }
    void Dispose() override;

private:
    Handle<CameraLookAround> _lookAround;
};

}  // namespace Kavo::Features::Saga
