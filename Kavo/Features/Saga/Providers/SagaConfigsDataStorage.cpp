/*
 * Keeps island details in a map in memory, backed by one file for each island. InitAsync() fills
 * the map from the files; afterwards AddOrReplace() changes the map and starts a write, and
 * TryGet() looks only at the map. Stored objects are constant and are replaced, not altered, so a
 * reference that was handed out keeps its content.
 */
#include "Kavo/Features/Saga/Providers/SagaConfigsDataStorage.h"

#include "Kavo/Core/Utility/AppStorage.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaConfigsDataStorage");

SagaConfigsDataStorage::SagaConfigsDataStorage(Ref<IEventBus> events)
    : _files(Make<FeatureDataStorage>(AppStorage::SagaConfigurationsDirectory(), "saga scene configuration",
                                      FeatureDataStorage::ReadFailure::ReturnNull, std::move(events))) {}

// One file that fails doesn't spoil the others, because ReadAsync() handles its own failures and
// lets only the cancellation through.
Task<> SagaConfigsDataStorage::InitAsync(std::vector<std::string> sceneIds, CancellationToken token) {
    std::vector<Task<>> reading;
    for (auto& sceneId : sceneIds) {
        reading.push_back(ReadAsync(std::move(sceneId), token));
    }
    return WhenAll(std::move(reading));
}

Task<> SagaConfigsDataStorage::ReadAsync(std::string sceneId, CancellationToken token) {
    // Settled() holds a failure back until file.Value() is called inside the try block. That
    // leaves room to check for cancellation first, which would otherwise be reported as an
    // unreadable file.
    auto file = co_await Settled(_files->ReadAsync(std::move(sceneId), token));
    token.ThrowIfCancelled();
    try {
        // An optional, so that a null value means a missing island and not an error.
        auto scene = Json::FromValue<std::optional<SagaSceneDataModel>>(file.Value());
        if (scene && !scene->SceneId.empty()) {
            // Copied beforehand, because the assignment evaluates its right side first, and the
            // move there would empty the id before it served as the key.
            const auto id = scene->SceneId;
            // Replaces what is in memory under this id, so InitAsync() belongs before the first
            // AddOrReplace(); otherwise an older file could win.
            _scenes[id] = std::make_shared<const SagaSceneDataModel>(std::move(*scene));
        }
    } catch (...) {
        // The server sends the island again when the player gets there.
        ErrorHandler::Report(Errors::FeatureConfig::Storage::DataReadFailedWarning,
                             "A saga scene configuration can't be read; treating as missing.",
                             std::current_exception());
    }
}

void SagaConfigsDataStorage::AddOrReplace(const SagaSceneDataModel& scene) {
    if (!scene.SceneId.empty()) {
        _scenes[scene.SceneId] = std::make_shared<const SagaSceneDataModel>(scene);
        // Nobody waits for the write. The JSON is made right here, so later changes to the
        // caller's object don't reach the file.
        Forget(_files->WriteAsync(scene.SceneId, Json::Write(scene)), Log, {});
    }
}

void SagaConfigsDataStorage::AddOrReplace(const std::vector<SagaSceneDataModel>& scenes) {
    for (const auto& scene : scenes) {
        AddOrReplace(scene);
    }
}

Ref<const SagaSceneDataModel> SagaConfigsDataStorage::TryGet(const std::string& sceneId) const {
    const auto scene = _scenes.find(sceneId);
    return scene == _scenes.end() ? nullptr : scene->second;
}

}  // namespace Kavo::Features::Saga
