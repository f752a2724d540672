#pragma once

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Saga/Models/SagaSceneData.h"
#include "Kavo/Features/Saga/Providers/SagaSceneDataProvider.h"

namespace Kavo::Features::Saga {

enum class BuySceneItemResult : std::int32_t {
    Undefined,
    Closed,
    ViewSceneRequested,       // the map was opened, and the player chose the island that he is on
    PurchaseItemsRequested,   // what was bought finished the last island
    BuyCardsScreenRequested,  // he has gone for more stars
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

// The way into the popup where things for the island are bought. It comes again after each purchase and each look at
// the map, free to be closed, until the player has had enough. The lobby is away meanwhile.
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
    // Both tell whether the popup shall come again.
    Task<bool> LookAtMapAsync(CancellationToken token);
    Task<bool> BuildAsync(std::vector<SagaItemData> items, CancellationToken token);

    Ref<IPresentationChain> _chain;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<SagaSceneDataProvider> _scene;
    std::vector<std::string> _justPurchased;  // on the present island, since the popup was last there
};

}  // namespace Kavo::Features::Saga
