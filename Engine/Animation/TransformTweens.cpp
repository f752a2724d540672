/*
 * Builds tweens for the position, rotation, scale and size of a transform by pairing a getter with
 * a setter. Punches and shakes use the same tweens but replace the way to an end value by a list
 * of offsets from the start, worked out here when the tween is made. The last offset stays zero,
 * which brings the target back to where it was.
 */
#include "Base/Random.h"
#include "Engine/Animation/Tween.h"

namespace Engine {

namespace {

// At least two: one swing out and the rest at zero. 0.5 s with vibrato 10 gives 5, and 0.1 s gives
// 2 instead of 1.
std::size_t SwingCount(double seconds, int vibrato) {
    return static_cast<std::size_t>(std::max(2.0, seconds * vibrato));
}

std::vector<Vector3> SwingsOf(const Tween::Punch& punch) {
    const auto count = SwingCount(punch.Seconds, punch.Vibrato);
    std::vector<Vector3> offsets(count);
    for (std::size_t index = 0; index + 1 < count; ++index) {
        // With 5 swings, By 10 and Elasticity 0.5 the offsets are 10, -4, 6, -2 and 0.
        float left = 1 - static_cast<float>(index) / static_cast<float>(count);
        offsets[index] = punch.By * (index % 2 == 0 ? left : -left * punch.Elasticity);
    }
    return offsets;
}

std::vector<Vector3> SwingsOf(const Tween::Shake& shake) {
    // One generator for all calls, so shakes that start together still differ.
    static Random random;
    const auto count = SwingCount(shake.Seconds, shake.Vibrato);
    std::vector<Vector3> offsets(count);
    float angle = random.NextFloat(0, 360);
    for (std::size_t index = 0; index + 1 < count; ++index) {
        float left = shake.FadeOut ? 1 - static_cast<float>(index) / static_cast<float>(count) : 1;
        Vector3 direction(std::cos(angle * Radians), std::sin(angle * Radians), random.NextFloat(-1, 1));
        offsets[index] = shake.Strength * direction * left;
        // About half a turn, so the next swing goes to the other side. Randomness 30 gives 150 to
        // 210 degrees.
        angle += 180 + random.NextFloat(-shake.Randomness, shake.Randomness);
    }
    return offsets;
}

}  // namespace

Tween Tween::Move(TransformOf target, Vector3 to, double seconds) {
    return Property<RectTransform>(target, &Transform::Position, &Transform::SetPosition, to, seconds);
}

Tween Tween::LocalMove(TransformOf target, Vector3 to, double seconds) {
    return Property<RectTransform>(target, &Transform::LocalPosition, &Transform::SetLocalPosition, to, seconds);
}

Tween Tween::AnchoredMove(TransformOf target, Vector2 to, double seconds) {
    return Property<RectTransform>(target, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, to,
                                   seconds);
}

Tween Tween::AnchoredMoveX(TransformOf target, float to, double seconds) {
    // The setter reads Y at each step, so a tween of the other axis can run at the same time.
    return Property<RectTransform>(
        target, [](RectTransform& rect) { return rect.AnchoredPosition().X; },
        [](RectTransform& rect, float x) { rect.SetAnchoredPosition({x, rect.AnchoredPosition().Y}); }, to, seconds);
}

Tween Tween::AnchoredMoveY(TransformOf target, float to, double seconds) {
    return Property<RectTransform>(
        target, [](RectTransform& rect) { return rect.AnchoredPosition().Y; },
        [](RectTransform& rect, float y) { rect.SetAnchoredPosition({rect.AnchoredPosition().X, y}); }, to, seconds);
}

Tween Tween::Rotate(TransformOf target, Vector3 to, double seconds) {
    return Property<RectTransform>(target, &Transform::LocalEuler, &Transform::SetLocalEuler, to, seconds);
}

// Takes the angles around X and Y to 0 too, as they are part of the end value.
Tween Tween::Rotate(TransformOf target, float aroundZ, double seconds) {
    return Rotate(target, Vector3(0, 0, aroundZ), seconds);
}

Tween Tween::Scale(TransformOf target, Vector3 to, double seconds) {
    return Property<RectTransform>(
        target, &Transform::LocalScale, [](RectTransform& rect, Vector3 scale) { rect.SetLocalScale(scale); }, to,
        seconds);
}

Tween Tween::Scale(TransformOf target, float to, double seconds) {
    return Scale(target, Vector3(to, to, to), seconds);
}

Tween Tween::Size(TransformOf target, Vector2 to, double seconds) {
    return Property<RectTransform>(target, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta, to, seconds);
}

Tween Tween::PunchPosition(TransformOf target, const Punch& punch) {
    // The zero vector is never shown: with swings the tween leaves its end value out of account.
    return LocalMove(target, Vector3(), punch.Seconds).Swing(SwingsOf(punch));
}

Tween Tween::PunchRotation(TransformOf target, const Punch& punch) {
    return Rotate(target, Vector3(), punch.Seconds).Swing(SwingsOf(punch));
}

Tween Tween::PunchScale(TransformOf target, const Punch& punch) {
    // The offsets are added to the scale at the start: By 0.2 takes 1 to 1.2 first.
    return Scale(target, Vector3(), punch.Seconds).Swing(SwingsOf(punch));
}

Tween Tween::ShakePosition(TransformOf target, const Shake& shake) {
    return LocalMove(target, Vector3(), shake.Seconds).Swing(SwingsOf(shake));
}

Tween Tween::ShakeRotation(TransformOf target, const Shake& shake) {
    return Rotate(target, Vector3(), shake.Seconds).Swing(SwingsOf(shake));
}

Tween Tween::ShakeScale(TransformOf target, const Shake& shake) {
    return Scale(target, Vector3(), shake.Seconds).Swing(SwingsOf(shake));
}

}  // namespace Engine
