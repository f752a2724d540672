#include "Kavo/Features/Saga/Controllers/SagaScenesMapPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Features/Saga/Controllers/SagaShowCompletedSceneController.h"
#include "Kavo/Features/Saga/SagaAssets.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaScenesMapPopupController");

Task<SagaPreviews> LoadScenePreviewsAsync(SagaScenes scenes, CancellationToken token) {
    std::vector<Task<AssetHandle<SagaPreviewsDefinition>>> loading;
    for (const auto& scene : scenes) {
        loading.push_back(Assets::LoadAsync<SagaPreviewsDefinition>(SagaAssets::Previews(scene->AssetId), token));
    }
    const auto loaded = co_await WhenAll(std::move(loading));
    SagaPreviews previews;
    for (std::size_t i = 0; i < scenes.size(); i++) {
        previews[scenes[i]->Id] = loaded[i].Result;
    }
    co_return previews;
}

Task<> SagaScenesMapPopupController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<SagaScenesMapPopupView>(SagaAssets::ScenesMapPopup, _placeholder->PopupsContainer,
                                                           token);
    auto previews = co_await LoadScenePreviewsAsync(_saga->Scenes(), token);
    token.ThrowIfCancelled();
    _view->Initialize({.Scenes = _saga->Scenes(),
                       .Progressions = _progression->SceneProgressions(),
                       .Previews = std::move(previews),
                       .ActiveSceneId = _progression->CurrentSceneId(),
                       .IsAllContentCompleted = _completion->IsAllContentCompleted()});
    auto closed = _view->CloseButton()->NextClick(token);
    Listen();
    co_await _view->ShowAsync(token);
    co_await std::move(closed);
    _analytics->TrackAction(UiScreens::SagaScenesMap, UiButtons::Close);
    co_await CloseAsync(SagaScenesMapCloseResult::ClosePressed, token);
}

void SagaScenesMapPopupController::Listen() {
    _viewPressed = _view->ViewPressed.Subscribe(this, &SagaScenesMapPopupController::OnViewPressed);
}

void SagaScenesMapPopupController::OnViewPressed(const std::string& sceneId) {
    _viewPressed.Reset();
    Forget(sceneId == _progression->CurrentSceneId()
               ? CloseAsync(SagaScenesMapCloseResult::ScenePressed, LifetimeToken())
               : VisitAsync(sceneId, LifetimeToken()),
           Log, LifetimeToken());
}

Task<> SagaScenesMapPopupController::VisitAsync(std::string sceneId, CancellationToken token) {
    co_await _animations->AnimateAsync(TransitionShowAnimation::AnyTo(Screen::Lobby), token);
    co_await _view->HideAsync(token);
    // However that goes, it leaves the screen covered and the player's own island behind it.
    const auto visit =
        co_await Settled(ExecuteAndWaitResultAsync<SagaShowCompletedSceneController>({std::move(sceneId)}, token));
    token.ThrowIfCancelled();
    if (visit.IsFailed()) {
        LogTaskError(Log, visit.Error());
    }
    co_await _view->ShowAsync(token);
    co_await _animations->AnimateAsync(TransitionHideAnimation{}, token);
    Listen();
}

Task<> SagaScenesMapPopupController::CloseAsync(SagaScenesMapCloseResult result, CancellationToken token) {
    _viewPressed.Reset();
    co_await _view->HideAsync(token);
    token.ThrowIfCancelled();
    Complete(result);
}

}  // namespace Kavo::Features::Saga
