#pragma once

#include "Base/Event.h"

#include "Kavo/Core/UI/Construct/BaseConstructAnimation.h"
#include "Kavo/Core/UI/Construct/BaseConstructAnimator.h"

namespace Kavo::Core {

// Builds a screen up of its parts: all objects below it that have a construct animation, together. A newer call stops
// the one that runs, where it stands.
class ScreenConstructAnimator : public BaseConstructAnimator {
public:
    ScreenConstructSettings Settings;

    Event<> ConstructionStarted;
    // Also raised after a construction that was cut short, so it may come twice.
    Event<> Constructed;

    Task<> PlayConstructAsync(CancellationToken token) override;
    Task<> PlayDeconstructAsync(CancellationToken token) override;
    // Builds the screen up at once, and raises ConstructionStarted and Constructed.
    void SnapToConstructedState();
    // Takes the screen down at once, without an event.
    void SnapToDeconstructedState();
    void CancelAnimation() { std::exchange(_animation, CancellationSource()).Cancel(); }

    // Until the screen has been built up for the first time; at once if it has.
    Task<> WaitUntilConstructedAsync(CancellationToken token) const {
        return Attached(_firstConstructed.Task(), std::move(token));
    }

    bool IsConstructing() const { return _isConstructing; }
    // From the start of a deconstruction to that of the next construction.
    bool IsDeconstructed() const { return _isDeconstructed; }

    void OnCreated() override;
    void OnDestroyed() override;

private:
    const std::vector<Handle<BaseConstructAnimation>>& Parts();
    void OnConstructed();

    bool _awakeDeconstructed = false;
    bool _isConstructing = false;
    bool _isDeconstructed = false;
    bool _hasParts = false;
    std::vector<Handle<BaseConstructAnimation>> _parts;
    CancellationSource _animation;
    CompletionSource<> _firstConstructed;

    BOOST_DESCRIBE_CLASS(ScreenConstructAnimator, (BaseConstructAnimator), (Settings), (), (_awakeDeconstructed))
};

// Builds a screen up and takes it down by the clips "Show" and "Hide" of its object, not part by part. The object is
// switched off while the screen is away.
class CustomConstructAnimator : public BaseConstructAnimator {
public:
    Task<> PlayConstructAsync(CancellationToken token) override;
    // Switches the object off, also when it is cancelled.
    Task<> PlayDeconstructAsync(CancellationToken token) override;

    void OnCreated() override;

private:
    Handle<ClipPlayer> _animation;
    bool _awakeDeconstructed = false;
    int _latestCall = 0;

    BOOST_DESCRIBE_CLASS(CustomConstructAnimator, (BaseConstructAnimator), (), (), (_animation, _awakeDeconstructed))
};

}  // namespace Kavo::Core
