#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Engine/Animation/StateAnimator.h"

namespace Kavo::Features::Chest {

class BaseChest3DView : public Component {
public:
    // Where rewards leave the chest and arrive in it.
    Handle<RectTransform> RewardsOrigin() const { return _rewardsOrigin; }
    void SetActive(bool isActive) { Owner().SetActive(isActive); }

protected:
    Handle<ClipPlayer> _animation;

private:
    Handle<RectTransform> _rewardsOrigin;

    BOOST_DESCRIBE_CLASS(BaseChest3DView, (Component), (), (_animation), (_rewardsOrigin))
};

// Collects what is won while a round runs. In the last chance it looks different. All waits end quietly when cancelled,
// and when the chest is hidden.
class InRoundChest3DView : public BaseChest3DView {
public:
    Task<> PlayEnteringAnimationAsync(CancellationToken token) { return PlayAsync("Enter", "IdleClosed", token); }
    Task<> PlayRewardEnteringAnimationAsync(CancellationToken token) {
        return PlayAsync("RewardEntering", "IdleOpen", token);
    }
    Task<> PlayCapOpeningAnimationAsync(CancellationToken token) { return PlayAsync("Open", "IdleOpen", token); }
    Task<> PlayCapClosingAnimationAsync(bool isTamboTime, CancellationToken token);
    bool IsInClosedIdleState() const { return IsInState("IdleClosed") || IsInState("IdleTamboTime"); }
    bool IsInState(std::string_view state) const { return _animator->State() == state; }
    void PlayTransitionToTamboTime();
    void SetInitialState() { _animator->Rebind(); }
    void PlayLastChanceBoosterRewardEffect();

private:
    Task<> PlayAsync(const char* trigger, std::string state, const CancellationToken& token);

    Handle<StateAnimator> _animator;
    Handle<Particles> _lastChanceBoosterRewardEffect;  // may be missing

    BOOST_DESCRIBE_CLASS(InRoundChest3DView, (BaseChest3DView), (), (), (_animator, _lastChanceBoosterRewardEffect))
};

// Brings the rewards into the round's summary.
class SummaryChest3DView : public BaseChest3DView {
public:
    float SlideOutDelaySeconds = 0.2f;

    // Ends when this share of the opening clip has played: 1 is the whole clip.
    Task<> PlayCapOpeningAnimationAsync(float progressToWait, CancellationToken token);
    void PlayIdleOpenAnimation() { _animation->CrossFade("Summary_Chest_IdleOpen", _idleCrossFadeSeconds); }
    Task<> PlayCapClosingAnimationAsync(CancellationToken token) {
        return _animation->PlayAsync("Summary_Chest_CapClosing", std::move(token));
    }
    void StopBubbleParticles();

private:
    float _idleCrossFadeSeconds = 0.3f;
    Handle<Particles> _bubbles;  // with its child particles

    BOOST_DESCRIBE_CLASS(SummaryChest3DView, (BaseChest3DView), (SlideOutDelaySeconds), (),
                         (_idleCrossFadeSeconds, _bubbles))
};

}  // namespace Kavo::Features::Chest
