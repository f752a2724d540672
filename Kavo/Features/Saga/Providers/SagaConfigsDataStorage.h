#pragma once

#include "Kavo/Core/FeatureManager/Api/SagaDataModels.h"
#include "Kavo/Core/FeatureManager/FeatureDataStorage.h"

namespace Kavo::Features::Saga {

// Keeps the details of all islands that the server has ever sent, in memory and in a file each, because it sends those
// of only two islands at a time. Main thread only.
class SagaConfigsDataStorage final : public Object {
public:
    explicit SagaConfigsDataStorage(Ref<IEventBus> events);

    // Reads the files of these islands. What can't be read is reported and left out.
    Task<> InitAsync(std::vector<std::string> sceneIds, CancellationToken token);
    // Changes the memory at once. The file is written later, and matters only to the next start.
    void AddOrReplace(const SagaSceneDataModel& scene);
    void AddOrReplace(const std::vector<SagaSceneDataModel>& scenes);
    // Null if the island's details aren't stored.
    Ref<const SagaSceneDataModel> TryGet(const std::string& sceneId) const;

private:
    Task<> ReadAsync(std::string sceneId, CancellationToken token);

    Ref<FeatureDataStorage> _files;
    std::map<std::string, Ref<const SagaSceneDataModel>> _scenes;
};

}  // namespace Kavo::Features::Saga
