#pragma once

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Saga/Models/SagaSceneData.h"
#include "Kavo/Features/Saga/Providers/SagaSceneDataProvider.h"

namespace Kavo::Features::Saga {

// What the player did last in the popup where he buys things for the island.
enum class BuySceneItemResult : std::int32_t {
    Undefined,
    Closed,
    ViewSceneRequested,       // opened the map
    PurchaseItemsRequested,   // bought something
    BuyCardsScreenRequested,  // left to earn more stars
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

// Shows the popup where the player buys things for the island. It opens again after each purchase and each look at the
// map, and can be closed then, until the player closes it. The lobby is hidden meanwhile.
class ShowBuySceneItemsController
    : public Veltrano::Controllers::ControllerWithResultBase<ShowBuySceneItemsArguments, BuySceneItemResult> {
public:
    ShowBuySceneItemsController(Ref<IPresentationChain> chain, Ref<IShowPopupControllerCommand> showPopup,
                                Ref<SagaSceneDataProvider> scene)
        : _chain(std::move(chain)), _showPopup(std::move(showPopup)), _scene(std::move(scene)) {}

protected:
    Task<> FlowAsync(CancellationToken token) override;

private:
    Task<BuySceneItemResult> ShowUntilDoneAsync(CancellationToken token);
    // Returns whether the popup opens again afterwards.
    Task<bool> LookAtMapAsync(CancellationToken token);
    Task<bool> BuildAsync(std::vector<SagaItemData> items, CancellationToken token);

    Ref<IPresentationChain> _chain;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<SagaSceneDataProvider> _scene;
    std::vector<std::string> _justPurchased;  // items bought on the present island since the popup was last shown
};

}  // namespace Kavo::Features::Saga
