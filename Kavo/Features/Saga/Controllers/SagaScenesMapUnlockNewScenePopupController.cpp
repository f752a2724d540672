#include "Kavo/Features/Saga/Controllers/SagaScenesMapUnlockNewScenePopupController.h"

#include "Kavo/Features/Saga/Controllers/SagaScenesMapPopupController.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"
#include "Kavo/Features/Saga/SagaAssets.h"

namespace Kavo::Features::Saga {

Task<> SagaScenesMapUnlockNewScenePopupController::FlowAsync(CancellationToken token) {
    const auto view = co_await LoadViewAsync<SagaScenesMapPopupView>(SagaAssets::ScenesMapPopup,
                                                                     _placeholder->PopupsContainer, token);
    SagaMap map{.Scenes = _saga->Scenes(),
                .Progressions = _progression->SceneProgressions(),
                .Previews = co_await LoadScenePreviewsAsync(_saga->Scenes(), token),
                .ActiveSceneId = Args().FinishedSceneId,
                .IsForDisplaying = false};
    // It begins as locked.
    std::erase_if(map.Progressions, [this](const auto& scene) { return scene.Id == Args().NextSceneId; });
    view->Initialize(map);
    view->ShowOverlay();
    co_await view->ShowAsync(token);
    co_await view->UnlockSceneAsync(Args().NextSceneId, token);
    token.ThrowIfCancelled();
    _events->Publish(SagaNavigationEvent{_progression->CurrentSceneId()});
    co_await view->HideAsync(token);
    Complete();
}

}  // namespace Kavo::Features::Saga
