/*
 * Flies pooled marks from the board to a part of the interface. AnimateAsync loads the template
 * and creates the pool at first use, converts the start into the UI camera's space and awaits the
 * flight. A detached step returns the view to the pool later, so the pool may have been disposed
 * of by then.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpDaubChargeFlyAnimator.h"

#include "Engine/Animation/Tween.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo::PowerUps {

COMPONENT(DaubChargeFlyView);

static const ClassLogger Log("PowerUpDaubChargeFlyAnimator");

static constexpr std::size_t MaxIdleViews = 16;
// For the trail of a mark that has landed.
static constexpr double ReleaseDelaySeconds = 1;

Task<> DaubChargeFlyView::FlyAsync(Vector3 start, Vector3 end, CancellationToken token) {
    OwnTransform().SetPosition(start);
    OwnTransform().SetLocalScale(1);
    Owner().SetActive(true);
    const BezierThreePoints path(start, {(start.X + end.X) / 2, (start.Y + end.Y) / 2, start.Z - 3}, end);
    // With the default range a distance of 1 takes 0.2 seconds, 4 takes 0.6 and 7 takes 1. The max
    // below keeps the duration from becoming negative.
    const float farther = ((end - start).Length() - 1) / 6;
    const double duration = std::max(0.0f, Lerp(_durationRange.X, _durationRange.Y, farther));
    auto fly = [this, path](float progress) {
        OwnTransform().SetPosition(path.Evaluate(progress));
        // With the defaults, progress 0.75 gives 0.5 here and so a scale of 0.6. The 0.001
        // prevents a division by zero if `_shrinkFrom` is 1.
        float shrunk = std::clamp((progress - _shrinkFrom) / std::max(1 - _shrinkFrom, 0.001f), 0.0f, 1.0f);
        OwnTransform().SetLocalScale(Lerp(1, _endScale, shrunk));
    };
    auto flight = Tween::Value(0, 1, duration, fly);
    flight.Eased(_ease).LinkTo(this);
    co_await flight.Done(std::move(token));
}

void PowerUpDaubChargeFlyAnimator::Dispose() {
    // The field is emptied first, so a second call does nothing.
    if (auto views = std::exchange(_views, std::nullopt)) {
        views->Clear();
    }
}

Task<> PowerUpDaubChargeFlyAnimator::AnimateAsync(Handle<SceneObject> parent, Vector3 start,
                                                  Handle<RectTransform> target, CancellationToken token) {
    if (!_views) {
        auto original = co_await _assetLoader->LoadAssetAsync<Template<DaubChargeFlyView>>(
            _assetPaths->PowerUpDaubChargeFlyingView(), token);
        if (!original || token.IsCancelled()) {
            co_return;
        }
        // Tested again, since another call may have created the pool while this one was loading.
        // Replacing it would lose the views in use.
        if (!_views) {
            _views = CreateObjectPool(*original, parent, MaxIdleViews);
        }
    }
    auto view = _views->Get();
    const auto& ui = *_cameras->UI();
    // The start is placed as far from the UI camera as the target is.
    float depth = (target->Position() - ui.OwnTransform().Position()).Length();
    auto from = SpaceUtils::FromCameraToOtherCameraSpace(start, *_cameras->Orthographic(), ui, depth);
    // Settled lets the view go back to the pool even if the flight fails.
    auto flight = co_await Settled(view->FlyAsync(from, target->Position(), token));
    Forget(ReleaseLaterAsync(view, token), Log, token);
    flight.Rethrow();
}

// A cancelled delay does not skip the release. Afterwards both the view and the pool are tested,
// as either may be gone.
Task<> PowerUpDaubChargeFlyAnimator::ReleaseLaterAsync(Handle<DaubChargeFlyView> view, CancellationToken token) {
    (void)co_await Quietly(Delay(ReleaseDelaySeconds, std::move(token)));
    if (view && _views) {
        _views->Release(view);
    }
}

}  // namespace Kavo::Bingo::PowerUps
