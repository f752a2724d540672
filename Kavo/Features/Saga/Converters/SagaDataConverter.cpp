/*
 * Builds the list of islands from the map, which alone decides which islands exist and in what
 * order; the scene details only add the items.
 */
#include "Kavo/Features/Saga/Converters/SagaDataConverter.h"

namespace Kavo::Features::Saga {

std::vector<SagaMapEntryDataModel> SagaDataConverter::InMapOrder(std::vector<SagaMapEntryDataModel> map) {
    std::ranges::stable_sort(map, {}, &SagaMapEntryDataModel::SceneIndex);
    return map;
}

SagaScenes SagaDataConverter::ToModel(const SagaConfigurationResponse& configuration) {
    SagaScenes scenes;
    for (const auto& entry : InMapOrder(configuration.Map)) {
        SagaSceneData scene{.Id = entry.SceneId, .Number = entry.SceneIndex, .AssetId = entry.SceneId};
        // An island without details stays in the list with no items, while details of an island
        // that isn't on the map are ignored. Number is the server's index, not the position:
        // indexes 7 and 3 give islands numbered 3 and 7.
        const auto details = std::ranges::find(configuration.Scenes, entry.SceneId, &SagaSceneDataModel::SceneId);
        if (details != configuration.Scenes.end()) {
            for (const auto& item : details->Items) {
                scene.Items.push_back({item.ItemId, item.Price, item.PrerequisiteItems});
            }
        }
        scenes.push_back(std::make_shared<const SagaSceneData>(std::move(scene)));
    }
    return scenes;
}

}  // namespace Kavo::Features::Saga
