#pragma once

#include "Base/Event.h"
#include "Engine/Assets/Assets.h"
#include "Engine/UI/Canvas.h"

#include "Kavo/Core/UI/Layout/AspectRatioConfig.h"

namespace Kavo::Core {

class IAspectRatioConstrain {
public:
    virtual ~IAspectRatioConstrain() = default;
    virtual Event<>& ConstraintChanged() = 0;
    // The part of the screen that the game takes, from 0 to 1.
    virtual Engine::Rect Viewport() const = 0;
    // The size of the viewport in canvas units.
    virtual Vector2 ReferenceResolution() const = 0;
};

// Holds the interface within the supported shapes. Its object fills the root canvas. On a screen that is too wide or
// too narrow, the rectangle below it named Constrained keeps to the middle, and black bars cover the rest and take its
// taps.
class AspectRatioConstrain : public Component, public IAspectRatioConstrain {
public:
    Handle<RectTransform> Constrained;
    // Covers the screen; gets the bars.
    Handle<SceneObject> Overlay;
    Ref<const AspectRatioConfig> Config = std::make_shared<AspectRatioConfig>();

    Event<>& ConstraintChanged() override { return _constraintChanged; }
    Engine::Rect Viewport() const override { return _viewport; }
    Vector2 ReferenceResolution() const override { return _referenceResolution; }
    // Things in the world that shrink on screens that are too narrow.
    void SetScaleTargets(const std::vector<Handle<RectTransform>>& targets);

    static Engine::Rect CalculateViewport(float screenAspectRatio, float targetAspectRatio);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnRectChanged() override { Constrain(); }

private:
    struct ScaleTarget {
        Handle<RectTransform> Target;
        Vector3 Scale;  // at rest
    };
    // Fits everything anew if the shape of the screen has changed.
    void Constrain();
    void Apply(Vector2 referenceResolution, const Engine::Rect& viewport);
    void ScaleTargets();
    void ShowBars();

    Event<> _constraintChanged;
    Engine::Rect _viewport{0, 0, 1, 1};
    Vector2 _baseReferenceResolution;
    Vector2 _referenceResolution = ReferenceScreen;
    std::vector<ScaleTarget> _scaleTargets;
    std::array<Handle<RectTransform>, 2> _bars;
    float _screenRatio = 0;
    float _scale = 1;

    BOOST_DESCRIBE_CLASS(AspectRatioConstrain, (Component), (Constrained, Overlay, Config), (), ())
};

}  // namespace Kavo::Core
