/*
 * Plays screens in and out, where a new call takes over from the one before.
 * ScreenConstructAnimator gathers its parts once and runs them together under one cancellation
 * source, made from the caller's token. CustomConstructAnimator plays a clip instead and counts
 * its calls, so that an outdated hide can't switch the object off.
 */
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Core {

COMPONENT(ScreenConstructAnimator);
COMPONENT(CustomConstructAnimator);

void ScreenConstructAnimator::OnCreated() {
    BaseConstructAnimator::OnCreated();
    // Takes the screen down only if nobody has played or snapped its parts before.
    if (_awakeDeconstructed && !_hasParts) {
        for (const auto& part : Parts()) {
            part->SnapToDeconstructedState();
        }
    }
    // Gathers the parts now if that hasn't happened yet, so that they are initialised before the
    // first play.
    Parts();
}

void ScreenConstructAnimator::OnDestroyed() {
    CancelAnimation();
    BaseConstructAnimator::OnDestroyed();
}

// Parts below another animator further down belong to that one.
const std::vector<Handle<BaseConstructAnimation>>& ScreenConstructAnimator::Parts() {
    // The flag is set by the first call for good, so parts added later aren't found.
    if (!std::exchange(_hasParts, true)) {
        for (const auto& part : Owner().AllInChildren<BaseConstructAnimation>(true)) {
            if (part->FindInParents<ScreenConstructAnimator>(true) == Handle(this)) {
                part->Initialize();
                _parts.push_back(part);
            }
        }
    }
    // This may shorten the list that callers hold by reference, so don't call Parts() inside a
    // loop over it.
    std::erase(_parts, nullptr);
    return _parts;
}

Task<> ScreenConstructAnimator::PlayConstructAsync(CancellationToken token) {
    _isDeconstructed = false;
    CancelAnimation();
    _animation = CancellationSource(token);
    // A listener of ConstructionStarted may make another call, which replaces _animation. This
    // copy then keeps the parts on the cancelled token of this call.
    auto animation = _animation.Token();
    _isConstructing = true;
    ConstructionStarted.Raise();
    // All parts go down before the first one starts, so that one with a delay doesn't show
    // meanwhile.
    for (const auto& part : Parts()) {
        part->SnapToDeconstructedState();
    }
    std::vector<Task<>> running;
    for (const auto& part : Parts()) {
        running.push_back(part->PlayConstructAnimationAsync(Settings, animation));
    }
    if (co_await Quietly(WhenAllOrFailure(std::move(running)))) {
        OnConstructed();
    }
}

Task<> ScreenConstructAnimator::PlayDeconstructAsync(CancellationToken token) {
    _isDeconstructed = true;
    CancelAnimation();
    _animation = CancellationSource(token);
    std::vector<Task<>> running;
    for (const auto& part : Parts()) {
        running.push_back(part->PlayDeconstructAnimationAsync(Settings, _animation.Token()));
    }
    return WhenAllOrFailure(std::move(running));
}

void ScreenConstructAnimator::SnapToConstructedState() {
    CancelAnimation();
    ConstructionStarted.Raise();
    for (const auto& part : Parts()) {
        part->SnapToConstructedState();
    }
    OnConstructed();
}

void ScreenConstructAnimator::OnConstructed() {
    // Cleared before the event, since listeners such as TouchableOnceConstructed read it.
    _isConstructing = false;
    _firstConstructed.TryComplete();
    Constructed.Raise();
}

void ScreenConstructAnimator::SnapToDeconstructedState() {
    _isDeconstructed = true;
    CancelAnimation();
    for (const auto& part : Parts()) {
        part->SnapToDeconstructedState();
    }
}

void CustomConstructAnimator::OnCreated() {
    BaseConstructAnimator::OnCreated();
    if (_awakeDeconstructed && _latestCall == 0) {
        Owner().SetActive(false);
    }
}

Task<> CustomConstructAnimator::PlayConstructAsync(CancellationToken token) {
    _latestCall++;
    Owner().SetActive(true);
    return _animation->PlayAsync("Show", std::move(token));
}

Task<> CustomConstructAnimator::PlayDeconstructAsync(CancellationToken token) {
    auto call = ++_latestCall;
    co_await _animation->PlayAsync("Hide", std::move(token));
    // If a hide was call 2 and a show has made _latestCall 3 since, the object stays on.
    if (call == _latestCall) {
        Owner().SetActive(false);
    }
}

}  // namespace Kavo::Core
