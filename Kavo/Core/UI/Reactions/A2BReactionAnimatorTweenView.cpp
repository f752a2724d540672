/*
 * Plays the reactions of a target to landing items, either as a tween built in code or as clips of
 * the ClipPlayer on the same object. The tween view keeps its running pulse in _pulse, so that the
 * next item can end it and start over. Both views share PlayClip, which returns a finished task
 * when there is no player or no clip name.
 */
#include "Kavo/Core/UI/Reactions/A2BReactionAnimatorTweenView.h"

namespace Kavo::Core {

COMPONENT(A2BReactionAnimatorTweenView);
COMPONENT(A2BReactionAnimatorView);

// Plays the clip from its beginning.
static Task<> PlayClip(const Component& reaction, const std::string& clip, CancellationToken token) {
    auto player = reaction.Get<ClipPlayer>();
    if (!player || clip.empty()) {
        return ReadyTask();
    }
    player->Stop();
    return player->PlayAsync(clip, std::move(token));
}

Task<> A2BReactionAnimatorTweenView::PlayOnItemCompleteAnimationAsync(CancellationToken token) {
    // Ends the old pulse first, or two tweens would write the same scale and tint.
    _pulse.Kill();
    Sequence pulse;
    if (ScaleTarget || !TintTarget.empty()) {
        // Shows the start of the curves at once, not only with the first step of the tween.
        ApplyProgress(0);
        pulse.Append(Tween::Value(0, 1, Preset->Duration, this, &A2BReactionAnimatorTweenView::ApplyProgress));
    }
    if (!Sparks.empty()) {
        Sequence sparks;
        sparks.Interval(Preset->ParticleEmissionDelay).Call(this, &A2BReactionAnimatorTweenView::PlayParticles);
        // Inserted at 0, the sparks count their delay from the start of the pulse, not from its
        // end.
        pulse.Insert(0, sparks);
    }
    pulse.LinkTo(this);
    _pulse = pulse;
    return pulse.DoneQuietly(CancellationSource(token, LifetimeToken()).Token());
}

Task<> A2BReactionAnimatorTweenView::PlayOnAllItemsCompleteAnimationAsync(CancellationToken token) {
    return PlayClip(*this, AllItemsCompletedClip, std::move(token));
}

void A2BReactionAnimatorTweenView::ApplyProgress(float progress) {
    if (ScaleTarget) {
        ScaleTarget->SetLocalScale(Preset->ScaleCurve.At(progress));
    }
    for (const auto& target : TintTarget) {
        if (target) {
            target->TintColor.A = Preset->TintCurve.At(progress);
        }
    }
}

void A2BReactionAnimatorTweenView::PlayParticles() {
    for (const auto& particles : Sparks) {
        if (particles) {
            particles->Emit(particles->Burst);
        }
    }
}

Task<> A2BReactionAnimatorView::PlayOnItemCompleteAnimationAsync(CancellationToken token) {
    return PlayClip(*this, ItemCompleteClip, std::move(token));
}

Task<> A2BReactionAnimatorView::PlayOnAllItemsCompleteAnimationAsync(CancellationToken token) {
    return PlayClip(*this, AllItemsCompleteClip, std::move(token));
}

}  // namespace Kavo::Core
