#pragma once

namespace Kavo::Features::Saga {

// What the player has done on one island.
struct SagaSceneProgressionDto {
    std::string Id;
    // The items' ids, in the order of buying.
    std::vector<std::string> PurchasedItems;
    // The items that the list of things to buy has shown already, in that order.
    std::vector<std::string> RevealedItemIds;
    // The reward for finishing the whole island.
    bool IsRewardClaimed = false;

    bool HasPurchased(std::string_view itemId) const {
        return std::ranges::find(PurchasedItems, itemId) != PurchasedItems.end();
    }
    bool HasRevealed(std::string_view itemId) const {
        return std::ranges::find(RevealedItemIds, itemId) != RevealedItemIds.end();
    }
    void MarkRevealed(const std::string& itemId) {
        if (!HasRevealed(itemId)) {
            RevealedItemIds.push_back(itemId);
        }
    }
    bool operator==(const SagaSceneProgressionDto&) const = default;
};
BOOST_DESCRIBE_STRUCT(SagaSceneProgressionDto, (), (Id, PurchasedItems, RevealedItemIds, IsRewardClaimed))

// The player's way over the islands, as it is stored.
struct SagaProgressionDto {
    std::string CurrentSceneId;  // empty before the player's first island
    // One for each island that the player has been on.
    std::vector<SagaSceneProgressionDto> SceneProgressions;

    bool operator==(const SagaProgressionDto&) const = default;
};
BOOST_DESCRIBE_STRUCT(SagaProgressionDto, (), (CurrentSceneId, SceneProgressions))

}  // namespace Kavo::Features::Saga
