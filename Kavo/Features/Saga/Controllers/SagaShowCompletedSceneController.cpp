/*
 * Runs one visit to an island and brings the player back to his current one. FlowAsync awaits
 * VisitAsync, covers the screen if the visit had uncovered it, and only then publishes the way
 * back, so the change of islands stays hidden. An error from either step is held until that event
 * is out, and is rethrown then.
 */
#include "Kavo/Features/Saga/Controllers/SagaShowCompletedSceneController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Features/Saga/Animations/SagaAnimations.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"
#include "Kavo/Features/Saga/SagaAssets.h"
#include "Kavo/Features/Saga/Views/ShowCompletedScenePopupView.h"

namespace Kavo::Features::Saga {

Task<> SagaShowCompletedSceneController::FlowAsync(CancellationToken token) {
    const auto visit = co_await Settled(VisitAsync(token));
    token.ThrowIfCancelled();
    const auto cover = co_await Settled(
        _isUncovered ? _animations->AnimateAsync(TransitionShowAnimation::AnyTo(Screen::Lobby), token) : ReadyTask());
    token.ThrowIfCancelled();
    _events->Publish(SagaNavigationEvent{_progression->CurrentSceneId()});
    visit.Rethrow();
    cover.Rethrow();
    Complete();
}

Task<> SagaShowCompletedSceneController::VisitAsync(CancellationToken token) {
    _events->Publish(SagaNavigationEvent{Args().SceneId});
    const auto view = co_await LoadViewAsync<ShowCompletedScenePopupView>(SagaAssets::CompletedScenePopup,
                                                                          _placeholder->PopupsContainer, token);
    // Created before the popup appears but awaited last, so the visit can't end before the island
    // is uncovered.
    auto closed = view->CloseButton()->NextClick(token);
    co_await view->ShowAsync(token);
    // The animation ends once the island is loaded.
    co_await _animations->AnimateAsync(SagaSceneResetAnimation{}, token);
    // Set before the cover starts to go, so that FlowAsync covers the screen again even if hiding
    // it fails halfway.
    _isUncovered = true;
    co_await _animations->AnimateAsync(TransitionHideAnimation{}, token);
    co_await std::move(closed);
    _analytics->TrackAction(UiScreens::SagaSceneComplete, UiButtons::Close);
}

}  // namespace Kavo::Features::Saga
