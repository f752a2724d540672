/*
 * Clamps the shape of the screen to the supported range and fits the root canvas, the constrained
 * rectangle, the scale targets and the bars to it. Constrain() runs on enabling and when the
 * rectangle changes; it works out the sizes, and Apply() spreads them and raises the event last,
 * when the getters already give the new values. Disabling goes through Apply() too, with the
 * canvas size remembered on enabling.
 */
#include "Kavo/Core/UI/Layout/AspectRatioConstrain.h"

#include "Engine/UI/Screen.h"
#include "Engine/UI/Shape.h"

namespace Kavo::Core {

COMPONENT(AspectRatioConstrain);

float AspectRatioConfig::MinAspectRatio() const {
    return SupportedRatios.empty() ? 9 / 19.5f : std::ranges::min(SupportedRatios, {}, &AspectRatio::Ratio).Ratio();
}

float AspectRatioConfig::MaxAspectRatio() const {
    return SupportedRatios.empty() ? 3 / 4.0f : std::ranges::max(SupportedRatios, {}, &AspectRatio::Ratio).Ratio();
}

Rect AspectRatioConstrain::CalculateViewport(float screenAspectRatio, float targetAspectRatio) {
    if (screenAspectRatio > targetAspectRatio) {
        // A square screen with a target of 0.75 gets a viewport 0.75 wide, starting at 0.125.
        float width = targetAspectRatio / screenAspectRatio;
        return {(1 - width) / 2, 0, width, 1};
    }
    float height = screenAspectRatio / targetAspectRatio;
    return {0, (1 - height) / 2, 1, height};
}

void AspectRatioConstrain::SetScaleTargets(const std::vector<Handle<RectTransform>>& targets) {
    _scaleTargets.clear();
    for (const auto& target : targets) {
        // The scale found here counts as the one at rest, so targets must be handed over unshrunk.
        _scaleTargets.push_back({target, target->LocalScale()});
    }
    ScaleTargets();
}

void AspectRatioConstrain::OnEnabled() {
    Component::OnEnabled();
    // Must be read before Constrain(), which overwrites the canvas's size.
    _baseReferenceResolution = CanvasOf(Owner())->Root().ReferenceSize;
    Constrain();
}

void AspectRatioConstrain::OnDisabled() {
    // No real screen has the ratio 0, so the next enabling is sure to fit everything again.
    _screenRatio = 0;
    _scale = 1;
    Apply(_baseReferenceResolution, {0, 0, 1, 1});
    Component::OnDisabled();
}

void AspectRatioConstrain::Constrain() {
    Vector2 screen = Screen::Current().Size();
    if (screen.X <= 0 || screen.Y <= 0) {
        return;
    }
    float ratio = screen.X / screen.Y;
    // Stops a loop: what follows changes this rectangle, too.
    if (NearlyEqual(std::exchange(_screenRatio, ratio), ratio)) {
        return;
    }
    float constrained = std::clamp(ratio, Config->MinAspectRatio(), Config->MaxAspectRatio());
    Vector2 base = _baseReferenceResolution;
    // Less than 1 only on screens that are too narrow: 0.4 / (9 / 19.5) is 0.8667.
    _scale = std::min(ratio / constrained, 1.0f);
    // One side of the base size stays and the other grows. From 1080 x 1920, a ratio of 0.75 gives
    // 1440 x 1920, and 9 / 19.5 gives 1080 x 2340.
    Apply(constrained > base.X / base.Y ? Vector2{base.Y * constrained, base.Y} : Vector2{base.X, base.X / constrained},
          CalculateViewport(ratio, constrained));
}

void AspectRatioConstrain::Apply(Vector2 referenceResolution, const Engine::Rect& viewport) {
    _referenceResolution = referenceResolution;
    _viewport = viewport;
    auto& canvas = CanvasOf(Owner())->Root();
    canvas.ReferenceSize = referenceResolution;
    canvas.Fit();
    if (Constrained) {
        Constrained->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        Constrained->SetSizeDelta(referenceResolution);
        Constrained->SetAnchoredPosition({});
    }
    ScaleTargets();
    ShowBars();
    _constraintChanged.Raise();
}

void AspectRatioConstrain::ScaleTargets() {
    for (const auto& [target, scale] : _scaleTargets) {
        if (target) {
            target->SetLocalScale(scale * _scale);
        }
    }
}

void AspectRatioConstrain::ShowBars() {
    if (!Overlay) {
        return;
    }
    // The bars end with a whole pixel.
    Vector2 screen = Screen::Current().Size();
    Vector2 bar{std::ceil(_viewport.X * screen.X) / screen.X, std::ceil(_viewport.Y * screen.Y) / screen.Y};
    bool isUpright = _viewport.Width < 1;
    // Bars are made once and then only moved.
    for (auto& rect : _bars) {
        if (!rect) {
            auto shape = SceneObject::Create("Bar", Overlay.Get())->Add<Shape>();
            shape->Fill = Engine::Colour{0, 0, 0, 1};
            rect = &shape->OwnTransform();
            rect->SetSizeDelta({});
        }
    }
    // Without a cut, bar.Y is 0 and both bars shrink to no height.
    _bars[0]->SetAnchors({0, 0}, isUpright ? Vector2{bar.X, 1} : Vector2{1, bar.Y});
    _bars[1]->SetAnchors(isUpright ? Vector2{1 - bar.X, 0} : Vector2{0, 1 - bar.Y}, {1, 1});
}

}  // namespace Kavo::Core
