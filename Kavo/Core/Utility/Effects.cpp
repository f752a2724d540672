/*
 * Builds the bump from four scale tweens in a row, and lets callers await clips and particles. The
 * coroutines take handles and names by value, because they go on after the caller's arguments are
 * gone.
 */
#include "Kavo/Core/Utility/Effects.h"

#include "Kavo/Core/Utility/RestingScale.h"

namespace Kavo::Core {

Sequence Bump(TransformOf target, const BumpSettings& settings, Vector3 restingScale) {
    // Each step aims at a multiple of the resting scale, not of the step before: resting at 2 with
    // a peak of 1.12 gives 2.24.
    auto step = [&](float scale, float seconds, Ease ease) {
        return Tween::Scale(target, restingScale * scale, seconds).Eased(ease);
    };
    Sequence bump;
    bump.Append(step(settings.AnticipationScale, settings.AnticipationSeconds, settings.AnticipationEase))
        .Append(step(settings.PeakScale, settings.PeakSeconds, settings.PeakEase))
        .Append(step(settings.RepositionScale, settings.RepositionSeconds, settings.RepositionEase))
        .Append(step(1, settings.FinishSeconds, settings.FinishEase));
    return bump;
}

Sequence Bump(TransformOf target, const BumpSettings& settings) {
    const RestingScale scale(target);
    auto bump = Bump(target, settings, *scale);
    // The empty callback is there for its capture, which keeps the RestingScale alive as long as
    // the sequence holds the callback.
    bump.OnKill([scale] {});
    return bump;
}

Task<> PlayClipAsync(Handle<ClipPlayer> player, std::string name, float speed, double normalizedTime,
                     CancellationToken token) {
    if (auto* state = player->Find(name)) {
        state->Speed = speed;
        state->SetNormalizedTime(normalizedTime);
        co_await player->PlayAsync(std::move(name), std::move(token));
    }
}

Task<> PlayAsync(Handle<Particles> particles, CancellationToken token) {
    constexpr float ShortestRound = 0.75f;
    particles->Stop();
    // Particles left from an earlier round would otherwise be waited for as well.
    particles->Clear();
    particles->Play();
    // A loop would never run out by itself, so it is stopped after one duration, or after 0.75 s
    // if it has none. The particles still in the air are then awaited below.
    if (particles->Loop) {
        co_await Delay(particles->Duration > 0 ? particles->Duration : ShortestRound, token);
        particles->Stop();
    }
    co_await WaitUntil([particles] { return !particles->IsAlive(); }, std::move(token));
}

}  // namespace Kavo::Core
