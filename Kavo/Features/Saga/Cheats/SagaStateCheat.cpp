/*
 * Rewrites the player's progress in the model, then saves it and brings the lobby in line with it.
 * Both entry points follow that order, because the save stores what the model holds at that
 * moment.
 */
#include "Kavo/Features/Saga/Cheats/SagaStateCheat.h"

#include "Kavo/Features/Saga/Animations/SagaAnimations.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaStateCheat");

void SagaStateCheat::CompleteCurrentSceneUnclaimed() {
    const auto scene = _saga->GetSagaSceneData(_progression->CurrentSceneId());
    if (!scene) {
        throw InvalidOperationError("The player is on no island of the map.");
    }
    CompleteScene(*scene);
    // CompleteScene leaves this mark alone, so one left by an earlier claim has to be cleared
    // here.
    _progression->GetOrAddSceneProgression(scene->Id).IsRewardClaimed = false;
    _save->Execute();
    ShowCurrentScene(scene->Id);
}

bool SagaStateCheat::TryMoveToScene(const std::string& sceneId) {
    if (!_saga->IsInitialized() || !_progression->IsInitialized() || !_saga->GetSagaSceneData(sceneId)) {
        return false;
    }
    // For a map of A, B, C, D and the target C: A and B are completed, C is reset and D loses its
    // progress.
    bool isAhead = true;
    for (const auto& scene : SagaScenes(_saga->Scenes())) {
        if (scene->Id == sceneId) {
            // Assigning a new value, not just emptying the items, puts every field but the id back
            // to its default.
            _progression->GetOrAddSceneProgression(sceneId) = {.Id = sceneId};
            isAhead = false;
        } else if (isAhead) {
            CompleteScene(*scene);
        } else {
            _progression->RemoveSceneProgression(scene->Id);
        }
    }
    // Read before the move; afterwards ShowCurrentScene would find both ids equal and wouldn't
    // navigate.
    const auto before = _progression->CurrentSceneId();
    _progression->SetCurrentScene(sceneId);
    _save->Execute();
    // The items of islands farther on aren't known yet.
    _refresh->Execute();
    ShowCurrentScene(before);
    return true;
}

void SagaStateCheat::ShowCurrentScene(const std::string& shownSceneId) {
    if (_progression->CurrentSceneId() != shownSceneId) {
        _events->Publish(SagaNavigationEvent{_progression->CurrentSceneId()});
    } else {
        Forget(_animations->AnimateAsync(SagaSceneResetAnimation{}), Log, {});
    }
}

void SagaStateCheat::CompleteScene(const SagaSceneData& scene) {
    auto& progression = _progression->GetOrAddSceneProgression(scene.Id);
    for (const auto& item : scene.Items) {
        // Skips what is bought already, so a half-built island gets no id twice.
        if (!progression.HasPurchased(item.Id)) {
            progression.PurchasedItems.push_back(item.Id);
        }
    }
}

}  // namespace Kavo::Features::Saga
