/*
 * Finds places from which a camera sees a set of boxes whole, and moves the camera there, to
 * another camera's pose, or back. A search really moves the camera and asks it what it sees, so
 * CalculateTargetPosition() puts it back before it returns. Moves and flights remember separately:
 * _originalPosition is a place that the Calculate functions and MoveCameraToTargetAsync()
 * overwrite, while _start is a whole pose that a flight in records and a flight out returns to.
 */
#include "Kavo/Core/UI/Cameras/CameraBoundingBoxFitter.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Core {

COMPONENT(CameraBoundingBoxFitter);

// Used both for the zoom and for the share of the way in Search(), whose 20 steps of 0.05 make up
// exactly the whole way. Change it together with that 20.
static constexpr float SearchStep = 0.05f;

CameraTransformData::CameraTransformData(const Camera& camera)
    : Position(camera.OwnTransform().Position()),
      Rotation(camera.OwnTransform().Rotation()),
      FieldOfView(camera.FieldOfView) {}

void CameraBoundingBoxFitter::OnCreated() {
    Component::OnCreated();
    _originalPosition = CameraPosition();
    // Reading the pose dereferences the camera, so without one _start keeps its defaults. With
    // one, a flight out that no flight in came before ends at the pose of creation.
    if (Get<Camera>()) {
        _start = GetCameraStartTransformData();
    }
}

Vector3 CameraBoundingBoxFitter::CalculateOffsetCameraPosition(float zOffset) {
    _originalPosition = CameraPosition();
    return _originalPosition + Forward() * zOffset;
}

// Goes straight ahead by a share of the point's depth and ignores how far the point lies to the
// side. From (0, 0, -100), looking along Z at (10, 0, 0), the depth is 100, so a zoom of 0.9 gives
// (0, 0, -10).
Vector3 CameraBoundingBoxFitter::ZoomedPosition(Vector3 point, float zoom) const {
    return CameraPosition() + Forward() * (Vector3::Dot(point - CameraPosition(), Forward()) * zoom);
}

bool CameraBoundingBoxFitter::SeesAll(const std::vector<Bounds>& bounds, float padding) const {
    auto camera = Get<Camera>();
    // An empty list counts as seen, so then the first place tried is taken.
    return std::ranges::all_of(bounds, [&](const Bounds& box) {
        for (int corner = 0; corner < 8; ++corner) {
            // The three bits of the corner's number choose Min or Max for X, Y and Z, so 0 to 7 go
            // through all eight corners.
            auto seen = camera->WorldToViewport({corner & 1 ? box.Max.X : box.Min.X, corner & 2 ? box.Max.Y : box.Min.Y,
                                                 corner & 4 ? box.Max.Z : box.Min.Z});
            // A depth of zero or less is not in front of the camera, whatever X and Y say. With a
            // padding of 0.1 both must lie between 0.1 and 0.9.
            if (seen.Z <= 0 || std::min(seen.X, seen.Y) < padding || std::max(seen.X, seen.Y) > 1 - padding) {
                return false;
            }
        }
        return true;
    });
}

bool CameraBoundingBoxFitter::Search(Vector3 from, Vector3 to, const std::vector<Bounds>& bounds, float padding) {
    for (int i = 0; i <= 20; ++i) {
        OwnTransform().SetPosition(Lerp(from, to, static_cast<float>(i) * SearchStep));
        if (SeesAll(bounds, padding)) {
            return true;
        }
    }
    return false;
}

Vector3 CameraBoundingBoxFitter::CalculateTargetPosition(const std::vector<Bounds>& bounds, Vector3 centerPoint,
                                                         float zoom, float padding) {
    const Vector3 start = _originalPosition = CameraPosition();
    Vector3 sideways = centerPoint - ZoomedPosition(centerPoint, zoom);
    // Taking out the part along the view leaves the pure sideways step that brings the centre to
    // the middle of the view. For the camera at (0, 0, -100) and the centre (10, 0, 0) it is (10,
    // 0, 0).
    sideways = sideways - Forward() * Vector3::Dot(sideways, Forward());

    // Looks for a place that sees all boxes: first over the centre, ever further away, then on the way from the centre
    // to where the camera stands.
    bool isFound = false;
    for (float z = zoom; z > 0 && !isFound; z -= SearchStep) {
        Vector3 near = ZoomedPosition(centerPoint, z);
        isFound = Search(near, near + sideways, bounds, padding);
    }
    for (float z = zoom; z > 0 && !isFound; z -= SearchStep) {
        isFound = Search(ZoomedPosition(centerPoint, z), start, bounds, padding);
    }
    isFound = isFound || Search(start, start + sideways, bounds, padding);
    // A successful search has left the camera at the place it found, so that is read before the
    // camera is put back. Otherwise the answer is the sideways step at the old depth, from which
    // the boxes are not all seen.
    Vector3 found = isFound ? CameraPosition() : start + sideways;
    OwnTransform().SetPosition(start);
    return found;
}

Task<> CameraBoundingBoxFitter::MoveTo(Vector3 position, float time, CancellationToken token) {
    return Tween::Move(this, position, time).Eased(Ease::InOutSine).Done(std::move(token));
}

Task<> CameraBoundingBoxFitter::MoveCameraToTargetAsync(Vector3 targetPosition, float time, CancellationToken token) {
    // Overwritten by every call, so after two moves in a row the way back leads to where the
    // second one began.
    _originalPosition = CameraPosition();
    return MoveTo(targetPosition, time, std::move(token));
}

Task<> CameraBoundingBoxFitter::MoveCameraBackAsync(float time, CancellationToken token) {
    return MoveTo(_originalPosition, time, std::move(token));
}

Task<> CameraBoundingBoxFitter::PlayTransitionToTargetCameraIn(Handle<Camera> targetCamera,
                                                               CameraTransitionData transition,
                                                               CancellationToken token) {
    _start = GetCameraStartTransformData();
    return Fly(_start, CameraTransformData(*targetCamera), transition, std::move(token));
}

// Starts from the target camera's present pose, not from this camera's own, so a camera that is
// elsewhere jumps there first. It leaves _start as it is.
Task<> CameraBoundingBoxFitter::PlayTransitionToTargetCameraOut(Handle<Camera> targetCamera,
                                                                CameraTransitionData transition,
                                                                CancellationToken token) {
    return Fly(CameraTransformData(*targetCamera), _start, transition, std::move(token));
}

// The curves may overshoot for the place and the direction, but not for the field of view.
Task<> CameraBoundingBoxFitter::Fly(const CameraTransformData& from, const CameraTransformData& to,
                                    const CameraTransitionData& transition, CancellationToken token) {
    // Two units at a speed of 1 take 2 seconds, and ten are cut to 2.5. A mere turn on the spot
    // still takes 1 second.
    float seconds = std::clamp((to.Position - from.Position).Length() * transition.Speed, 1.0f, 2.5f);
    // The poses and curves are captured by value because the references, some of them to the
    // callers' temporaries, end before the flight does. The tween itself runs linearly, since the
    // three curves do the easing.
    return Tween::Value(0.0, 1.0, seconds, this,
                        [from, to, transition](CameraBoundingBoxFitter* self, float progress) {
                            auto& transform = self->OwnTransform();
                            transform.SetPosition(Lerp(from.Position, to.Position, transition.Ease.At(progress)));
                            transform.SetRotation(
                                Quaternion::Slerp(from.Rotation, to.Rotation, transition.EaseRotation.At(progress)));
                            self->Get<Camera>()->FieldOfView =
                                Lerp(from.FieldOfView, to.FieldOfView,
                                     std::clamp(transition.EaseFov.At(progress), 0.0f, 1.0f));
                        })
        .Eased(Ease::Linear)
        .Done(std::move(token));
}

}  // namespace Kavo::Core
