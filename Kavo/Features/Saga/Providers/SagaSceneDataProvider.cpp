/*
 * Joins the map with the player's progress to answer for his current island. Everything starts
 * from Find(), which gives null while either model is uninitialized; Scene() turns that null into
 * an exception, and HasScene() into false.
 */
#include "Kavo/Features/Saga/Providers/SagaSceneDataProvider.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Saga {

Ref<const SagaSceneData> SagaSceneDataProvider::Find() const {
    // Asking for the initialization first keeps GetSagaSceneData() from throwing.
    return _saga->IsInitialized() && _progression->IsInitialized()
               ? _saga->GetSagaSceneData(_progression->CurrentSceneId())
               : nullptr;
}

Ref<const SagaSceneData> SagaSceneDataProvider::Scene() const {
    auto scene = Find();
    if (!scene) {
        throw InvalidOperationError("The saga has no scene '" + _progression->CurrentSceneId() + "'.");
    }
    return scene;
}

bool SagaSceneDataProvider::HasScene() const {
    const auto scene = Find();
    // An island whose items haven't arrived counts as unknown here, although Scene() would return
    // it.
    return scene && !scene->Items.empty();
}

std::vector<std::string> SagaSceneDataProvider::PurchasedItemsIds() const {
    const auto* progression = _progression->GetSceneProgression(_progression->CurrentSceneId());
    return progression ? progression->PurchasedItems : std::vector<std::string>();
}

std::vector<SagaItemData> SagaSceneDataProvider::Items(bool arePurchased) const {
    const auto purchased = PurchasedItemsIds();
    auto items = AllItems();
    std::erase_if(items, [&](const auto& item) {
        // With a, b on the island and a bought, true leaves a, and false leaves b. Bought ids that
        // the configuration doesn't list drop out.
        return (std::ranges::find(purchased, item.Id) != purchased.end()) != arePurchased;
    });
    return items;
}

int SagaSceneDataProvider::UnpurchasedItemsPriceInStars() const {
    int price = 0;
    // Without this check UnpurchasedItems() would throw when there is no island; this way the
    // price is 0.
    if (HasScene()) {
        for (const auto& item : UnpurchasedItems()) {
            // A negative price counts as 0, just as BuyItem() takes no stars for it.
            price = SkuExtensions::Sum(price, std::max(item.StarsPrice, 0));
        }
    }
    return price;
}

}  // namespace Kavo::Features::Saga
