#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Engine {

struct Ray {
    Vector3 Origin;
    Vector3 Direction;  // of length 1
};

// Shows the sprites and canvases of its layers; it looks along its own z axis. Screen points are pixels from the bottom
// left, viewport points go from 0 to 1; both carry the depth, the distance in front of the camera, as z.
class Camera : public Component {
public:
    std::string Tag;                    // for who looks for it in the scene
    int Order = 0;                      // later ones draw on top
    std::uint32_t Layers = 0xFFFFFFFF;  // a bit a layer
    bool Orthographic = true;
    float OrthographicSize = 9.6f;  // half the height in world units
    float FieldOfView = 60;         // vertical
    float Near = 0.3f;
    float Far = 1000;
    // These cameras are drawn right after this one, in order, and never by themselves.
    std::vector<Handle<Camera>> Overlays;

    float Aspect() const;
    // The height of the view at a distance in front of the camera, in world units.
    float HeightAt(float depth) const;
    float DepthOf(Vector3 world) const { return WorldToViewport(world).Z; }
    bool Sees(const SceneObject& object) const;

    Vector3 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector3 screen) const;
    // Points of the viewport go from 0 to 1 across the view.
    Vector3 WorldToViewport(Vector3 world) const;
    Vector3 ViewportToWorld(Vector3 viewport) const;
    // Starts on the near plane.
    Ray ViewportRay(Vector2 viewport) const;
    Ray ScreenRay(Vector2 screen) const;
    // From the world to pixels, with perspective division.
    Matrix4 ToScreen() const;

    // Returns the cameras that are on, in drawing order, each followed by its overlays.
    static std::vector<Camera*> InOrder();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::uint64_t _turn = 0;  // of its latest OnEnabled

    BOOST_DESCRIBE_CLASS(Camera, (Component),
                         (Tag, Order, Layers, Orthographic, OrthographicSize, FieldOfView, Near, Far, Overlays), (), ())
};

// Lets taps reach the sprites that its camera sees, if their layer is in the mask. Belongs on the camera's object;
// without it, taps don't reach what the camera shows in the world.
class WorldRaycaster : public Component {
public:
    std::uint32_t Layers = 0xFFFFFFFF;

private:
    BOOST_DESCRIBE_CLASS(WorldRaycaster, (Component), (Layers), (), ())
};

// The camera is null for a rectangle on an overlay canvas. Empty if the point's ray misses the rectangle's plane,
// or if that is scaled to nothing.
std::optional<Vector2> ScreenToLocal(const RectTransform& rect, Vector2 screenPoint, const Handle<Camera>& camera);
// Returns the same point as ScreenToLocal(), but in the world.
std::optional<Vector3> ScreenToPlane(const RectTransform& rect, Vector2 screenPoint, const Handle<Camera>& camera);
Vector2 WorldToScreen(Vector3 world, const Handle<Camera>& camera);

}  // namespace Engine
