/*
 * Lets a thing on an island appear, disappear and flash, either by tweens on its pivot or by the
 * clip of a container that carries it. OnCreated() records the pivot's normal place, size and
 * rotation, and every animation is measured from these and not from where the last one stopped.
 * Each public animation therefore first stops what is running and puts the pivot back. The white
 * flash, the effect and the shadows run beside the main movement, and the task doesn't wait for
 * them except in UnlockAsync().
 */
#include "Kavo/Features/Saga/Animations/SagaItemAnimation.h"

#include "Engine/Animation/Particles.h"

namespace Kavo::Features::Saga {

COMPONENT(ItemAnimatedConteinerView);
COMPONENT(SagaItemAnimation);

void ItemAnimatedConteinerView::Init(SceneObject& item) {
    item.SetParent(&_holder->Owner(), Keep::World);
    item.OwnTransform().SetLocalPosition({});
}

Task<> ItemAnimatedConteinerView::PlayAnimationAsync(CancellationToken token) {
    Owner().SetActive(true);
    return _animation->PlayAsync(std::move(token));
}

void SagaItemAnimation::OnCreated() {
    Component::OnCreated();
    if (!Pivot) {
        Pivot = &OwnTransform();
    } else if (Pivot.Get() != &OwnTransform()) {
        // The pivot leaves first and takes this object's place under the parent. If it was a child
        // of this object, the other order would hang the two into each other.
        Pivot->Owner().SetParent(Owner().Parent(), Keep::World);
        Owner().SetParent(&Pivot->Owner(), Keep::World);
    }
    // Read after the change of parents, because local values depend on the parent.
    _scale = Pivot->LocalScale();
    _position = Pivot->LocalPosition();
    _rotation = Pivot->LocalRotation();
    for (const auto& sprite : Owner().AllInChildren<SpriteRenderer>(true)) {
        // Shadows are left out, or they would flash white with the thing.
        if (std::ranges::find(Shadows, sprite) == Shadows.end()) {
            _flashSlots.push_back(sprite);
        }
    }
    // Kept in the order of Shadows, as FadeInShadows() uses the same index for both.
    std::ranges::transform(Shadows, std::back_inserter(_shadowAlphas),
                           [](const auto& shadow) { return shadow->Colour.A; });
}

void SagaItemAnimation::Stop() {
    _running.Kill();
    // Killing the flash also gives the sprites their own colours back, through its OnKill.
    _flash.Kill();
    // The member is emptied before the cancelling, so code that wakes up from it already finds a
    // fresh source.
    std::exchange(_carrying, CancellationSource()).Cancel();
}

void SagaItemAnimation::PutBack() {
    Pivot->SetLocalScale(_scale);
    Pivot->SetLocalPosition(_position);
    Pivot->SetLocalRotation(_rotation);
}

void SagaItemAnimation::ResetToDefault(bool active) {
    Stop();
    if (Pivot) {
        PutBack();
    } else {
        ErrorHandler::Report(Errors::Saga::ResetScaleFailedError,
                             Owner().Name() + " failed to reset scale. Pivot might be missing or destroyed.");
    }
    SetStanding(active);
}

void SagaItemAnimation::SetStanding(bool isStanding) {
    Owner().SetActive(isStanding);
    // Switched separately, so that shadows which aren't children of this object follow it too.
    SetShadowsActiveState(isStanding);
}

Sequence SagaItemAnimation::Build(Vector3 from, std::initializer_list<Step> steps) const {
    Sequence sequence;
    const auto seconds = Seconds();
    // Jumps go along the thing's own upward axis, so a tilted thing jumps at a tilt.
    const auto up = _rotation * Vector3(0, 1, 0);
    bool isFirst = true;
    for (const auto& step : steps) {
        auto scale = Tween::Scale(Pivot, Scaled(step.Scale), seconds * step.Share).Eased(step.ScaleEase);
        if (std::exchange(isFirst, false)) {
            // Only the first step sets a starting size; each later one goes on from where the step
            // before it ended.
            scale.From(Scaled(from));
        }
        sequence.Append(scale);
        if (step.Height) {
            // Heights count from the normal place and not from the step before, so a height of 0
            // brings the thing down again. A step without a height doesn't move it.
            sequence.Join(Tween::LocalMove(Pivot, _position + up * (*step.Height * Amplitude), seconds * step.Share)
                              .Eased(step.HeightEase));
        }
        if (step.Turn != 0) {
            // Turns are relative and add up: 960 + 480 = 1440 degrees are four full turns, so the
            // thing ends as it stood.
            sequence.Join(
                Tween::Rotate(Pivot, {0, step.Turn, 0}, seconds * step.Share).Relative().Eased(step.TurnEase));
        }
    }
    return sequence;
}

Task<> SagaItemAnimation::PlayAsync(Sequence sequence, CancellationToken token) {
    sequence.LinkTo(this);
    // Kept so that Stop() can end it. The task ends quietly then, so callers can't tell a cut
    // animation from a finished one.
    _running = sequence;
    return sequence.DoneQuietly(std::move(token));
}

Task<> SagaItemAnimation::ShowAsync(CancellationToken token) {
    Stop();
    if (AnimationType == SagaItemAnimationType::UseAnimatedContainer) {
        co_await PlayContainerAsync(token);
        co_return;
    }
    PutBack();
    Owner().SetActive(true);
    SpawnEffect();
    Flash(Seconds());
    FadeInShadows(Seconds());
    // The shares add up to 1, so the steps fill exactly Seconds(): with 0.2 seconds, a share of
    // 0.4 lasts 0.08. The last step ends at the normal size.
    co_await PlayAsync(
        AnimationType == SagaItemAnimationType::JumpAndSpin
            ? Build({0.1f, 0.3f, 0.1f},
                    {{.Share = 0.4f, .Scale = {1.4f, 0.5f, 1.4f}, .ScaleEase = Ease::InSine, .Height = 1, .Turn = 960},
                     {.Share = 0.4f,
                      .Scale = {0.8f, 1.2f, 0.8f},
                      .Height = 0,
                      .HeightEase = Ease::InSine,
                      .Turn = 480,
                      .TurnEase = Ease::OutSine},
                     {.Share = 0.1f, .Scale = {1.2f, 0.8f, 1.2f}, .ScaleEase = Ease::OutSine},
                     {.Share = 0.1f, .Scale = {1, 1, 1}}})
            : Build({0.3f, 0.1f, 0.3f}, {{.Share = 0.3f, .Scale = {0.7f, 1.4f, 0.7f}},
                                         {.Share = 0.4f, .Scale = {1.2f, 0.8f, 1.2f}},
                                         {.Share = 0.3f, .Scale = {1, 1, 1}}}),
        token);
}

Task<> SagaItemAnimation::HideAsync(CancellationToken token) {
    Stop();
    if (AnimationType == SagaItemAnimationType::UseAnimatedContainer) {
        // Only a finished ride switches the thing off. After a cut one, a newer animation may
        // already be showing it.
        if (co_await PlayContainerAsync(token)) {
            SetStanding(false);
        }
        co_return;
    }
    PutBack();
    Owner().SetActive(true);
    auto sequence =
        AnimationType == SagaItemAnimationType::JumpAndSpin
            ? Build({1, 1, 1},
                    {{.Share = 0.1f, .Scale = {1.2f, 0.8f, 1.2f}, .ScaleEase = Ease::InSine},
                     {.Share = 0.1f, .Scale = {0.8f, 1.2f, 0.8f}, .ScaleEase = Ease::Linear},
                     {.Share = 0.4f, .Scale = {1.4f, 0.5f, 1.4f}, .Height = 1, .Turn = -480, .TurnEase = Ease::InSine},
                     {.Share = 0.4f,
                      .Scale = {0.1f, 0.3f, 0.1f},
                      .ScaleEase = Ease::InSine,
                      .Height = 0,
                      .HeightEase = Ease::InSine,
                      .Turn = -960}})
            : Build({1, 1, 1}, {{.Share = 0.3f, .Scale = {1.2f, 0.8f, 1.2f}},
                                {.Share = 0.4f, .Scale = {0.7f, 1.4f, 0.7f}},
                                {.Share = 0.3f, .Scale = {0.01f, 0.01f, 0.01f}, .ScaleEase = Ease::InSine}});
    // Done on completion and not after the await, because the await also ends when the sequence is
    // killed, and a newer ShowAsync() would then lose its thing.
    sequence.OnComplete(this, [](SagaItemAnimation* self) { self->SetStanding(false); });
    co_await PlayAsync(sequence, token);
}

Task<> SagaItemAnimation::UnlockAsync(CancellationToken token) {
    ResetToDefault(true);
    Flash(FlashSpawnDuration);
    return _flash.DoneQuietly(std::move(token));
}

Task<bool> SagaItemAnimation::PlayContainerAsync(CancellationToken token) {
    PutBack();
    Owner().SetActive(true);
    if (!AnimatedConteiner) {
        // Without a container the thing just stands there at once. True lets HideAsync() go on to
        // switch it off.
        co_return true;
    }
    _carrying = CancellationSource(token);
    // From here on the token covers both the caller's cancelling and Stop().
    token = _carrying.Token();
    // Remembered before Init() moves the pivot into the container, since the way back needs it.
    const Handle<SceneObject> parent = Pivot->Owner().Parent();
    const auto container = Instantiate(AnimatedConteiner, parent.Get());
    container->OwnTransform().SetPosition(Pivot->Position());
    container->Init(Pivot->Owner());
    Flash(Seconds());
    SpawnEffect();
    // The shadows take as long as the clip, while the flash keeps to the thing's own duration.
    FadeInShadows(static_cast<float>(container->Duration()));
    co_await container->PlayAnimationAsync(token);
    // Takes the thing out of the container even if the animation was cancelled: the container is destroyed now.
    if (Pivot && parent) {
        Pivot->Owner().SetParent(parent.Get(), Keep::World);
        // Only after the return to the old parent, because the recorded values are local to it.
        PutBack();
    }
    if (container) {
        Destroy(&container->Owner());
    }
    // False if the pivot was destroyed during the clip or either side cancelled.
    co_return Pivot && !token.IsCancelled();
}

// Fades the thing from glaring white to its own colours.
void SagaItemAnimation::Flash(float seconds) {
    if (_flashSlots.empty()) {
        return;
    }
    // Makes the thing white at once, without waiting for the tween's first step.
    ShowFlash(0);
    _flash = Tween::Value(0.0, 1.0, seconds, this, &SagaItemAnimation::ShowFlash).Eased(Ease::OutSine);
    // A killed flash would otherwise leave the sprites partly white.
    _flash.OnKill(this, [](SagaItemAnimation* self) { self->ShowFlash(1); });
}

void SagaItemAnimation::ShowFlash(float progress) {
    for (const auto& graphic : _flashSlots) {
        if (graphic && progress < 1) {
            graphic->Look.Set("_FillColor", Colour().WithAlpha(1 - progress));
        } else if (graphic) {
            // At the end the fill is removed and not just set to clear; at a progress of 0.25 its
            // alpha is 0.75.
            graphic->Look.Remove("_FillColor");
        }
    }
}

void SagaItemAnimation::SpawnEffect() {
    if (!Fx) {
        return;
    }
    const auto effect = Instantiate(Fx, &Pivot->Owner());
    effect->OwnTransform().SetLocalPosition({});
    float seconds = 0;
    for (const auto& particles : effect->AllInChildren<Particles>(true)) {
        // The effect lives as long as its longest particles: lifetimes of 0.8 and 1.2 seconds give
        // 1.2.
        seconds = std::max(seconds, particles->MaxLifetime());
    }
    constexpr float WithoutParticles = 2.5f;
    Destroy(effect, seconds > 0 ? seconds : WithoutParticles);
}

void SagaItemAnimation::SetShadowsActiveState(bool active) {
    for (const auto& shadow : Shadows) {
        if (shadow) {
            shadow->Owner().SetActive(active);
        }
    }
}

void SagaItemAnimation::FadeInShadows(float seconds) {
    SetShadowsActiveState(true);
    for (std::size_t i = 0; i < Shadows.size(); i++) {
        if (Shadows[i]) {
            // Ends a fade left from an earlier animation, which would pull at the same alpha.
            Tween::KillAll(Shadows[i]);
            // Goes to the recorded alpha, because the current one may come from a fade that was
            // cut short.
            Tween::Fade(Shadows[i], _shadowAlphas[i], seconds).From(0).Eased(Ease::InSine);
        }
    }
}

}  // namespace Kavo::Features::Saga
