#include "Kavo/Bingo/Modules/Basis/RoundLastChance/TamboTimeHintView.h"

#include "Engine/Animation/Tween.h"
#include "Kavo/Core/A2BAnimation/FlightPaths.h"

namespace Kavo::Bingo::RoundLastChance {

COMPONENT(TamboTimeTamboMenView);
COMPONENT(TamboTimeHintView);

void TamboTimeTamboMenView::OnCreated() {
    Component::OnCreated();
    for (const auto& figure : _figures) {
        figure->Owner().SetActive(false);
    }
}

Task<> TamboTimeTamboMenView::PlayAsync(CancellationToken token) {
    std::vector<std::pair<float, Handle<RectTransform>>> bySize;
    for (const auto& figure : _figures) {
        bySize.emplace_back(_random.NextFloat(_sizeRange.X, _sizeRange.Y), figure);
    }
    // The first figure starts at once, the others after a random delay each.
    std::vector<Task<>> flights;
    for (const auto& [size, figure] : bySize) {
        const double delay = flights.empty() ? 0 : _random.NextFloat(_startDelayRange.X, _startDelayRange.Y);
        flights.push_back(FlyAsync(figure, size, delay, token));
    }
    std::ranges::stable_sort(bySize, {}, &std::pair<float, Handle<RectTransform>>::first);
    for (const auto& [size, figure] : bySize) {
        figure->Owner().MoveToTop();
    }
    return WhenAll(std::move(flights));
}

Task<> TamboTimeTamboMenView::FlyAsync(Handle<RectTransform> figure, float size, double delay,
                                       CancellationToken token) {
    auto pick = [this](Vector2 range) { return _random.NextFloat(range.X, range.Y); };
    const float direction = _random.Next(2) == 0 ? 1 : -1;
    const Vector3 start(-direction * pick(_distanceRange), pick(_heightRange), 0);
    const Vector3 end(-start.X, start.Y - pick(_endDropRange), 0);
    const float peak = start.X + pick(_peakPositionRange) * (end.X - start.X);
    const float rise = std::tan(pick(_launchAngleRange) * Radians) * std::abs(peak - start.X);
    const BezierPath path(std::make_shared<BezierThreePoints>(start, Vector3(peak, start.Y + rise, 0), end), 32);
    const float nearness = _sizeRange.Y > _sizeRange.X ? (size - _sizeRange.X) / (_sizeRange.Y - _sizeRange.X) : 0;
    const float seconds = std::lerp(_flightSecondsRange.Y, _flightSecondsRange.X, nearness);

    co_await Delay(delay, token);
    figure->SetLocalScale(size);
    auto slope = [path](float at) {
        const auto way = path.DirectionAt(at);
        return std::atan2(way.Y, std::abs(way.X));
    };
    auto move = [this, figure, path, slope, direction, launch = slope(0), landing = slope(1)](float progress) {
        const float at = path.DistanceToProgression(path.ProgressionToDistance(progress));
        const float tilt = launch == landing ? 0 : std::clamp((slope(at) - launch) / (landing - launch), 0.0f, 1.0f);
        figure->SetLocalPosition(path.Evaluate(at));
        figure->SetLocalEuler({0, 0, direction * std::lerp(_tiltRange.X, _tiltRange.Y, tilt)});
    };
    move(0);
    figure->Owner().SetActive(true);
    co_await Quietly(Tween::Value(0, 1, seconds, move).Eased(Ease::Linear).LinkTo(figure).Done(token));
}

void TamboTimeHintView::OnCreated() {
    Component::OnCreated();
    _tamboTimeImage->SetActive(false);
    _overlay->SetActive(false);
}

Task<> TamboTimeHintView::ShowTamboTimeTextAsync(CancellationToken token) {
    _overlay->SetActive(true);
    _tamboTimeImage->SetActive(true);
    co_await _animation->PlayAsync(token);
    token.ThrowIfCancelled();
    _tamboTimeImage->SetActive(false);
    _overlay->SetActive(false);
}

}  // namespace Kavo::Bingo::RoundLastChance
