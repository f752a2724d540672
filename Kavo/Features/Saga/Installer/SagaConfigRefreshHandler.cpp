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
    const bool isRestored = RestoreCurrentScene(scenes);
    _saga->Update(std::move(scenes));
    if (isRestored) {
        _events->Publish(SagaNavigationEvent{_progression->CurrentSceneId()});
    }
}

bool SagaConfigRefreshHandler::RestoreCurrentScene(const SagaScenes& scenes) {
    const auto saved = _state->Data();
    if (!_progression->IsInitialized() || !saved || saved->CurrentSceneId == _progression->CurrentSceneId() ||
        std::ranges::none_of(scenes, [&](const auto& scene) { return scene->Id == saved->CurrentSceneId; })) {
        return false;
    }
    _progression->RestoreCurrentScene(saved->CurrentSceneId);
    return true;
}

}  // namespace Kavo::Features::Saga
