#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/ArcherView.h"

#include "Engine/Animation/Tween.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Bingo::LastChanceWildDaubs {

COMPONENT(ArcherView);

template <class T>
static T DrawOne(const std::vector<T>& from) {
    return from[static_cast<std::size_t>(Random().Next(static_cast<int>(from.size())))];
}

void ArcherView::OnCreated() {
    Component::OnCreated();
    if (!_colours.empty()) {
        const auto colours = DrawOne(_colours);
        _body->Colour = colours.Body;
        _arrowTip->Colour = colours.Shot;
        _impact->Colour = colours.Shot;
    }
}

Task<> ArcherView::ShootAsync(Vector3 target, CancellationToken token) {
    _released = {};
    // The player may have chosen a cell before the archer has come up. The fade then brings the archer to its place.
    _animation->CrossFade("Shoot", 0.15f);
    co_await WhenAny(Attached(_released.Task(), token), _animation->PlayAsync("Shoot", token));
    token.ThrowIfCancelled();
    // From here on the arrow no longer moves with the archer's hands.
    _arrow->Owner().SetParent(&Owner(), Keep::World);
    const auto start = _arrow->LocalPosition();
    const auto way = target - start;
    const float bend = _bends.empty() ? 0 : DrawOne(_bends);
    const BezierThreePoints path(
        start, {start.X + way.X / 2 - way.Y * bend, start.Y + way.Y / 2 + way.X * bend, start.Z}, target);
    auto fly = [arrow = _arrow, path, endScale = _endScale, shrinks = _flightSeconds / _shrinkSeconds](float progress) {
        const auto direction = path.DirectionAt(progress);
        arrow->SetLocalPosition(path.Evaluate(progress));
        arrow->SetLocalEuler({0, 0, std::atan2(direction.Y, direction.X) / Radians});
        // The arrow shrinks from half way on.
        const float shrunk = std::clamp((progress - 0.5f) * shrinks, 0.0f, 1.0f);
        arrow->SetLocalScale(1 + (endScale - 1) * shrunk * shrunk);
    };
    co_await Tween::Value(0, 1, _flightSeconds, fly).Eased(Ease::Linear).LinkTo(_arrow).Done(token);
    _arrow->Owner().SetActive(false);
    _impact->OwnTransform().SetLocalPosition(target);
    _impact->Play();
}

}  // namespace Kavo::Bingo::LastChanceWildDaubs
