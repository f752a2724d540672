#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Engine/Animation/Tween.h"

#include "Kavo/Core/UI/Graphics/TintedImage.h"
#include "Kavo/Core/UI/Reactions/A2bReactionAnimatorBase.h"

namespace Kavo::Core {

// How something pulses when an item lands on it. The curves go from 0 to 1 over the duration. The defaults don't move
// anything.
struct A2bReactionAnimationSettings {
    float Duration = 1;
    Curve ScaleCurve = Curve::Constant(1);
    Curve TintCurve = Curve::Constant(1);  // the alpha of the tints
    float ParticleEmissionDelay = 0;
};
BOOST_DESCRIBE_STRUCT(A2bReactionAnimationSettings, (), (Duration, ScaleCurve, TintCurve, ParticleEmissionDelay))

// The target pulses, flashes and throws sparks at each item, and plays a clip after the last one. What is left out
// stays still.
class A2BReactionAnimatorTweenView : public A2bReactionAnimatorBase {
public:
    Handle<RectTransform> ScaleTarget;
    std::vector<Handle<TintedImage>> TintTarget;
    std::vector<Handle<Particles>> Sparks;  // each emits its burst
    Ref<const A2bReactionAnimationSettings> Preset = std::make_shared<A2bReactionAnimationSettings>();
    std::string AllItemsCompletedClip;  // of the clip player beside it

    Task<> PlayOnItemCompleteAnimationAsync(CancellationToken token) override;
    Task<> PlayOnAllItemsCompleteAnimationAsync(CancellationToken token) override;

private:
    void ApplyProgress(float progress);
    void PlayParticles();

    Tween _pulse;

    BOOST_DESCRIBE_CLASS(A2BReactionAnimatorTweenView, (A2bReactionAnimatorBase),
                         (ScaleTarget, TintTarget, Sparks, Preset, AllItemsCompletedClip), (), ())
};

// Plays a clip of the player beside it for each item, and another one after the last.
class A2BReactionAnimatorView : public A2bReactionAnimatorBase {
public:
    std::string ItemCompleteClip;
    std::string AllItemsCompleteClip;

    Task<> PlayOnItemCompleteAnimationAsync(CancellationToken token) override;
    Task<> PlayOnAllItemsCompleteAnimationAsync(CancellationToken token) override;

private:
    BOOST_DESCRIBE_CLASS(A2BReactionAnimatorView, (A2bReactionAnimatorBase), (ItemCompleteClip, AllItemsCompleteClip),
                         (), ())
};

}  // namespace Kavo::Core
