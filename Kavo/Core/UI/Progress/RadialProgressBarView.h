#pragma once

#include "Engine/Animation/Curve.h"
#include "Engine/UI/Shape.h"

#include "Kavo/Core/UI/Animation/AnimatedValueBaseView.h"

namespace Kavo::Core {

// A ring that fills clockwise and changes its colour on the way, with a tip at its end.
class RadialProgressBarView : public AnimatedValueBaseView {
public:
    Handle<Ring> Bar;
    // Turns around the middle of the ring, once at 1.
    Handle<RectTransform> TipHolder;
    // Without one the ring keeps its colour.
    std::optional<Engine::Gradient> Gradient;

    void SetProgress(float progress) { Progress = progress; }

private:
    void OnValueChanged(float value) override;

    BOOST_DESCRIBE_CLASS(RadialProgressBarView, (AnimatedValueBaseView), (Bar, TipHolder, Gradient), (), ())
};

}  // namespace Kavo::Core
