#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Engine/Animation/Tween.h"

// Ways of starting an effect and awaiting its end that many views share.
namespace Kavo::Core {

// How a thing shows that it was hit: it draws back, jumps out and settles.
struct BumpSettings {
    float AnticipationScale = 0.94f;
    float AnticipationSeconds = 0.12f;
    Ease AnticipationEase = Ease::OutQuad;
    float PeakScale = 1.12f;
    float PeakSeconds = 0.12f;
    Ease PeakEase = Ease::OutCubic;
    float RepositionScale = 0.98f;
    float RepositionSeconds = 0.1f;
    Ease RepositionEase = Ease::InOutSine;
    float FinishSeconds = 0.12f;
    Ease FinishEase = Ease::OutQuad;
};
BOOST_DESCRIBE_STRUCT(BumpSettings, (),
                      (AnticipationScale, AnticipationSeconds, AnticipationEase, PeakScale, PeakSeconds, PeakEase,
                       RepositionScale, RepositionSeconds, RepositionEase, FinishSeconds, FinishEase))

// Scales the target around `restingScale`, to which it returns. Ends with the target.
Sequence Bump(TransformOf target, const BumpSettings& settings, Vector3 restingScale);
// Scales the target around its RestingScale, which is right even while something else scales the target.
Sequence Bump(TransformOf target, const BumpSettings& settings = {});

// Plays the clip from a share of it on; with a speed below 0 it runs backwards, so begin at 1. Ends at once for an
// unknown clip.
Task<> PlayClipAsync(Handle<ClipPlayer> player, std::string name, float speed, double normalizedTime,
                     CancellationToken token = {});

// Starts the particles anew, and ends when the last one is gone. Particles that loop emit for one round only.
// Cancelling throws and lets them fly.
Task<> PlayAsync(Handle<Particles> particles, CancellationToken token = {});

}  // namespace Kavo::Core
