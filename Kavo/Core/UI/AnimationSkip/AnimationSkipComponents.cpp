/*
 * Connects clips, animators and taps with the skip service. The hurrying components are registered
 * while enabled: a trigger calls their SkipAnimation, which raises the speed and notes what was
 * hurried, and UpdateAnimation later puts the speed back to 1. The click component works from the
 * other end and sends the trigger.
 */
#include "Kavo/Core/UI/AnimationSkip/AnimationSkipComponents.h"

#include "Engine/UI/Screen.h"

#include "Kavo/Core/UI/AnimationSkip/AnimationSkipService.h"

namespace Kavo::Core {

COMPONENT(AnimationSkipAnimationComponent);
COMPONENT(AnimationSkipAnimatorComponent);
COMPONENT(AnimationSkipClickComponent);

template <class T>
static Subscription Register(T* component) {
    // The handler may be skipped within this call, before the caller has stored the subscription.
    const auto& config = component->CustomSkipConfig;
    return AnimationSkipService::Current().RegisterHandler(Self(component), config ? *config : AnimationSkipConfig());
}

void AnimationSkipAnimationComponent::OnEnabled() {
    Component::OnEnabled();
    _registration = Register(this);
}

void AnimationSkipAnimationComponent::OnDisabled() {
    _registration.Reset();
    // Clips that play when the object is seen again must have their own speed.
    if (!IsSkipBeforePlay) {
        // Forgets the levels too, so speeding up starts from the first one again.
        for (const auto& [name, level] : std::exchange(_levels, {})) {
            _player->Find(name)->Speed = 1;
        }
    }
    Component::OnDisabled();
}

void AnimationSkipAnimationComponent::SkipAnimation(const AnimationSkipConfig& config) {
    for (const auto& [name, clip] : _player->Clips) {
        auto* state = _player->Find(name);
        if ((state->IsPlaying() || IsSkipBeforePlay) && std::ranges::find(IgnoredClips, name) == IgnoredClips.end()) {
            // The lookup also makes the entry by which UpdateAnimation knows the clip as hurried,
            // even where the level stays 0.
            state->Speed = config.NextSpeed(_levels[name]);
        }
    }
}

void AnimationSkipAnimationComponent::UpdateAnimation() {
    if (IsSkipBeforePlay) {
        return;
    }
    std::erase_if(_levels, [this](const auto& hurried) {
        auto* state = _player->Find(hurried.first);
        if (state->IsPlaying()) {
            return false;
        }
        state->Speed = 1;
        return true;
    });
}

void AnimationSkipAnimatorComponent::OnEnabled() {
    Component::OnEnabled();
    _registration = Register(this);
}

void AnimationSkipAnimatorComponent::OnDisabled() {
    _registration.Reset();
    EndHurry();
    Component::OnDisabled();
}

void AnimationSkipAnimatorComponent::SkipAnimation(const AnimationSkipConfig& config) {
    if (IsPlaying() || IsSkipBeforePlay) {
        _hurriedState = _animator->State();
        _animator->Speed = config.NextSpeed(_level);
    }
}

void AnimationSkipAnimatorComponent::UpdateAnimation() {
    // A changed state shows the end even when the next one is playing already.
    if (_animator->State() != _hurriedState || !IsPlaying()) {
        EndHurry();
    }
}

void AnimationSkipAnimatorComponent::EndHurry() {
    // An empty name means that nothing is hurried, so a speed set elsewhere is left alone.
    if (!IsSkipBeforePlay && !_hurriedState.empty()) {
        _animator->Speed = 1;
        _hurriedState.clear();
        _level = 0;
    }
}

void AnimationSkipClickComponent::Update() {
    // Measured from the last press, and checked before a new one is counted, so a late press
    // starts again at one.
    if (_clicksMade > 0) {
        _inactiveDelay += FrameClockOfProcess().ScaledDelta();
        if (_inactiveDelay >= ClicksResetDelay) {
            _clicksMade = 0;
            _inactiveDelay = 0;
        }
    }
    if (Screen::Current().Pointers().PressBegan()) {
        _inactiveDelay = 0;
        // The count isn't reset here: three quick presses trigger at the second and at the third.
        if (++_clicksMade >= ClicksToTrigger) {
            AnimationSkipService::Current().TriggerSkipAnimations(TriggerSource);
        }
    }
}

}  // namespace Kavo::Core
