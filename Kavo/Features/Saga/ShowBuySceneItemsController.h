#pragma once

#include "Libraries/Veltrano.Controllers/ControllerWithResultBase.h"

namespace Kavo::Features::Saga {

enum class BuySceneItemResult : std::int32_t {
    Undefined,
    Closed,
    ViewSceneRequested,
    PurchaseItemsRequested,
    BuyCardsScreenRequested,
};

// What the player may do in the popup. Tutorials leave only one way.
struct ShowBuySceneItemsArguments {
    bool CanClose = true;
    bool CanOpenSceneMap = true;
    bool CanBuyAllItems = true;
    bool CanOpenNeedStars = true;

    static constexpr ShowBuySceneItemsArguments FtueFirstItemPurchase() { return {false, false, false, false}; }
    static constexpr ShowBuySceneItemsArguments FtueSceneCompleted() { return {false, true, true, false}; }
    bool operator==(const ShowBuySceneItemsArguments&) const = default;
};

// The way into the popup where things for the island are bought. While there is nothing to buy, it ends as if closed.
class ShowBuySceneItemsController
    : public Veltrano::Controllers::ControllerWithResultBase<ShowBuySceneItemsArguments, BuySceneItemResult> {
protected:
    Task<> FlowAsync(CancellationToken) override {
        Complete(BuySceneItemResult::Closed);
        return {};
    }
};

}  // namespace Kavo::Features::Saga
