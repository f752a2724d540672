/*
 * Animates the animals of one cannon shot. For a character, FallAsync comes first and leaves it in
 * the muzzle, FlyAsync carries it on from wherever it is then, and PlayImpact replaces its picture
 * with a burst. Positions are local throughout.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CannonShotView.h"

#include "Engine/Animation/Tween.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Bingo::LastChanceCannon {

COMPONENT(CannonShotView);

Task<> CannonShotView::FallAsync(std::size_t character, CancellationToken token) {
    const auto& animal = Character(character);
    auto& place = animal->OwnTransform();
    const auto muzzle = _muzzle->LocalPosition();
    const float side = character % 2 == 0 ? -1 : 1;
    const Vector3 start(muzzle.X + side * _start.X, muzzle.Y + _start.Y, muzzle.Z);
    // With the default sizes and a muzzle at (0, 0), character 0 starts at (-420, 160), rises to
    // (-210, 420) and drops to (0, 0). Character 1 mirrors this on the right.
    const Vector3 apex((start.X + muzzle.X) / 2, start.Y + _fallHeight, muzzle.Z);
    if (!_pictures.empty()) {
        animal->Sprite = _pictures[character % _pictures.size()];
    }
    place.SetLocalPosition(start);
    place.SetLocalScale(1);
    animal->Owner().SetActive(true);
    // The two moves share the time 55 to 45, and the rotation, inserted at 0, runs beside them
    // throughout. One full turn leaves the animal upright in the muzzle.
    auto fall = Sequence()
                    .Append(Tween::LocalMove(animal, apex, _fallSeconds * 0.55).Eased(Ease::OutQuad))
                    .Append(Tween::LocalMove(animal, muzzle, _fallSeconds * 0.45).Eased(Ease::InQuad))
                    .Insert(0, Tween::Rotate(animal, -side * 360, _fallSeconds))
                    .LinkTo(animal);
    co_await fall.Done(token);
    // Stopping first lets the bounce and the smoke start afresh when those of the previous animal
    // still run, as DelayOf spaces the animals only 0.25 seconds apart by default.
    _cannon->Stop();
    _cannon->Play("Bounce");
    _smoke->Stop();
    _smoke->Play();
}

Task<> CannonShotView::FlyAsync(std::size_t character, Vector3 target, CancellationToken token) {
    const auto& animal = Character(character);
    const auto start = animal->OwnTransform().LocalPosition();
    const BezierThreePoints path(
        start, {(start.X + target.X) / 2, std::max(start.Y, target.Y) + _flightHeight, start.Z}, target);
    // Captures by value, because the tween goes on after this method has returned. With an end
    // scale of 0.75 the scale begins at 1, is 0.875 * 1.4 = 1.225 half way and ends at 0.75.
    auto fly = [animal, path, endScale = _endScale](float progress) {
        auto& place = animal->OwnTransform();
        place.SetLocalPosition(path.Evaluate(progress));
        place.SetLocalEuler({0, 0, 720 * progress});
        // The animal is largest about half way, as if it came near the viewer.
        place.SetLocalScale((1 + (endScale - 1) * progress) * (1 + 1.6f * progress * (1 - progress)));
    };
    return Tween::Value(0, 1, _flightSeconds, fly).Eased(Ease::Linear).LinkTo(animal).Done(std::move(token));
}

void CannonShotView::PlayImpact(std::size_t character) {
    const auto& animal = Character(character);
    // Only the picture is removed. The object stays active, because the burst's particles are
    // among its children.
    animal->Sprite = nullptr;
    if (auto impact = animal->FindInChildren<Particles>()) {
        impact->Play();
    }
}

}  // namespace Kavo::Bingo::LastChanceCannon
