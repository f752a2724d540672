#pragma once

#include "Engine/Animation/Curve.h"
#include "Engine/UI/Bounds.h"
#include "Engine/UI/Camera.h"

namespace Kavo::Core {

// Where a camera stands and how it looks.
struct CameraTransformData {
    Vector3 Position;
    Quaternion Rotation;
    float FieldOfView = 60;

    CameraTransformData() = default;
    explicit CameraTransformData(const Camera& camera);
};

// A flight from one camera to another: curves from 0 to 1 for the place, the direction and the field of view.
struct CameraTransitionData {
    Curve Ease = Curve::Straight({0, 0}, {1, 1});
    Curve EaseRotation = Curve::Straight({0, 0}, {1, 1});
    Curve EaseFov = Curve::Straight({0, 0}, {1, 1});
    float Speed = 1;  // seconds a world unit
};
BOOST_DESCRIBE_STRUCT(CameraTransitionData, (), (Ease, EaseRotation, EaseFov, Speed))

// Moves the main camera: to where it sees things whole, and to where other cameras stand.
class ICameraBoundingBoxFitter {
public:
    virtual ~ICameraBoundingBoxFitter() = default;
    virtual Vector3 CameraPosition() const = 0;
    // The Calculate… functions find a place without moving the camera there, and remember the present one for
    // MoveCameraBackAsync().
    virtual Vector3 CalculateOffsetCameraPosition(float zOffset) = 0;
    // Returns a place from which all boxes are seen, `padding` (a share of the screen) away from its sides, and as near
    // as `zoom` asks for: 1 is at the depth of the centre, 0 where the camera stands.
    virtual Vector3 CalculateTargetPosition(const std::vector<Bounds>& bounds, Vector3 centerPoint, float zoom,
                                            float padding) = 0;
    // Also remembers the present place. If this is cancelled, the camera stays on its way.
    virtual Task<> MoveCameraToTargetAsync(Vector3 targetPosition, float time, CancellationToken token) = 0;
    virtual Task<> MoveCameraBackAsync(float time, CancellationToken token) = 0;
    // The PlayTransition… functions fly to the place, direction and field of view of another camera, and back to those
    // before.
    virtual Task<> PlayTransitionToTargetCameraIn(Handle<Camera> targetCamera, CameraTransitionData transition,
                                                  CancellationToken token) = 0;
    virtual Task<> PlayTransitionToTargetCameraOut(Handle<Camera> targetCamera, CameraTransitionData transition,
                                                   CancellationToken token) = 0;
    virtual CameraTransformData GetCameraStartTransformData() const = 0;  // the present one
    virtual void SetCameraStartTransformData(const CameraTransformData& data) = 0;
};

// Moves the camera beside it.
class CameraBoundingBoxFitter : public Component, public ICameraBoundingBoxFitter {
public:
    Vector3 CameraPosition() const override { return OwnTransform().Position(); }
    Vector3 CalculateOffsetCameraPosition(float zOffset) override;
    Vector3 CalculateTargetPosition(const std::vector<Bounds>& bounds, Vector3 centerPoint, float zoom,
                                    float padding) override;
    Task<> MoveCameraToTargetAsync(Vector3 targetPosition, float time, CancellationToken token) override;
    Task<> MoveCameraBackAsync(float time, CancellationToken token) override;
    Task<> PlayTransitionToTargetCameraIn(Handle<Camera> targetCamera, CameraTransitionData transition,
                                          CancellationToken token) override;
    Task<> PlayTransitionToTargetCameraOut(Handle<Camera> targetCamera, CameraTransitionData transition,
                                           CancellationToken token) override;
    CameraTransformData GetCameraStartTransformData() const override { return CameraTransformData(*Get<Camera>()); }
    void SetCameraStartTransformData(const CameraTransformData& data) override { _start = data; }

    void OnCreated() override;

private:
    Vector3 Forward() const { return OwnTransform().Rotation() * Vector3(0, 0, 1); }
    Vector3 ZoomedPosition(Vector3 point, float zoom) const;
    bool SeesAll(const std::vector<Bounds>& bounds, float padding) const;
    // Tries places on the way from `from` to `to`, and leaves the camera at the first that sees all boxes, or at the
    // last.
    bool Search(Vector3 from, Vector3 to, const std::vector<Bounds>& bounds, float padding);
    Task<> MoveTo(Vector3 position, float time, CancellationToken token);
    Task<> Fly(const CameraTransformData& from, const CameraTransformData& to, const CameraTransitionData& transition,
               CancellationToken token);

    // Where MoveCameraBackAsync() goes; at first the place where the camera was made.
    Vector3 _originalPosition;
    CameraTransformData _start;

    BOOST_DESCRIBE_CLASS(CameraBoundingBoxFitter, (Component), (), (), ())
};

}  // namespace Kavo::Core
