/*
 * Prepares stars for their flight and plays the clip that moves them. Initialize has to come
 * before PlayAnimationAsync, since it sets the ends of the path and hides the star.
 */
#include "Kavo/Features/Lobby/Rewards/StarAnimationViews.h"

namespace Kavo::Features::Lobby {

COMPONENT(LobbyCollectStarAnimationView);
COMPONENT(SpendStarAnimationView);

// The star stays off until the clip switches it on.
static void Prepare(const Handle<MultiPointsPathTweener>& path) {
    path->Initialize();
    path->Owner().SetActive(false);
}

void LobbyCollectStarAnimationView::Initialize(Handle<RectTransform> targetTransform,
                                               std::function<void()> onComplete) {
    // The end point is in place before Prepare initializes the path.
    _pathTweener->SetLastPoint(targetTransform);
    _onComplete = std::move(onComplete);
    Prepare(_pathTweener);
}

Task<> LobbyCollectStarAnimationView::PlayAnimationAsync(CancellationToken token) {
    co_await _animation->PlayAsync({}, std::move(token));
    // Not reached if the clip throws, so the callback runs only after a finished flight. It may be
    // empty, and calling an empty function would throw.
    if (_onComplete) {
        _onComplete();
    }
}

void SpendStarAnimationView::Initialize(Handle<RectTransform> startTransform, Handle<RectTransform> finalTransform) {
    _pathTweener->SetFirstPoint(startTransform);
    _pathTweener->SetLastPoint(finalTransform);
    Prepare(_pathTweener);
}

Task<> SpendStarAnimationView::PlayAnimationAsync(CancellationToken token) {
    return _animation->PlayAsync({}, std::move(token));
}

}  // namespace Kavo::Features::Lobby
