#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/ArcherView.h"

#include "Engine/Animation/Tween.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Bingo::LastChanceWildDaubs {

COMPONENT(ArcherView);

Task<> ArcherView::ShootAsync(Vector3 target, CancellationToken token) {
    _released = {};
    _animation->Stop();
    co_await WhenAny(Attached(_released.Task(), token), _animation->PlayAsync("Shoot", token));
    token.ThrowIfCancelled();
    // From here on it belongs to nobody's hands.
    _arrow->Owner().SetParent(&Owner(), Keep::World);
    const auto start = _arrow->LocalPosition();
    const auto way = target - start;
    const float bend =
        _bends.empty() ? 0 : _bends[static_cast<std::size_t>(Random().Next(static_cast<int>(_bends.size())))];
    const BezierThreePoints path(
        start, {start.X + way.X / 2 - way.Y * bend, start.Y + way.Y / 2 + way.X * bend, start.Z}, target);
    auto fly = [arrow = _arrow, path, endScale = _endScale](float progress) {
        const auto direction = path.DirectionAt(progress);
        arrow->SetLocalPosition(path.Evaluate(progress));
        arrow->SetLocalEuler({0, 0, std::atan2(direction.Y, direction.X) / Radians});
        // It shrinks on the second half of its way.
        arrow->SetLocalScale(1 + (endScale - 1) * std::clamp(2 * progress - 1, 0.0f, 1.0f));
    };
    co_await Tween::Value(0, 1, _flightSeconds, fly).Eased(Ease::Linear).LinkTo(_arrow).Done(token);
    _arrow->Owner().SetActive(false);
    _impact->OwnTransform().SetLocalPosition(target);
    _impact->Play();
}

}  // namespace Kavo::Bingo::LastChanceWildDaubs
