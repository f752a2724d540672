#pragma once

#include "Base/Event.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

class Camera;

enum class CanvasMode {
    Overlay,  // above all cameras; its world units are pixels
    Camera,   // fills the view of its camera, at a distance from it
    World,    // stands in the world with the size it was given
};
BOOST_DESCRIBE_ENUM(CanvasMode, Overlay, Camera, World)

// What screens are designed for, in canvas units.
inline constexpr Vector2 ReferenceScreen{1080, 1920};

// The ground of the graphics below it. A root canvas is as large as the screen, and scaled so that the reference size
// always fits whole; what is left over shows more. One inside another only sorts: with OverrideSorting it leaves its
// place in the hierarchy, and the masks above, for a sorting order of its own.
class Canvas : public Component {
public:
    CanvasMode Mode = CanvasMode::Overlay;
    // Sees the canvas in the modes Camera and World; without one, the first camera that is on.
    Handle<Engine::Camera> Camera;
    float PlaneDistance = 100;
    Vector2 ReferenceSize = ReferenceScreen;
    bool OverrideSorting = false;
    int SortingOrder = 0;

    // Raised in each frame, after layout and before drawing.
    static inline Event<> BeforeDraw;

    // The outermost canvas above or this one.
    Canvas& Root();
    // For conversions between screen and canvas: null on an overlay canvas.
    Handle<Engine::Camera> ConversionCamera();
    // Pixels a canvas unit.
    float ScaleFactor() const;
    // Takes over the screen's size at once.
    void Fit();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    BOOST_DESCRIBE_CLASS(Canvas, (Component),
                         (Mode, Camera, PlaneDistance, ReferenceSize, OverrideSorting, SortingOrder), (), ())
};

// Lets the graphics of its canvas be hit; while disabled, taps go through all of them. A root canvas gets one by
// itself, one inside another follows those above unless it has its own.
class CanvasRaycaster : public Component {};

// The nearest canvas above an object, or on it; null outside.
Handle<Canvas> CanvasOf(const SceneObject& object);

}  // namespace Engine
