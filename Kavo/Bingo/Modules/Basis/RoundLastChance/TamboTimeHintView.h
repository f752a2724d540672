#pragma once

#include "Base/Random.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/TamboTimeHintAnimator.h"

namespace Kavo::Bingo::RoundLastChance {

// A flock that flies across the screen, each figure on an arc of its own. Larger figures are nearer, and so quicker.
class TamboTimeTamboMenView : public Component {
public:
    // Ends when all figures have landed.
    Task<> PlayAsync(CancellationToken token);

    void OnCreated() override;

private:
    Task<> FlyAsync(Handle<RectTransform> figure, float size, double delay, CancellationToken token);

    std::vector<Handle<RectTransform>> _figures;
    // Distance and height of the places where flights begin. They end on the other side, lower by the drop.
    Vector2 _distanceRange{700, 900};
    Vector2 _heightRange{0, 0};
    Vector2 _endDropRange{50, 200};
    Vector2 _startDelayRange{0, 0.5f};
    Vector2 _launchAngleRange{45, 65};
    Vector2 _peakPositionRange{0.25f, 0.75f};
    Vector2 _sizeRange{0.7f, 1.3f};
    // The time that the largest and the smallest figure take.
    Vector2 _flightSecondsRange{0.6f, 1.2f};
    // The tilt at the start and at the end of a flight to the right.
    Vector2 _tiltRange{30, -45};
    Random _random;

    BOOST_DESCRIBE_CLASS(TamboTimeTamboMenView, (Component), (), (),
                         (_figures, _distanceRange, _heightRange, _endDropRange, _startDelayRange, _launchAngleRange,
                          _peakPositionRange, _sizeRange, _flightSecondsRange, _tiltRange))
};

class TamboTimeHintView : public Component, public ITamboTimeHintView {
public:
    float TransitionDelaySeconds() const override { return _transitionDelaySeconds; }
    Task<> ShowTamboTimeTextAsync(CancellationToken token) override;
    Task<> PlayDaughterAnimationAsync(CancellationToken token) override {
        return _daughter->PlayAsync(std::move(token));
    }
    Task<> PlayTamboMenAsync(CancellationToken token) override { return _tamboMen->PlayAsync(std::move(token)); }

    void OnCreated() override;

private:
    Handle<SceneObject> _tamboTimeImage;
    Handle<SceneObject> _overlay;
    Handle<ClipPlayer> _animation;
    Handle<ClipPlayer> _daughter;
    Handle<TamboTimeTamboMenView> _tamboMen;
    float _transitionDelaySeconds = 0.3f;

    BOOST_DESCRIBE_CLASS(TamboTimeHintView, (Component), (), (),
                         (_tamboTimeImage, _overlay, _animation, _daughter, _tamboMen, _transitionDelaySeconds))
};

}  // namespace Kavo::Bingo::RoundLastChance
