#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/StateAnimator.h"

#include "Kavo/Core/UI/AnimationSkip/IAnimationSkipService.h"

namespace Kavo::Core {

// Hurries the clips of the ClipPlayer beside it whenever the player skips animations, while this component is on. A
// clip has its own speed again once it has stopped; with IsSkipBeforePlay those that didn't play are hurried too, and
// stay so.
class AnimationSkipAnimationComponent : public Component, public IAnimationSkipHandler {
public:
    bool IsSkipBeforePlay = false;
    std::vector<std::string> IgnoredClips;
    Ref<const AnimationSkipConfig> CustomSkipConfig;  // instead of the usual one

    void SkipAnimation(const AnimationSkipConfig& config) override;
    void UpdateAnimation() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Handle<ClipPlayer> _player;
    std::unordered_map<std::string, int> _levels;  // how often each clip was hurried
    Subscription _registration;

    BOOST_DESCRIBE_CLASS(AnimationSkipAnimationComponent, (Component),
                         (IsSkipBeforePlay, IgnoredClips, CustomSkipConfig), (), (_player))
};

// Hurries the StateAnimator beside it whenever the player skips animations, until the animator's present state ends.
// With IsSkipBeforePlay, the animator stays hurried.
class AnimationSkipAnimatorComponent : public Component, public IAnimationSkipHandler {
public:
    bool IsSkipBeforePlay = false;
    Ref<const AnimationSkipConfig> CustomSkipConfig;

    void SkipAnimation(const AnimationSkipConfig& config) override;
    void UpdateAnimation() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void EndHurry();
    bool IsPlaying() const { return _animator->NormalizedTime() > 0 && _animator->NormalizedTime() < 1; }

    Handle<StateAnimator> _animator;
    std::string _hurriedState;
    int _level = 0;
    Subscription _registration;

    BOOST_DESCRIBE_CLASS(AnimationSkipAnimatorComponent, (Component), (IsSkipBeforePlay, CustomSkipConfig), (),
                         (_animator))
};

// Skips animations when the screen is tapped often enough, wherever: with the defaults twice within half a second, and
// again with each further tap.
class AnimationSkipClickComponent : public Component {
public:
    int ClicksToTrigger = 2;
    float ClicksResetDelay = 0.5f;
    std::string TriggerSource;

    void Update() override;

private:
    int _clicksMade = 0;
    float _inactiveDelay = 0;

    BOOST_DESCRIBE_CLASS(AnimationSkipClickComponent, (Component), (ClicksToTrigger, ClicksResetDelay, TriggerSource),
                         (), ())
};

}  // namespace Kavo::Core
