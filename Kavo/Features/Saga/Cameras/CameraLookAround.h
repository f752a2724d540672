#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/PointerEvents.h"
#include "Kavo/Core/Vibration/VibrationRequest.h"
#include "Kavo/Features/Saga/ICameraLookAround.h"

namespace Kavo::Features::Saga {

// Takes the touches that no screen in front of it takes. After a short hold the view widens, a drag turns the camera a
// little, a second finger or the wheel zooms, and letting go glides back.
class CameraLookAround : public Component,
                         public ICameraLookAround,
                         public IPointerDown,
                         public IPointerUp,
                         public IDraggable,
                         public IScrollable {
public:
    float DelayBeforeLookAround = 0.3f;
    float MaxYaw = 10;
    float MaxPitch = 8;
    float Sensitivity = 0.03f;  // degrees a pixel
    float FovExpansion = 12;
    float FovTweenDuration = 0.2f;
    Ease FovEase = Ease::OutQuad;
    VibrationType HapticType = VibrationType::Soft;
    float HapticIntensity = 0.5f;
    bool InvertDragDirection = false;
    float ZoomSensitivity = 0.05f;  // degrees a pixel between the fingers
    float MinFov = 30;
    float ScrollZoomSensitivity = 2;  // degrees a notch

    Event<>& OnLookAroundBegan() override { return _began; }
    Event<>& OnLookAroundEnded() override { return _ended; }
    void SetActive(bool isActive) override { Owner().SetActive(isActive); }
    void SetCamera(Handle<Camera> camera) override { _camera = std::move(camera); }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Finger {
        int Id;
        Vector2 Position;
    };

    void BeginLookAround();
    void LookAround();
    void EndLookAround();
    void Turn(float yaw, float pitch);
    void BeginZoom();
    float FingerDistance() const { return (_fingers[0].Position - _fingers[1].Position).Length(); }
    void ZoomBy(float degrees);
    void Vibrate() const;
    void KillTweens();

    Handle<Camera> _camera;
    Event<> _began;
    Event<> _ended;
    bool _isActive = false;
    Quaternion _originalRotation;  // of the camera at rest
    float _originalFov = 0;
    float _currentYaw = 0;
    float _currentPitch = 0;
    std::vector<Finger> _fingers;  // two at most
    float _previousPinchDistance = 0;
    Tween _delay;
    Tween _fov;
    Tween _return;
    Subscription _focusLost;

    BOOST_DESCRIBE_CLASS(CameraLookAround, (Component),
                         (DelayBeforeLookAround, MaxYaw, MaxPitch, Sensitivity, FovExpansion, FovTweenDuration, FovEase,
                          HapticType, HapticIntensity, InvertDragDirection, ZoomSensitivity, MinFov,
                          ScrollZoomSensitivity),
                         (), ())
};

}  // namespace Kavo::Features::Saga
