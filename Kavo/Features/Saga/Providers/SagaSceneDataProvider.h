#pragma once

#include "Kavo/Features/Saga/ISagaSceneDataProvider.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"

namespace Kavo::Features::Saga {

// Answers for the current island, worked out anew each time. Items come in the order of the configuration.
class SagaSceneDataProvider final : public Object, public ISagaSceneDataProvider {
public:
    SagaSceneDataProvider(Ref<ISagaModel> saga, Ref<ISagaProgressionModel> progression)
        : _saga(std::move(saga)), _progression(std::move(progression)) {}

    // Whether the current island and its items are known. Without an island, functions that need one throw, except
    // those of the interface.
    bool HasScene() const;
    std::string AssetId() const { return Scene()->AssetId; }
    std::vector<SagaItemData> AllItems() const { return Scene()->Items; }
    int AllItemsCount() const { return Scene()->ItemsCount(); }
    std::vector<SagaItemData> PurchasedItems() const { return Items(true); }
    // In the order of buying.
    std::vector<std::string> PurchasedItemsIds() const;
    int PurchasedItemsCount() const { return static_cast<int>(PurchasedItems().size()); }
    std::vector<SagaItemData> UnpurchasedItems() const { return Items(false); }
    int UnpurchasedItemsCount() const { return static_cast<int>(UnpurchasedItems().size()); }

    bool HasUnpurchasedItems() const override { return HasScene() && UnpurchasedItemsCount() > 0; }
    int UnpurchasedItemsPriceInStars() const override;

private:
    Ref<const SagaSceneData> Find() const;
    Ref<const SagaSceneData> Scene() const;
    std::vector<SagaItemData> Items(bool arePurchased) const;

    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
};

}  // namespace Kavo::Features::Saga
