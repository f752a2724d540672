#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Core {

// Covers the screen and uncovers it with its clips "Show" and "Hide". Without them it does so at once. A newer call
// wins over one that still runs, which ends then.
class TransitionView : public Component {
public:
    virtual void ShowImmediate();
    virtual void HideImmediate();
    virtual Task<> ShowAsync(CancellationToken token);
    // Switches its object off, also when it is cancelled.
    virtual Task<> HideAsync(CancellationToken token);

private:
    Task<> PlayAsync(const char* clip, CancellationToken token);
    void ShowEndOf(const char* clip);

    Handle<ClipPlayer> _animation;
    int _latestCall = 0;

    BOOST_DESCRIBE_CLASS(TransitionView, (Component), (), (), (_animation))
};

// A transition that fades in and out, without clips.
class AlphaTransitionView : public TransitionView {
public:
    static constexpr double FadeDurationSeconds = 0.1;

    void ShowImmediate() override;
    void HideImmediate() override;
    Task<> ShowAsync(CancellationToken token) override;
    Task<> HideAsync(CancellationToken token) override;

private:
    void StopFade() { std::exchange(_fade, {}).Kill(); }
    Task<> FadeAsync(float alpha, Ease ease, CancellationToken token);

    Handle<CanvasGroup> _canvasGroup;
    Tween _fade;

    BOOST_DESCRIBE_CLASS(AlphaTransitionView, (TransitionView), (), (), (_canvasGroup))
};

}  // namespace Kavo::Core
