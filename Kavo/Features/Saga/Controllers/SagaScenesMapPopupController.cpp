/*
 * Shows the scenes as a map and goes back and forth between it and the scenes that the player
 * visits, until he closes the map or taps the scene he is on. FlowAsync loads the view and the
 * previews and then handles one choice after another. ChooseAsync turns a tap or a close into one
 * string, and VisitAsync makes the visit and returns the choice that follows it.
 */
#include "Kavo/Features/Saga/Controllers/SagaScenesMapPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Features/Saga/Controllers/SagaShowCompletedSceneController.h"
#include "Kavo/Features/Saga/SagaAssets.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaScenesMapPopupController");

// Takes the scenes by value, so that they outlast the waits below.
Task<SagaPreviews> LoadScenePreviewsAsync(SagaScenes scenes, CancellationToken token) {
    std::vector<Task<AssetHandle<SagaPreviewsDefinition>>> loading;
    for (const auto& scene : scenes) {
        loading.push_back(Assets::LoadAsync<SagaPreviewsDefinition>(SagaAssets::Previews(scene->AssetId), token));
    }
    const auto loaded = co_await WhenAll(std::move(loading));
    SagaPreviews previews;
    // Relies on the results being in the order of the tasks: loaded[i] belongs to scenes[i].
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
    // The wait for a choice is set up before ShowAsync, so that a tap while the map is still
    // opening isn't lost.
    auto choice = ChooseAsync(token);
    co_await _view->ShowAsync(token);
    auto sceneId = co_await std::move(choice);
    // With the player on scene 3, a tap on 1 starts a visit. A tap on 3 after that ends the loop
    // with ScenePressed, while a close gives an empty id and ClosePressed.
    while (!sceneId.empty() && sceneId != _progression->CurrentSceneId()) {
        sceneId = co_await VisitAsync(std::move(sceneId), token);
    }
    if (sceneId.empty()) {
        _analytics->TrackAction(UiScreens::SagaScenesMap, UiButtons::Close);
    }
    co_await _view->HideAsync(token);
    token.ThrowIfCancelled();
    Complete(sceneId.empty() ? SagaScenesMapCloseResult::ClosePressed : SagaScenesMapCloseResult::ScenePressed);
}

Task<std::string> SagaScenesMapPopupController::ChooseAsync(CancellationToken token) {
    CancellationSource waiting(token);
    auto viewed = WaitForNext(_view->ViewPressed, {}, waiting.Token());
    // Index 0 is a tap on a scene, 1 is the close button. The cancellation afterwards ends the
    // wait that lost, and leaves the caller's token alone.
    const auto first = co_await WhenAny(viewed, _view->CloseButton()->NextClick(waiting.Token()));
    waiting.Cancel();
    co_return first == 0 ? co_await std::move(viewed) : std::string();
}

Task<std::string> SagaScenesMapPopupController::VisitAsync(std::string sceneId, CancellationToken token) {
    // Each step is wrapped separately, so that a failed visit still leads back to the map, and a
    // failed show still lifts the transition. The new choice is set up before the map is shown, as
    // in FlowAsync.
    co_await TryAsync(LeaveForAsync(std::move(sceneId), token), Log, token);
    auto choice = ChooseAsync(token);
    co_await TryAsync(_view->ShowAsync(token), Log, token);
    co_await TryAsync(_animations->AnimateAsync(TransitionHideAnimation{}, token), Log, token);
    co_return co_await std::move(choice);
}

Task<> SagaScenesMapPopupController::LeaveForAsync(std::string sceneId, CancellationToken token) {
    // The transition comes first, so that it covers both the hiding of the map and the change of
    // scene. VisitAsync takes it away once the map is back.
    co_await _animations->AnimateAsync(TransitionShowAnimation::AnyTo(Screen::Lobby), token);
    co_await _view->HideAsync(token);
    co_await ExecuteAndWaitResultAsync<SagaShowCompletedSceneController>({std::move(sceneId)}, token);
}

}  // namespace Kavo::Features::Saga
