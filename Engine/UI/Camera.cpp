/*
 * Converts points between world, viewport and screen, and puts cameras in drawing order. The
 * conversions rest on HeightAt(), the height of the view at a depth; those for the screen go
 * through the viewport, using the current Screen's size. ToScreen() packs the same mapping into
 * one matrix. The free functions at the end also work without a camera, where world units are
 * pixels.
 */
#include "Engine/UI/Camera.h"

#include "Engine/UI/Running.h"
#include "Engine/UI/Screen.h"

namespace Engine {

COMPONENT(Camera);
COMPONENT(WorldRaycaster);

float Camera::Aspect() const {
    Vector2 screen = Screen::Current().Size();
    return screen.X / screen.Y;
}

float Camera::HeightAt(float depth) const {
    // A field of view of 60 gives 2 * 10 * tan(30°), about 11.5, at depth 10; an orthographic size
    // of 9.6 gives 19.2 at any depth.
    return 2 * (Orthographic ? OrthographicSize : depth * std::tan(FieldOfView * Radians / 2));
}

bool Camera::Sees(const SceneObject& object) const {
    // With Layers = 5, binary 101, layers 0 and 2 are seen. A negative layer is ruled out first,
    // as shifting by it is undefined.
    return object.Layer() >= 0 && (Layers >> object.Layer() & 1) != 0;
}

Vector3 Camera::WorldToViewport(Vector3 world) const {
    auto& eye = OwnTransform();
    // Leaves out the camera's scale, so that Z stays a distance in world units.
    Vector3 seen = eye.Rotation().Inverse() * (world - eye.Position());
    float height = HeightAt(seen.Z);
    return {seen.X / (height * Aspect()) + 0.5f, seen.Y / height + 0.5f, seen.Z};
}

Vector3 Camera::ViewportToWorld(Vector3 viewport) const {
    auto& eye = OwnTransform();
    float height = HeightAt(viewport.Z);
    Vector3 seen{(viewport.X - 0.5f) * height * Aspect(), (viewport.Y - 0.5f) * height, viewport.Z};
    return eye.Position() + eye.Rotation() * seen;
}

Vector3 Camera::WorldToScreen(Vector3 world) const {
    Vector3 viewport = WorldToViewport(world);
    return {viewport.Xy() * Screen::Current().Size(), viewport.Z};
}

Vector3 Camera::ScreenToWorld(Vector3 screen) const {
    Vector2 size = Screen::Current().Size();
    return ViewportToWorld({screen.X / size.X, screen.Y / size.Y, screen.Z});
}

Ray Camera::ViewportRay(Vector2 viewport) const {
    Vector3 origin = ViewportToWorld({viewport, Near});
    // Two points one unit apart in depth give the direction: parallel rays if orthographic,
    // spreading ones in perspective.
    return {origin, (ViewportToWorld({viewport, Near + 1}) - origin).Normalized()};
}

Ray Camera::ScreenRay(Vector2 screen) const {
    Vector2 size = Screen::Current().Size();
    return ViewportRay({screen.X / size.X, screen.Y / size.Y});
}

Matrix4 Camera::ToScreen() const {
    Vector2 half = Screen::Current().Size() / 2;
    float pixels = half.Y * 2 / HeightAt(1);  // of a world unit at distance 1; at any distance if orthographic
    Matrix4 projection;
    // On a screen 1920 high with an orthographic size of 9.6, this is 1920 / 19.2 = 100 pixels a
    // unit.
    projection.M[0][0] = projection.M[1][1] = pixels;
    if (Orthographic) {
        projection.M[0][3] = half.X;
        projection.M[1][3] = half.Y;
    } else {
        // The last row makes w the depth, by which everything is divided later. The centre is
        // therefore multiplied by depth here, to come out as plain pixels. Z ends as 1 - Near /
        // depth: 0 on the near plane, 0.5 at twice that distance, towards 1 far away.
        projection.M[0][2] = half.X;
        projection.M[1][2] = half.Y;
        projection.M[2][3] = -Near;
        projection.M[3][2] = 1;
        projection.M[3][3] = 0;
    }
    auto& eye = OwnTransform();
    return projection * Matrix4::Compose(eye.Position(), eye.Rotation(), {1, 1, 1}).Inverse();
}

std::vector<Camera*> Camera::InOrder() {
    std::vector<Camera*> bases;
    const auto& all = Running<Camera>::All();
    for (auto* camera : all) {
        bool isOverlay = std::ranges::any_of(all, [&](const Camera* other) {
            return std::ranges::count(other->Overlays, camera, &Handle<Camera>::TryGet) > 0;
        });
        if (!isOverlay) {
            bases.push_back(camera);
        }
    }
    // Among equal orders the camera enabled last comes last and so draws on top; turning one off
    // and on again moves it there.
    std::ranges::sort(bases, {}, [](const Camera* camera) { return std::pair(camera->Order, camera->_turn); });
    std::vector<Camera*> cameras;
    for (auto* base : bases) {
        cameras.push_back(base);
        for (const auto& overlay : base->Overlays) {
            if (overlay && overlay->IsActiveAndEnabled()) {
                cameras.push_back(overlay.Get());
            }
        }
    }
    return cameras;
}

void Camera::OnEnabled() {
    Component::OnEnabled();
    static std::uint64_t turns = 0;
    _turn = ++turns;
    Running<Camera>::Add(this);
}

void Camera::OnDisabled() {
    Running<Camera>::Remove(this);
    Component::OnDisabled();
}

std::optional<Vector3> ScreenToPlane(const RectTransform& rect, Vector2 screenPoint, const Handle<Camera>& camera) {
    constexpr float farAway = 1e5f;
    // Without a camera the ray runs straight along z. It starts far in front, so that the plane of
    // a tilted or shifted rectangle still lies ahead of it.
    Ray ray = camera ? camera->ScreenRay(screenPoint) : Ray{{screenPoint, -farAway}, {0, 0, 1}};
    Vector3 normal = rect.Rotation() * Vector3(0, 0, 1);
    float slope = Vector3::Dot(ray.Direction, normal);
    // The ray runs along the plane, so there is no single crossing and the division below would
    // blow up.
    if (std::abs(slope) < 1e-6f) {
        return std::nullopt;
    }
    float distance = Vector3::Dot(rect.Position() - ray.Origin, normal) / slope;
    if (distance < 0) {
        return std::nullopt;
    }
    return ray.Origin + ray.Direction * distance;
}

std::optional<Vector2> ScreenToLocal(const RectTransform& rect, Vector2 screenPoint, const Handle<Camera>& camera) {
    auto world = ScreenToPlane(rect, screenPoint, camera);
    const auto& matrix = rect.LocalToWorld();
    // If an axis is scaled to zero, many local points share one place in the world, and there is
    // no way back to one of them.
    bool isNothing = matrix.Direction({1, 0, 0}) == Vector3() || matrix.Direction({0, 1, 0}) == Vector3();
    return world && !isNothing ? std::optional(rect.ToLocal(*world).Xy()) : std::nullopt;
}

Vector2 WorldToScreen(Vector3 world, const Handle<Camera>& camera) {
    return camera ? camera->WorldToScreen(world).Xy() : world.Xy();
}

}  // namespace Engine
