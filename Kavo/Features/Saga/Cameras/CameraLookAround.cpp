/*
 * Turns and zooms a camera while fingers are held down, then brings it back to rest. The first
 * finger notes the rotation and field of view at rest and starts a timer; when that runs out,
 * _isActive lets drags, pinches and the wheel through. Turns and limits are worked out from the
 * noted values, so these must not be overwritten while the camera is away from rest.
 */
#include "Kavo/Features/Saga/Cameras/CameraLookAround.h"

#include "Engine/Host/Window.h"
#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Features::Saga {

COMPONENT(CameraLookAround);

void CameraLookAround::OnEnabled() {
    Component::OnEnabled();
    _focusLost = Window::Current().FocusChanged.Subscribe(this, [](CameraLookAround* self, bool hasFocus) {
        if (!hasFocus) {
            // Without the focus, the game may not hear of fingers that are lifted.
            self->_fingers.clear();
            self->EndLookAround();
        }
    });
}

void CameraLookAround::OnDisabled() {
    _focusLost.Reset();
    // The camera may also be gliding back.
    const bool isAway = _isActive || _return.IsAlive();
    // Comes after isAway is worked out, because killing _return would hide that the camera was
    // still gliding. No tween is left to finish the way back, so the camera jumps to rest below.
    KillTweens();
    _fingers.clear();
    _isActive = false;
    if (isAway && _camera) {
        _camera->FieldOfView = _originalFov;
        _camera->OwnTransform().SetRotation(_originalRotation);
    }
    Component::OnDisabled();
}

void CameraLookAround::KillTweens() {
    _delay.Kill();
    _fov.Kill();
    _return.Kill();
}

void CameraLookAround::OnPointerDown(const PointerEvent& event) {
    // A third finger isn't noted, so its drags and its release are ignored as well.
    if (_fingers.size() == 2) {
        return;
    }
    _fingers.push_back({event.Pointer, event.Position});
    if (_fingers.size() == 1) {
        BeginLookAround();
    } else {
        BeginZoom();
    }
}

void CameraLookAround::BeginLookAround() {
    if (_isActive || !_camera) {
        return;
    }
    // A camera that is gliding back isn't at rest, so the place of rest noted before still counts.
    const bool isReturning = _return.IsAlive();
    KillTweens();
    if (!isReturning) {
        _originalRotation = _camera->OwnTransform().Rotation();
        _originalFov = _camera->FieldOfView;
    }
    _currentYaw = _currentPitch = 0;
    _delay = Sequence().Interval(DelayBeforeLookAround).Call(this, &CameraLookAround::LookAround);
    _delay.Unscaled().LinkTo(this);
}

void CameraLookAround::LookAround() {
    _isActive = true;
    _began.Raise();
    Vibrate();
    _fov = Tween::Member(_camera, &Camera::FieldOfView, _originalFov + FovExpansion, FovTweenDuration).Eased(FovEase);
    // A second finger may have come down during the hold, when BeginZoom() still did nothing. It
    // needs _isActive, which is set above.
    BeginZoom();
}

void CameraLookAround::OnDrag(const PointerEvent& event) {
    const auto finger = std::ranges::find(_fingers, event.Pointer, &Finger::Id);
    if (finger == _fingers.end()) {
        return;
    }
    // Noted even before looking around begins, so that a pinch starts from where the fingers
    // really are.
    finger->Position = event.Position;
    if (!_isActive) {
        return;
    }
    if (_fingers.size() == 2) {
        const auto distance = FingerDistance();
        // Fingers that spread from 200 to 240 pixels give (200 - 240) * 0.05 = -2 degrees, a
        // narrower view and so a closer picture.
        ZoomBy((std::exchange(_previousPinchDistance, distance) - distance) * ZoomSensitivity);
        return;
    }
    const auto degrees = event.Delta * (InvertDragDirection ? -Sensitivity : Sensitivity);
    // The sum itself is clamped, not just the result, so dragging back from the limit takes effect
    // at once. At 0.03, a drag of 100 pixels turns by 3 degrees.
    _currentYaw = std::clamp(_currentYaw + degrees.X, -MaxYaw, MaxYaw);
    _currentPitch = std::clamp(_currentPitch - degrees.Y, -MaxPitch, MaxPitch);
    Turn(_currentYaw, _currentPitch);
}

void CameraLookAround::Turn(float yaw, float pitch) {
    _camera->OwnTransform().SetRotation(_originalRotation * Quaternion::FromEuler({pitch, yaw, 0}));
}

void CameraLookAround::BeginZoom() {
    if (_isActive && _fingers.size() == 2) {
        // The widening tween writes the same field of view and would undo the zoom.
        _fov.Kill();
        _previousPinchDistance = FingerDistance();
    }
}

void CameraLookAround::ZoomBy(float degrees) {
    // With 60 degrees at rest and the default settings, the view stays between 30 and 72.
    _camera->FieldOfView = std::clamp(_camera->FieldOfView + degrees, MinFov, _originalFov + FovExpansion);
}

void CameraLookAround::OnScroll(const PointerEvent& event) {
    if (_isActive) {
        _fov.Kill();
        ZoomBy(-event.Scroll.Y * ScrollZoomSensitivity);
    }
}

void CameraLookAround::OnPointerUp(const PointerEvent& event) {
    // If the other finger is still down, looking around goes on.
    if (std::erase_if(_fingers, [&](const auto& finger) { return finger.Id == event.Pointer; }) > 0 &&
        _fingers.empty()) {
        EndLookAround();
    }
}

void CameraLookAround::EndLookAround() {
    // A finger lifted during the hold gets no further than this: the timer stops, and neither
    // event is raised.
    _delay.Kill();
    if (!std::exchange(_isActive, false)) {
        return;
    }
    _ended.Raise();
    Vibrate();
    KillTweens();
    _fov = Tween::Member(_camera, &Camera::FieldOfView, _originalFov, FovTweenDuration).Eased(FovEase);
    // The share falls from 1 to 0 and scales both angles: a yaw of 8 degrees is at 4 when the
    // share is 0.5.
    _return = Tween::Value(1.0, 0.0, FovTweenDuration, this, [](CameraLookAround* self, float share) {
        self->Turn(self->_currentYaw * share, self->_currentPitch * share);
    });
    _return.Eased(FovEase);
}

void CameraLookAround::Vibrate() const {
    HapticController::PerformHaptic({HapticType, HapticIntensity});
}

}  // namespace Kavo::Features::Saga
