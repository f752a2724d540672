/*
 * Fits root canvases to the screen or to a camera's view, and finds the camera that a canvas is
 * seen by. Fit() runs when a canvas is enabled and can be called again after the screen's size
 * changes. Canvases inside another are left alone by it and ask Root() for the mode and camera.
 */
#include "Engine/UI/Canvas.h"

#include "Engine/UI/Camera.h"
#include "Engine/UI/Running.h"
#include "Engine/UI/Screen.h"

namespace Engine {

COMPONENT(Canvas);
COMPONENT(CanvasRaycaster);

Canvas& Canvas::Root() {
    Canvas* root = this;
    for (auto* object = Owner().Parent(); object; object = object->Parent()) {
        if (auto canvas = object->Get<Canvas>()) {
            root = canvas.Get();
        }
    }
    return *root;
}

Handle<Camera> Canvas::ConversionCamera() {
    auto& root = Root();
    if (root.Mode == CanvasMode::Overlay) {
        return nullptr;
    }
    if (root.Camera) {
        return root.Camera;
    }
    auto cameras = Camera::InOrder();
    // Prefers a camera that sees the canvas's layer; if none does, the first in drawing order
    // stands in, as in mode Camera.
    if (root.Mode == CanvasMode::World) {
        auto seeing = std::ranges::find_if(cameras, [&](const auto* camera) { return camera->Sees(root.Owner()); });
        if (seeing != cameras.end()) {
            return *seeing;
        }
    }
    return cameras.empty() ? nullptr : Handle<Engine::Camera>(cameras.front());
}

float Canvas::ScaleFactor() const {
    Vector2 screen = Screen::Current().Size();
    // The smaller ratio makes the whole reference size fit: 1080 x 1920 on a screen of 1080 x 2400
    // gives min(1, 1.25) = 1, and the canvas becomes 1080 x 2400 units.
    return std::min(screen.X / ReferenceSize.X, screen.Y / ReferenceSize.Y);
}

void Canvas::Fit() {
    if (Mode == CanvasMode::World || &Root() != this) {
        return;
    }
    Vector2 screen = Screen::Current().Size();
    Vector3 position(screen / 2);
    Quaternion rotation;
    float scale = ScaleFactor();
    Vector2 size = screen / scale;
    if (Mode == CanvasMode::Camera) {
        auto camera = ConversionCamera();
        if (!camera) {
            return;
        }
        auto& eye = camera->OwnTransform();
        rotation = eye.Rotation();
        position = eye.Position() + rotation * Vector3(0, 0, PlaneDistance);
        // From here on, scale means world units a canvas unit: a view 19.2 high over 1920 canvas
        // units gives 0.01.
        scale = camera->HeightAt(PlaneDistance) / size.Y;
    }

    auto& rect = OwnTransform();
    float above = 1;
    if (auto* parent = Owner().Parent()) {
        above = parent->OwnTransform().LossyScale().X;
    }
    // The scale above multiplies into this one, so it is divided out. At 0 above, no local scale
    // could make up for it, and the old one stays.
    if (above != 0 && !NearlyEqual(rect.LocalScale().X, scale / above)) {
        rect.SetLocalScale(scale / above);
    }
    if (rect.Size() != size) {
        rect.SetSize(size);
    }
    if (rect.Rotation() != rotation) {
        rect.SetRotation(rotation);
    }
    if (rect.Position() != position) {
        rect.SetPosition(position);
    }
}

void Canvas::OnCreated() {
    Component::OnCreated();
    if (&Root() == this && !Get<CanvasRaycaster>()) {
        Owner().Add<CanvasRaycaster>();
    }
}

void Canvas::OnEnabled() {
    Component::OnEnabled();
    Running<Canvas>::Add(this);
    Fit();
}

void Canvas::OnDisabled() {
    Running<Canvas>::Remove(this);
    Component::OnDisabled();
}

Handle<Canvas> CanvasOf(const SceneObject& object) {
    return object.FindInParents<Canvas>(true);
}

}  // namespace Engine
