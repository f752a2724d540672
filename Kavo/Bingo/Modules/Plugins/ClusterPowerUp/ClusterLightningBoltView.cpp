/*
 * Draws a flickering bolt by halving a straight line again and again and pushing each new middle
 * aside. Update counts down the time of the current shape, has Regenerate make the next one and
 * keeps the glow at the bolt's end. From and To are read anew for each shape, so the owner may
 * move them while the bolt lives.
 */
#include "Kavo/Bingo/Modules/Plugins/ClusterPowerUp/ClusterLightningBoltView.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Bingo::ClusterPowerUp {

COMPONENT(ClusterLightningBoltView);

void ClusterLightningBoltView::Update() {
    // Starts at 0, so the first frame already makes a shape. With a duration of 0.05, a shape that
    // is 0.01 late is followed by one that lasts 0.04.
    if (_untilNext <= 0) {
        // If this shape of the bolt came late, the next one comes sooner.
        _untilNext = _duration + std::min(_untilNext, 0.0f);
        Regenerate();
    }
    _untilNext -= FrameClockOfProcess().ScaledDelta();
    _glow->OwnTransform().SetPosition(To);
}

void ClusterLightningBoltView::Regenerate() {
    std::vector<Vector3> points{From, To};
    // For a line of length 10 and a factor of 0.15, the first middle lies up to 1.5 aside, those
    // of the next round up to 0.75.
    float offset = (To - From).Length() * _chaosFactor;
    for (int i = 0; i < _generations; i++, offset /= 2) {
        std::vector<Vector3> finer{points.front()};
        for (std::size_t next = 1; next < points.size(); next++) {
            const auto way = points[next] - points[next - 1];
            // Avoids a division by zero while both points coincide, as they do when the bolt is
            // launched.
            const float length = std::max(way.Length(), 0.00001f);
            const float aside = _random.NextFloat(-offset, offset) / length;
            finer.push_back((points[next] + points[next - 1]) * 0.5f + Vector3(-way.Y, way.X, 0) * aside);
            finer.push_back(points[next]);
        }
        points = std::move(finer);
    }
    _core->Points = points;
    Get<Line>()->Points = std::move(points);
}

Task<> ClusterLightningBoltView::FadeOutAsync(float seconds, CancellationToken token) {
    Tween::Scale(_glow, 0, seconds).Eased(Ease::Linear);
    Tween::Fade(Handle<Graphic>(_core), 0, seconds).Eased(Ease::Linear);
    // The three tweens last equally long, so waiting for this one is enough.
    return Tween::Fade(Handle<Graphic>(Get<Line>()), 0, seconds).Eased(Ease::Linear).Done(std::move(token));
}

}  // namespace Kavo::Bingo::ClusterPowerUp
