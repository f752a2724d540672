#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"

namespace Kavo::Core {

// The strip at the foot of results and rewards: it slides in, goes on by itself when one text has wiped away the other,
// or at a tap on it, and slides out. What is cancelled ends quietly, and the strip stays where it is.
class ClickOrTimeoutPrompt : public Component {
public:
    // Slides in, waits and slides out. `onCompleted` is called before it slides out.
    Task<> WaitForClickOrTimeoutAsync(CancellationToken token = {}, std::function<void()> onCompleted = {});
    // Only waits for the tap or the end of the wipe.
    Task<> WaitForContinueAsync(CancellationToken token = {});
    Task<> SlideOutAsync(CancellationToken token = {});

    void OnCreated() override;

private:
    Task<> BumpAsync(CancellationToken token);
    void StopBump();
    // Makes the two texts as wide as the incoming one, which stays hidden until the wipe begins. Returns their size.
    Vector2 PrepareWipeLayout();
    Sequence BuildWipeSequence();

    Handle<Button> _continueButton;
    Handle<ClipPlayer> _animation;
    Handle<Label> _incomingText;
    Handle<Label> _outgoingText;
    Handle<RectTransform> _incomingMaskContainer;
    Handle<RectTransform> _outgoingMaskContainer;
    float _tweenDuration = 3;
    float _extraWidthPadding = 10;
    bool _autoContinueOnAnimationComplete = true;
    bool _loopAnimation = false;  // then only a tap ends it
    bool _hapticsEnabled = true;
    bool _isSecondBumpEnabled = false;  // bumps every two seconds
    Tween _wipe;
    std::optional<CancellationSource> _bump;

    BOOST_DESCRIBE_CLASS(ClickOrTimeoutPrompt, (Component), (), (),
                         (_continueButton, _animation, _incomingText, _outgoingText, _incomingMaskContainer,
                          _outgoingMaskContainer, _tweenDuration, _extraWidthPadding, _autoContinueOnAnimationComplete,
                          _loopAnimation, _hapticsEnabled, _isSecondBumpEnabled))
};

}  // namespace Kavo::Core
