/*
 * Applies each changed configuration to the stored scene data, the rewards, the player's progress
 * and the saga model. An uninitialized model is only initialized, with no change to the progress.
 * Otherwise the progress is adapted first, then the player is placed, then the model is updated,
 * and the lobby is told last if he has moved.
 */
#include "Kavo/Features/Saga/Installer/SagaConfigRefreshHandler.h"

#include "Kavo/Features/Saga/Commands/SagaProgressionMigration.h"
#include "Kavo/Features/Saga/Converters/SagaDataConverter.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaConfigRefreshHandler");

void SagaConfigRefreshHandler::OnChanged() {
    const auto entry = _configuration->GetActiveEntry();
    if (!entry || !entry->Data) {
        return;
    }
    const auto data = entry->Data;
    _storage->AddOrReplace(data->Scenes);
    auto scenes = SagaDataConverter::ToModel(*data);
    RegisterSagaRewards(*_rewards, data->Scenes);
    if (!_saga->IsInitialized()) {
        Log->Info(Text::Format("Saga config changed: scene count {0} -> {1}, re-initializing model",
                               _saga->ScenesCount(), scenes.size()));
        _saga->Init(std::move(scenes));
        return;
    }
    for (const auto& scene : scenes) {
        if (auto* progression = _progression->GetSceneProgression(scene->Id)) {
            SagaProgressionMigration::KeepKnownItems(*progression, *scene);
        }
    }
    // Must run before Update, because PutOnMap recognizes the first map by the model's list still
    // being empty. The event waits until after Update, so that its listeners find the new island
    // in the model.
    const bool hasMoved = PutOnMap(scenes);
    _saga->Update(std::move(scenes));
    if (hasMoved) {
        _events->Publish(SagaNavigationEvent{_progression->CurrentSceneId()});
    }
}

bool SagaConfigRefreshHandler::PutOnMap(const SagaScenes& scenes) {
    if (!_progression->IsInitialized() || scenes.empty()) {
        return false;
    }
    const auto isThere = [&](const std::string& id) {
        return std::ranges::any_of(scenes, [&](const auto& scene) { return scene->Id == id; });
    };
    const auto saved = _state->Data();
    const auto current = _progression->CurrentSceneId();
    auto place = current;
    // The stored island wins whenever the new map has it, even over a valid current one.
    // Otherwise, with a first map of A, B and C, a player without an island starts on A, and one
    // whose island X is missing goes to C.
    if (saved && isThere(saved->CurrentSceneId)) {
        place = saved->CurrentSceneId;
    } else if (_saga->Scenes().empty() && !isThere(current)) {
        // Only the first map puts the player on another island. If a later map lacks his island, he stays there until
        // the lobby is idle, and SagaRootController moves him.
        place = current.empty() ? scenes.front()->Id : scenes.back()->Id;
    }
    _progression->RestoreCurrentScene(place);
    // The current id was copied before the restore, so this compares the old place with the new
    // one.
    return place != current;
}

}  // namespace Kavo::Features::Saga
