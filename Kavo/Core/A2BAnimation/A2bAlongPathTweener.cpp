/*
 * Flies items one after another along curves, each in its own task. PlayAsync() creates an item at
 * the start of its curve, waits out its delay and hands it to PlayItemAsync(). That plays the
 * item's own clip if it has one, runs a tween that sets position, scale and, if wanted, rotation,
 * and then destroys the item. The public switches are read during the flight, so a change reaches
 * items already in the air.
 */
#include "Kavo/Core/A2BAnimation/A2bAlongPathTweener.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"

namespace Kavo::Core {

static void Remove(const Handle<Flying3DObject>& item) {
    if (item) {
        item->Release(false);
        Destroy(&item->Owner());
    }
}

static float ScaleAt(const A2BPreset& preset, float time) {
    return Lerp(preset.StartScale, preset.EndScale, preset.ScaleCurve.At(time));
}

Task<> A2bAlongPathTweener::PlayAsync(Template<Flying3DObject> prefab, int amount,
                                      std::function<Ref<CurveBase>()> createPath, Ref<const A2BPreset> preset,
                                      CancellationToken token) {
    std::vector<Task<>> flights;
    for (int i = 0; i < amount; i++) {
        auto path = createPath();
        auto item = Instantiate(prefab, nullptr);
        item->SetPosition(path->Evaluate(0));
        if (Layer) {
            item->SetLayer(*Layer);
        }
        if (auto clips = item->Get<ClipPlayer>()) {
            clips->Stop();
        }
        if (const float delay = CalculateSpawnDelay(*preset, i); delay > 0) {
            // A cancelled wait comes back as a value, so the waiting item can be removed before
            // the error goes on. Flights already started hold the same token and remove their own
            // items.
            auto wait = co_await Settled(Delay(delay / 1000, token));
            if (!wait.IsCompleted()) {
                Remove(item);
                wait.Rethrow();
            }
        }
        flights.push_back(PlayItemAsync(item, path, preset, token));
    }
    co_await WhenAllOrFailure(std::move(flights));
}

Task<> A2bAlongPathTweener::PlayItemAsync(Handle<Flying3DObject> item, Ref<CurveBase> path, Ref<const A2BPreset> preset,
                                          CancellationToken token) {
    item->OwnTransform().SetLocalScale(ScaleAt(*preset, 0));
    item->Owner().SetActive(true);
    // Settled() keeps a failure or cancellation from skipping the removal below.
    auto flight = co_await Settled(SpawnAndFlyAsync(item, std::move(path), std::move(preset), std::move(token)));
    Remove(item);
    if (!flight.IsCancelled() && flight.Value() && OnItemComplete) {
        OnItemComplete();
    }
}

// An item with a clip of its own appears by that clip first, and then flies.
Task<bool> A2bAlongPathTweener::SpawnAndFlyAsync(Handle<Flying3DObject> item, Ref<CurveBase> path,
                                                 Ref<const A2BPreset> preset, CancellationToken token) {
    if (auto clips = item->Get<ClipPlayer>(); clips && clips->Find()) {
        co_await clips->PlayAsync(token);
        // Cancellation during the clip ends here, before a flight begins.
        token.ThrowIfCancelled();
        clips->ShowLastFrame();
    }
    co_return co_await FlyAsync(std::move(item), std::move(path), std::move(preset), std::move(token));
}

Task<bool> A2bAlongPathTweener::FlyAsync(Handle<Flying3DObject> item, Ref<CurveBase> path, Ref<const A2BPreset> preset,
                                         CancellationToken token) {
    constexpr float EarliestApproach = 0.65f;
    Vector3 endRotation = preset->EndRotation;
    // Each axis turns either way at random: an end rotation of 90 degrees becomes 90 or -90.
    for (float* degrees : {&endRotation.X, &endRotation.Y, &endRotation.Z}) {
        *degrees = _random.Next(2) == 0 ? *degrees : -*degrees;
    }
    const float duration = CalculateDuration(*preset, _random);
    // A lead of 0.2 s gives 0.8 for a flight of 1 s; for 0.3 s it gives 0.33, which is raised to
    // 0.65. The 0.001 keeps a zero duration from dividing by zero.
    const float approachAt = std::max(1 - ApproachLeadSeconds / std::max(duration, 0.001f), EarliestApproach);
    // Captures by value: OnItemApproaching may cancel the flight, which ends this coroutine while the lambda still
    // runs.
    auto update = [this, self = Self(this), item, path, preset, endRotation, approachAt,
                   hasApproached = !OnItemApproaching](float time) mutable {
        if (!hasApproached && time >= approachAt) {
            hasApproached = true;
            OnItemApproaching();
        }
        // Comes before Evaluate(), so the position in this frame already uses the moved target.
        if (ShouldTrackLive && path->RecalculationFunc) {
            path->RecalculationFunc();
        }
        // The ease curve shapes the way along the path; scale and rotation take the plain time
        // through curves of their own.
        const float progress = preset->EaseCurve.At(time);
        item->SetPosition(path->Evaluate(progress));
        item->OwnTransform().SetLocalScale(ScaleAt(*preset, time));
        if (ShouldRotate) {
            const float turned = std::clamp(preset->RotationCurve.At(time), 0.0f, 1.0f);
            auto& turning = item->AnimatedHolder ? item->AnimatedHolder->OwnTransform() : item->OwnTransform();
            turning.SetLocalEuler(Lerp(preset->StartRotation, endRotation, turned));
            if (preset->FollowPathOrientation) {
                item->SetRotation(path->EvaluateOrientation(progress, UpAxis));
            }
        }
    };
    auto flight = Tween::Value(0, 1, duration, update);
    flight.Eased(Ease::Linear).LinkTo(item);
    co_await flight.Done(std::move(token));
    // An item destroyed on its way leaves an empty handle and does not count as arrived.
    co_return static_cast<bool>(item);
}

}  // namespace Kavo::Core
