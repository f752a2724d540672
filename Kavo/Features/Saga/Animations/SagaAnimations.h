#pragma once

#include "Kavo/Features/Saga/Models/SagaSceneData.h"

// What flows ask of the island that is shown, through the animation mediator. Asked for while the island is still
// loading, they begin when it is there; without any they are over at once.
namespace Kavo::Features::Saga {

// A thing was bought: it appears, and then what can be built now because of it.
struct ItemPurchasedAnimation {
    SagaItemData Item;
    std::vector<std::string> UnlockedItems;
};

// Several, one after the other.
struct AllItemsPurchasedAnimation {
    std::vector<ItemPurchasedAnimation> Items;
};

// The island is finished.
struct SceneCompleteAnimation {};
// The player arrives.
struct SceneIntroAnimation {};
// What stands there has changed behind its back.
struct SagaSceneResetAnimation {};

}  // namespace Kavo::Features::Saga
