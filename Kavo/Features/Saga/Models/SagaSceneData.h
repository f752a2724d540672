#pragma once

namespace Kavo::Features::Saga {

// One thing that the player can build on an island.
struct SagaItemData {
    std::string Id;  // unique on its island
    int StarsPrice = 0;
    // The ids of the items that have to be built before this one.
    std::vector<std::string> Prerequisites;

    static constexpr auto JsonRules = Json::Wire();
    bool operator==(const SagaItemData&) const = default;
};
BOOST_DESCRIBE_STRUCT(SagaItemData, (), (Id, StarsPrice, Prerequisites))

// One island of the map.
struct SagaSceneData {
    std::string Id;
    // The number that players see.
    int Number = 0;
    // Leads to the island's pictures, see SagaAssets.
    std::string AssetId;
    // Empty until the server has sent them.
    std::vector<SagaItemData> Items;

    static constexpr auto JsonRules = Json::Wire();
    int ItemsCount() const { return static_cast<int>(Items.size()); }
};
BOOST_DESCRIBE_STRUCT(SagaSceneData, (), (Id, Number, AssetId, Items))

}  // namespace Kavo::Features::Saga
