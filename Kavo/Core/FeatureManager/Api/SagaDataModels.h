#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

namespace Kavo::Core {

struct SagaMapEntryDataModel {
    std::string SceneId;
    int SceneIndex = 0;  // the map's order

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SagaMapEntryDataModel, (), (SceneId, SceneIndex))

struct SagaItemDataModel {
    std::string ItemId;
    int Price = 0;  // in stars
    std::vector<std::string> PrerequisiteItems;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SagaItemDataModel, (), (ItemId, Price, PrerequisiteItems))

struct SagaSceneDataModel {
    std::string SceneId;
    std::vector<SagaItemDataModel> Items;
    std::vector<SkuItemDataModel> Rewards;  // for building all items

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SagaSceneDataModel, (), (SceneId, Items, Rewards))

// The configuration of "saga": what can be built, and in which order.
struct SagaConfigurationResponse {
    std::vector<SagaMapEntryDataModel> Map;
    std::vector<SagaSceneDataModel> Scenes;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SagaConfigurationResponse, (), (Map, Scenes))

}  // namespace Kavo::Core
