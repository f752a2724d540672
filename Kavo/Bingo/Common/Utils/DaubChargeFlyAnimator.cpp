/*
 * Flies a pooled mark from a point of the board to a UI element. The first AnimateAsync loads the
 * template and makes the pool; FlyAsync then moves a view taken from it, and ReleaseLaterAsync
 * gives the view back after a delay that the caller doesn't wait for. Dispose empties the pool, so
 * a release that comes later does nothing.
 */
#include "Kavo/Bingo/Common/Utils/DaubChargeFlyAnimator.h"

#include "Engine/Animation/Tween.h"
#include "Engine/UI/SpriteRenderer.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo {

COMPONENT(DaubChargeFlyView);

static const ClassLogger Log("DaubChargeFlyAnimator");

static constexpr std::size_t MaxIdleViews = 16;
// How long the trail of a mark stays after the mark has landed.
static constexpr double ReleaseDelaySeconds = 1;

Task<> DaubChargeFlyView::FlyAsync(Vector3 start, Vector3 end, Colour colour, CancellationToken token) {
    const float size = _popDuration > 0 ? _popScale : 1;
    OwnTransform().SetPosition(start);
    OwnTransform().SetLocalScale(_popDuration > 0 ? 0 : size);
    Owner().SetActive(true);
    for (const auto& part : Owner().AllInChildren<SpriteRenderer>()) {
        part->Colour = colour;
    }
    const BezierThreePoints path(start, {(start.X + end.X) / 2, (start.Y + end.Y) / 2, start.Z - 3}, end);
    // A distance of 1 gives 0 and one of 7 gives 1. A flight of 4 units gives 0.5, which is 0.6
    // seconds with the default range.
    const float farther = ((end - start).Length() - 1) / 6;
    const double duration = std::max(0.0f, Lerp(_durationRange.X, _durationRange.Y, farther));
    auto fly = [this, path, size](float progress) {
        OwnTransform().SetPosition(path.Evaluate(progress));
        // With _shrinkFrom at 0.5, a progress of 0.75 gives 0.5, halfway from size to _endScale.
        // The floor of 0.001 avoids a division by zero when _shrinkFrom is 1.
        float shrunk = std::clamp((progress - _shrinkFrom) / std::max(1 - _shrinkFrom, 0.001f), 0.0f, 1.0f);
        OwnTransform().SetLocalScale(Lerp(size, _endScale, shrunk));
    };
    Sequence flight;
    flight.Append(Tween::Scale(this, size, _popDuration).Eased(Ease::OutBack))
        .Append(Tween::Value(0, 1, duration, fly).Eased(_ease))
        .LinkTo(this);
    co_await flight.Done(std::move(token));
    // The mark has landed and nearly vanishes. It keeps a little size, as its trail is still seen and needs one.
    OwnTransform().SetLocalScale(0.01f);
}

void DaubChargeFlyAnimator::Dispose() {
    if (auto views = std::exchange(_views, std::nullopt)) {
        views->Clear();
    }
}

Task<> DaubChargeFlyAnimator::AnimateAsync(Handle<SceneObject> parent, Vector3 start, Handle<RectTransform> target,
                                           Colour colour, CancellationToken token) {
    if (!_views) {
        auto original = co_await _assetLoader->LoadAssetAsync<Template<DaubChargeFlyView>>(_viewKey, token);
        if (!original || token.IsCancelled()) {
            co_return;
        }
        // Checked again, because another call may have made the pool while this one waited for the
        // asset.
        if (!_views) {
            _views = CreateObjectPool(*original, parent, MaxIdleViews);
        }
    }
    auto view = _views->Get();
    const auto& ui = *_cameras->UI();
    float depth = (target->Position() - ui.OwnTransform().Position()).Length();
    auto from = SpaceUtils::FromCameraToOtherCameraSpace(start, *_cameras->Orthographic(), ui, depth);
    // Settled holds back a failure or cancellation until the release of the view is scheduled;
    // Rethrow passes it on after that.
    auto flight = co_await Settled(view->FlyAsync(from, target->Position(), colour, token));
    Forget(ReleaseLaterAsync(view, token), Log, token);
    flight.Rethrow();
}

Task<> DaubChargeFlyAnimator::ReleaseLaterAsync(Handle<DaubChargeFlyView> view, CancellationToken token) {
    (void)co_await Quietly(Delay(ReleaseDelaySeconds, std::move(token)));
    if (view && _views) {
        _views->Release(view);
    }
}

}  // namespace Kavo::Bingo
