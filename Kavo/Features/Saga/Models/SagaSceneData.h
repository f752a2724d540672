#pragma once

namespace Kavo::Features::Saga {

// One thing that the player can build on an island.
struct SagaItemData {
    std::string Id;  // on its island
    int StarsPrice = 0;
    // What has to stand before, by id.
    std::vector<std::string> Prerequisites;

    static constexpr auto JsonRules = Json::Wire();
    bool operator==(const SagaItemData&) const = default;
};
BOOST_DESCRIBE_STRUCT(SagaItemData, (), (Id, StarsPrice, Prerequisites))

// One island of the map.
struct SagaSceneData {
    std::string Id;
    // As players count them.
    int Number = 0;
    // Of its pictures, see SagaAssets.
    std::string AssetId;
    // Empty until the server has told them.
    std::vector<SagaItemData> Items;

    static constexpr auto JsonRules = Json::Wire();
    int ItemsCount() const { return static_cast<int>(Items.size()); }
};
BOOST_DESCRIBE_STRUCT(SagaSceneData, (), (Id, Number, AssetId, Items))

}  // namespace Kavo::Features::Saga
