#pragma once

#include "Engine/Animation/Curve.h"

namespace Kavo::Core {

enum class AnimationSkipType : std::int32_t { Skip, SpeedUp };
BOOST_DESCRIBE_ENUM(AnimationSkipType, Skip, SpeedUp)

// How much an animation is hurried when the player skips: all at once, or a step each time.
struct AnimationSkipConfig {
    AnimationSkipType SkipType = AnimationSkipType::Skip;
    float SkipSpeed = 100;
    Curve SpeedUpCurve = Curve::Straight({0, 1}, {1, 10});  // the speed, by the share of the levels that is reached
    int SpeedUpMaxLevel = 5;

    // The speed after one more skip.
    float NextSpeed(int& level) const;
};
BOOST_DESCRIBE_STRUCT(AnimationSkipConfig, (), (SkipType, SkipSpeed, SpeedUpCurve, SpeedUpMaxLevel))

// Something that can be hurried.
class IAnimationSkipHandler {
public:
    virtual ~IAnimationSkipHandler() = default;
    virtual void SkipAnimation(const AnimationSkipConfig& config) = 0;
    // Called once a frame.
    virtual void UpdateAnimation() {}
};

// Hurries what is registered when the player taps twice. Tweens, delays and flights are registered by MakeSkippable,
// clips and animators by components on their objects.
class IAnimationSkipService {
public:
    virtual ~IAnimationSkipService() = default;

    // Hurries the handler at each skip, until the subscription ends.
    [[nodiscard]] virtual Subscription RegisterHandler(Ref<IAnimationSkipHandler> handler,
                                                       AnimationSkipConfig config = {}) = 0;
    // `triggerSource` says who asks.
    virtual void TriggerSkipAnimations(const std::string& triggerSource) = 0;
    // For a chain of animations: after one skip, all that are registered later are hurried at once, until
    // StopAutoSkip().
    virtual void StartAutoSkip() = 0;
    virtual void StopAutoSkip() = 0;
    // Raised with the source, before anything is hurried.
    virtual Event<std::string>& SkipTriggered() = 0;
};

}  // namespace Kavo::Core
