/*
 * Plays the unlocking of a scene on the map, publishes the navigation to the current scene, and
 * hides the map. UnlockAsync builds the map as it was before the move and then animates the
 * change. FlowAsync keeps the outcome, publishes, and only then lets an error through.
 */
#include "Kavo/Features/Saga/Controllers/SagaScenesMapUnlockNewScenePopupController.h"

#include "Kavo/Features/Saga/Controllers/SagaScenesMapPopupController.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"
#include "Kavo/Features/Saga/SagaAssets.h"

namespace Kavo::Features::Saga {

Task<> SagaScenesMapUnlockNewScenePopupController::FlowAsync(CancellationToken token) {
    // Settled holds an error back until the event is out. A cancellation leaves at the next line,
    // with nothing published.
    const auto unlock = co_await Settled(UnlockAsync(token));
    token.ThrowIfCancelled();
    // Shows the player's new island, even if the map couldn't be shown.
    _events->Publish(SagaNavigationEvent{_progression->CurrentSceneId()});
    // Has to come before HideAsync, because a failed load leaves _view empty.
    unlock.Rethrow();
    co_await _view->HideAsync(token);
    Complete();
}

Task<> SagaScenesMapUnlockNewScenePopupController::UnlockAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<SagaScenesMapPopupView>(SagaAssets::ScenesMapPopup, _placeholder->PopupsContainer,
                                                           token);
    // Active is the finished scene, not CurrentSceneId: the flow that runs this popup has already
    // moved the progression on.
    SagaMap map{.Scenes = _saga->Scenes(),
                .Progressions = _progression->SceneProgressions(),
                .Previews = co_await LoadScenePreviewsAsync(_saga->Scenes(), token),
                .ActiveSceneId = Args().FinishedSceneId,
                .IsForDisplaying = false};
    // The next island has to look locked at first.
    std::erase_if(map.Progressions, [this](const auto& scene) { return scene.Id == Args().NextSceneId; });
    _view->Initialize(map);
    _view->ShowOverlay();
    co_await _view->ShowAsync(token);
    co_await _view->UnlockSceneAsync(Args().NextSceneId, token);
}

}  // namespace Kavo::Features::Saga
