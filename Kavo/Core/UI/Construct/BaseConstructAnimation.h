#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/CanvasGroup.h"

#include "Kavo/Core/UI/Construct/ScreenConstructSettings.h"

namespace Kavo::Core {

// How one part of a screen comes and goes; stands on that part, below the screen's ScreenConstructAnimator. A cancelled
// play stops where it is, and ends normally unless it had not begun yet.
class BaseConstructAnimation : public Component {
public:
    // Called once, before all else. The part's present state is the one that it builds up to.
    virtual void Initialize() {}
    virtual Task<> PlayConstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) = 0;
    virtual Task<> PlayDeconstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) = 0;
    virtual void SnapToConstructedState() = 0;
    virtual void SnapToDeconstructedState() = 0;

protected:
    float _delay = 0;

private:
    BOOST_DESCRIBE_CLASS(BaseConstructAnimation, (Component), (), (_delay), ())
};

// Grows a little too large and fades in; shrinks and fades out.
class ScaleFadeAnimation : public BaseConstructAnimation {
public:
    void Initialize() override;
    Task<> PlayConstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) override;
    Task<> PlayDeconstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) override;
    void SnapToConstructedState() override { Set(1, _defaultAlpha); }
    void SnapToDeconstructedState() override { Set(_scaleHidden, 0); }

private:
    void Set(float scale, float alpha);

    Handle<CanvasGroup> _canvasGroup;
    float _scaleAnticipation = 1.05f;
    float _scaleHidden = 0.5f;
    Vector3 _defaultLocalScale;
    float _defaultAlpha = 1;

    BOOST_DESCRIBE_CLASS(ScaleFadeAnimation, (BaseConstructAnimation), (), (),
                         (_canvasGroup, _scaleAnticipation, _scaleHidden))
};

// Slides in along one axis, and out again. Not for the children of a layout, which places them itself.
class SlideAnimation : public BaseConstructAnimation {
public:
    void Initialize() override;
    Task<> PlayConstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) override;
    Task<> PlayDeconstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) override;
    void SnapToConstructedState() override { Set(_default); }
    void SnapToDeconstructedState() override { Set(_hideOffset); }

protected:
    SlideAnimation(float Vector2::* axis, float hideOffset) : _axis(axis), _hideOffset(hideOffset) {}

private:
    void Set(float position);
    Tween Move(float to, int frames, const ScreenConstructSettings& settings) const;
    // A small step away from the side where it hides.
    float Nudge() const { return _hideOffset >= _default ? -_nudge : _nudge; }

    float Vector2::* _axis;
    float _hideOffset;  // the place where the part is hidden, not the way there
    float _nudge = 10;
    float _default = 0;

    BOOST_DESCRIBE_CLASS(SlideAnimation, (BaseConstructAnimation), (), (), (_hideOffset, _nudge))
};

class SlideHorizontalAnimation : public SlideAnimation {
public:
    SlideHorizontalAnimation() : SlideAnimation(&Vector2::X, 300) {}

private:
    BOOST_DESCRIBE_CLASS(SlideHorizontalAnimation, (SlideAnimation), (), (), ())
};

class SlideVerticalAnimation : public SlideAnimation {
public:
    SlideVerticalAnimation() : SlideAnimation(&Vector2::Y, 600) {}

private:
    BOOST_DESCRIBE_CLASS(SlideVerticalAnimation, (SlideAnimation), (), (), ())
};

// Plays a clip of the part's player, and backwards when it goes.
class ClipAnimation : public BaseConstructAnimation {
public:
    Task<> PlayConstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) override {
        return PlayAsync(settings.ShowDelaySeconds + _delay, 1, std::move(token));
    }
    Task<> PlayDeconstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) override {
        return PlayAsync(settings.HideDelaySeconds + _delay, -1, std::move(token));
    }
    void SnapToConstructedState() override { Sample(1); }
    void SnapToDeconstructedState() override { Sample(0); }

protected:
    Task<> PlayAsync(float delay, float speed, CancellationToken token);
    void Sample(double normalizedTime) { _animation->Sample(_clip, normalizedTime); }

private:
    Handle<ClipPlayer> _animation;
    std::string _clip;  // empty: the player's default

    BOOST_DESCRIBE_CLASS(ClipAnimation, (BaseConstructAnimation), (), (), (_animation, _clip))
};

// Plays its clip only when the part comes.
class ClipAnimationConstruct : public ClipAnimation {
public:
    Task<> PlayDeconstructAnimationAsync(const ScreenConstructSettings&, CancellationToken) override {
        return ReadyTask();
    }
    void SnapToConstructedState() override {}

private:
    BOOST_DESCRIBE_CLASS(ClipAnimationConstruct, (ClipAnimation), (), (), ())
};

// Plays its clip only when the part goes, and forwards.
class ClipAnimationDeconstruct : public ClipAnimation {
public:
    Task<> PlayConstructAnimationAsync(const ScreenConstructSettings&, CancellationToken) override {
        return ReadyTask();
    }
    Task<> PlayDeconstructAnimationAsync(const ScreenConstructSettings& settings, CancellationToken token) override {
        return PlayAsync(settings.HideDelaySeconds + _delay, 1, std::move(token));
    }
    void SnapToConstructedState() override { Sample(0); }
    void SnapToDeconstructedState() override {}

private:
    BOOST_DESCRIBE_CLASS(ClipAnimationDeconstruct, (ClipAnimation), (), (), ())
};

}  // namespace Kavo::Core
