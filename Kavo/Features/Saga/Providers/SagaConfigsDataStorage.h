#pragma once

#include "Kavo/Core/FeatureManager/Api/SagaDataModels.h"
#include "Kavo/Core/FeatureManager/FeatureDataStorage.h"

namespace Kavo::Features::Saga {

// The islands that the server has ever told the details of, in memory and in a file each: it tells those of two at a
// time. Main thread only.
class SagaConfigsDataStorage final : public Object {
public:
    explicit SagaConfigsDataStorage(Ref<IEventBus> events);

    // Reads what there is of them. What can't be read is reported and left out.
    Task<> InitAsync(std::vector<std::string> sceneIds, CancellationToken token);
    // At once in memory; the file follows, and matters only to the next start.
    void AddOrReplace(const SagaSceneDataModel& scene);
    void AddOrReplace(const std::vector<SagaSceneDataModel>& scenes);
    // Null when it isn't there.
    Ref<const SagaSceneDataModel> TryGet(const std::string& sceneId) const;

private:
    Task<> ReadAsync(std::string sceneId, CancellationToken token);

    Ref<FeatureDataStorage> _files;
    std::map<std::string, Ref<const SagaSceneDataModel>> _scenes;
};

}  // namespace Kavo::Features::Saga
