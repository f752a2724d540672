#pragma once

#include "Engine/UI/Graphic.h"

#include "Kavo/Core/UI/Transitions/TransitionView.h"

namespace Kavo::Core {

// Stands on a graphic of a MultiLayerTransitionView, which fades it in from `Start` to `End`, shares of the way.
class OverlayAnimationLayer : public Component {
public:
    float Start = 0;
    float End = 1;

    void SetProgress(float globalProgress);

private:
    Handle<Graphic> _overlay;

    BOOST_DESCRIBE_CLASS(OverlayAnimationLayer, (Component), (Start, End), (), (_overlay))
};

// Covers the screen layer by layer, and uncovers it backwards from wherever it is. It stays switched on, so its layers
// should let taps through.
class MultiLayerTransitionView : public TransitionView {
public:
    void ShowImmediate() override { MoveTo(1); }
    void HideImmediate() override { MoveTo(0); }
    Task<> ShowAsync(CancellationToken token) override { return MoveAsync(1, std::move(token)); }
    Task<> HideAsync(CancellationToken token) override { return MoveAsync(0, std::move(token)); }

    void OnEnabled() override;

private:
    void MoveTo(float progress);
    Task<> MoveAsync(float target, CancellationToken token);
    void SetProgress(float progress);

    float _duration = 0.5f;
    float _progress = 0;
    int _latestCall = 0;

    BOOST_DESCRIBE_CLASS(MultiLayerTransitionView, (TransitionView), (), (), (_duration))
};

}  // namespace Kavo::Core
