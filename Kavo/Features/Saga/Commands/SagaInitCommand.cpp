/*
 * Brings the configured map, descriptions of islands stored on the device and the player's saved
 * progress together into the models that the feature works with. ExecuteAsync fills the map first,
 * because InitProgression looks up islands in it.
 */
#include "Kavo/Features/Saga/Commands/SagaInitCommand.h"

#include "Kavo/Features/Saga/Commands/SagaProgressionMigration.h"
#include "Kavo/Features/Saga/Converters/SagaDataConverter.h"

namespace Kavo::Features::Saga {

void RegisterSagaRewards(SkuSystem::IRewardsRegistry& registry, const std::vector<SagaSceneDataModel>& scenes) {
    for (const auto& scene : scenes) {
        registry.SetRewardContent(SagaRewardUtils::RewardId(scene.SceneId), {.Skus = scene.Rewards});
    }
}

Ref<const SagaConfigurationResponse> SagaInitCommand::Configuration() const {
    const auto entry = _configuration->GetActiveEntry();
    if (!entry || !entry->Data) {
        throw InvalidOperationError("There is no map of the saga.");
    }
    return entry->Data;
}

Task<> SagaInitCommand::ExecuteAsync(CancellationToken token) {
    std::vector<std::string> sceneIds;
    // Throws here if there is no map, before anything has been touched.
    std::ranges::transform(Configuration()->Map, std::back_inserter(sceneIds), &SagaMapEntryDataModel::SceneId);
    co_await _storage->InitAsync(std::move(sceneIds), token);
    token.ThrowIfCancelled();

    // The configuration may have changed during the wait.
    auto configuration = *Configuration();
    // Fills gaps from the storage: if the map lists A, B and C but only A is described, B is added
    // if it is stored, while C stays without a description if it isn't. The additions go to a
    // copy, not to the shared configuration.
    for (const auto& [sceneId, index] : configuration.Map) {
        const auto isTold = std::ranges::find(configuration.Scenes, sceneId, &SagaSceneDataModel::SceneId) !=
                            configuration.Scenes.end();
        if (const auto stored = isTold ? nullptr : _storage->TryGet(sceneId)) {
            configuration.Scenes.push_back(*stored);
        }
    }
    _saga->Init(SagaDataConverter::ToModel(configuration));
    RegisterSagaRewards(*_rewards, configuration.Scenes);
    InitProgression();
}

void SagaInitCommand::InitProgression() {
    const auto& scenes = _saga->Scenes();
    // Must be read before SetData, after which the state is no longer empty.
    bool isNew = !_state->Data();
    if (isNew) {
        _state->SetData(std::make_shared<SagaProgressionDto>());
    }
    auto& stored = *_state->Data();
    if (stored.CurrentSceneId.empty() && !scenes.empty()) {
        stored.CurrentSceneId = scenes.front()->Id;
    }
    // TryApply stands first so that it runs for a new player too; the other way round, it would be
    // skipped.
    if (SagaProgressionMigration::TryApply(stored, scenes) || isNew) {
        // A full disk is only reported, so that the player can go on building.
        RunReporting([this] { _state->Save(); });
    }
    // From here on a copy is changed. If the current island is no longer on the map, the model
    // falls back to the last one, while the stored progress keeps the old id until the model is
    // next saved.
    auto progression = stored;
    if (!scenes.empty() && !_saga->GetSagaSceneData(progression.CurrentSceneId)) {
        progression.CurrentSceneId = scenes.back()->Id;
    }
    _progression->Init(std::move(progression));
}

}  // namespace Kavo::Features::Saga
