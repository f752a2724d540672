#pragma once

#include "Kavo/Features/Saga/Models/SagaSceneData.h"

// Animations that flows ask the shown island for, through the animation mediator. While the island is still loading,
// they wait for it; if no island is shown, they end at once.
namespace Kavo::Features::Saga {

// A bought item appears on the island, and then what can be built now because of it.
struct ItemPurchasedAnimation {
    SagaItemData Item;
    std::vector<std::string> UnlockedItems;
};

// Several bought items appear, one after the other.
struct AllItemsPurchasedAnimation {
    std::vector<ItemPurchasedAnimation> Items;
};

// The camera shows the whole island, because it is finished.
struct SceneCompleteAnimation {};
// The camera comes nearer, because the player arrives.
struct SceneIntroAnimation {};
// The island shows the player's progress as it is now, which has changed without an animation.
struct SagaSceneResetAnimation {};

}  // namespace Kavo::Features::Saga
