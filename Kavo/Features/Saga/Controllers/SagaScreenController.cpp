/*
 * Loads one scene of the saga and plays on it the animations that are asked for through
 * _animations. FlowAsync loads the scene, then starts the preload of the popup and the daughter
 * view without waiting for either. The handlers go through PlayAsync, which holds an animation
 * back until _loaded is completed. Refresh works out what the view shows from the progression,
 * once at loading and again at each reset.
 */
#include "Kavo/Features/Saga/Controllers/SagaScreenController.h"

#include "Kavo/Core/UI/Cameras/CameraExpand.h"
#include "Kavo/Features/Saga/LocalFog/LocalFogVolume.h"
#include "Kavo/Features/Saga/SagaAssets.h"
#include "Kavo/Features/Saga/Views/BuySceneItemPopupView.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaScreenController");
static constexpr auto daughterKey = "Kavo/Features/Daughter/daughter-task-completion-view.prefab";

// Adds the handlers before the island is loaded, so that animations asked for meanwhile wait for it.
void SagaScreenController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    // UntilStopped ties each registration to this controller, so that no handler stays behind once
    // it has stopped.
    UntilStopped(_animations->AddHandler(this, &SagaScreenController::OnItemPurchased));
    UntilStopped(_animations->AddHandler(this, &SagaScreenController::OnAllItemsPurchased));
    UntilStopped(_animations->AddHandler(this, &SagaScreenController::OnSceneComplete));
    UntilStopped(_animations->AddHandler(this, &SagaScreenController::OnSceneIntro));
    UntilStopped(_animations->AddHandler(this, &SagaScreenController::OnSceneReset));
}

Task<> SagaScreenController::FlowAsync(CancellationToken token) {
    // Settled catches a failed load, so that _loaded is completed in that case too. Otherwise an
    // animation would go on waiting for a scene that never comes, some of them with the input
    // locked.
    auto loading = co_await Settled(LoadAsync(token));
    _loaded.TryComplete();
    Forget(PreloadBuyItemsPopupAsync(loading.Value(), token), Log, token);
    // The island doesn't wait for the daughter.
    Forget(LoadDaughterAsync(token), Log, token);
}

Task<std::string> SagaScreenController::LoadAsync(CancellationToken token) {
    const auto scene = _saga->GetSagaSceneData(Args().SceneId);
    // An unknown id ends the load here, before _view is set.
    if (!scene) {
        throw InvalidOperationError("The saga has no scene '" + Args().SceneId + "'.");
    }
    _view = co_await LoadViewAsync<ISagaSceneView>(SagaAssets::Scene(scene->AssetId), _containers->Saga(), token);
    Refresh();
    PutCameraBack();
    co_return scene->AssetId;
}

// Reads the camera's pose from the loaded view, so _view has to be set first. The main camera
// isn't created here and may have the fog feature already, so it is added only where it is
// missing.
void SagaScreenController::PutCameraBack() {
    _follower->SyncTransform(_view->CameraTransform());
    auto& camera = _cameras->Main()->Owner();
    if (const auto expand = camera.Get<CameraFovExpand>()) {
        expand->Refresh();
    }
    if (!camera.Get<LocalFogRenderFeature>()) {
        camera.Add<LocalFogRenderFeature>();
    }
}

// Uses _view after its own wait, which is why FlowAsync starts it only once the scene is loaded.
Task<> SagaScreenController::LoadDaughterAsync(CancellationToken token) {
    const auto daughter = co_await LoadViewAsync<Daughter::IDaughterTaskCompletionView>(
        daughterKey, _placeholder->PopupsContainer, token);
    daughter->SetAspectRatioConstrain(_aspectRatioConstrain);
    _view->SetDaughterTaskCompletionView(daughter);
}

// So that the popup opens without loading.
Task<> SagaScreenController::PreloadBuyItemsPopupAsync(std::string assetId, CancellationToken token) {
    co_await WhenAll(Assets().LoadAssetAsync<Template<>>(SagaAssets::BuyItemsPopup, token),
                     Assets().LoadAssetAsync<BuySceneItemIcons>(SagaAssets::Icons(assetId), token));
}

// Sorts out which items are bought and which can be bought next. If A has no prerequisites, B
// needs A, C needs B, and only A is bought, then unlocked holds just B.
void SagaScreenController::Refresh() {
    const auto scene = _saga->GetSagaSceneData(Args().SceneId);
    // Adds an entry for a scene that has none yet, so a first visit needs no case of its own.
    const auto& progression = _progression->GetOrAddSceneProgression(Args().SceneId);
    std::vector<std::string> unlocked;
    // Without a scene the loop runs over an empty list, and the view is still initialized, with
    // nothing unlocked.
    for (const auto& item : scene ? scene->Items : std::vector<SagaItemData>()) {
        // all_of is true for an empty list, so an item without prerequisites is unlocked from the
        // start.
        if (!progression.HasPurchased(item.Id) &&
            std::ranges::all_of(item.Prerequisites, [&](const auto& id) { return progression.HasPurchased(id); })) {
            unlocked.push_back(item.Id);
        }
    }
    _view->Init(progression.PurchasedItems, unlocked, _fitter);
}

// Runs one animation on behalf of a handler. With a source, the input is locked at once, so the
// lock spans the wait for the scene as well; with null, the input is left alone. The Subscription
// unlocks when the coroutine ends, whether it finishes or throws.
template <class TPlay>
Task<> SagaScreenController::PlayAsync(const char* source, TPlay play, CancellationToken token) {
    Subscription unlock;
    if (source) {
        _input->Lock(source);
        // Captures the input service itself rather than this controller, so the unlocking doesn't
        // depend on the controller.
        unlock = Subscription([input = _input, source] { input->Unlock(source); });
    }
    co_await Quietly(Attached(_loaded.Task(), token));
    // _loaded is completed after a failed load as well, so the view can be empty here, and then
    // nothing is played.
    if (_view && !token.IsCancelled()) {
        co_await Quietly(play(*_view));
    }
}

// Hands the one item over as a list of one, so it takes the same path in the view as a purchase of
// several.
Task<> SagaScreenController::OnItemPurchased(ItemPurchasedAnimation animation, CancellationToken token) {
    return PlayAsync(
        "OnItemPurchasedAsync",
        [animation, token](ISagaSceneView& view) { return view.ShowItemsAsync({animation}, token); }, token);
}

Task<> SagaScreenController::OnAllItemsPurchased(AllItemsPurchasedAnimation animation, CancellationToken token) {
    // The null source means that the input isn't locked for this one.
    return PlayAsync(
        nullptr, [animation, token](ISagaSceneView& view) { return view.ShowItemsAsync(animation.Items, token); },
        token);
}

Task<> SagaScreenController::OnSceneComplete(SceneCompleteAnimation, CancellationToken token) {
    return PlayAsync(
        "OnSceneCompleteAnimation", [token](ISagaSceneView& view) { return view.ShowCompletedAnimAsync(token); },
        token);
}

Task<> SagaScreenController::OnSceneIntro(SceneIntroAnimation, CancellationToken token) {
    return PlayAsync(
        "OnSceneIntroAnimation", [token](ISagaSceneView& view) { return view.ShowIntroAnimAsync(token); }, token);
}

// Plays nothing, but still goes through PlayAsync: Refresh uses _view, so a reset that comes
// during the load has to wait for it.
Task<> SagaScreenController::OnSceneReset(SagaSceneResetAnimation, CancellationToken token) {
    return PlayAsync(
        nullptr,
        [this](ISagaSceneView&) {
            Refresh();
            return ReadyTask();
        },
        token);
}

}  // namespace Kavo::Features::Saga
