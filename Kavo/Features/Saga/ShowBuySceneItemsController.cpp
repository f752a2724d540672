/*
 * Keeps the popup for buying things going in a loop while the lobby's screen is hidden. Each
 * answer of the popup leads to the map, to the building or to the popup for cards, and the step
 * after it decides whether the loop goes on. The controller completes with the popup's last
 * answer, so its result can also be a request that was already carried out.
 */
#include "Kavo/Features/Saga/ShowBuySceneItemsController.h"

#include "Kavo/Core/Controllers/ChainPresenter.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsPopupController.h"
#include "Kavo/Features/Saga/Controllers/BuySceneItemFlowController.h"
#include "Kavo/Features/Saga/Controllers/BuySceneItemPopupController.h"
#include "Kavo/Features/Saga/Controllers/SagaScenesMapPopupController.h"

namespace Kavo::Features::Saga {

Task<> ShowBuySceneItemsController::FlowAsync(CancellationToken token) {
    const auto presenter = Make<ChainPresenter>(_chain, token);
    Complete(co_await presenter->RunHidingScreenAsync(
        token, [this](CancellationToken shown) { return ShowUntilDoneAsync(std::move(shown)); }));
}

Task<BuySceneItemResult> ShowBuySceneItemsController::ShowUntilDoneAsync(CancellationToken token) {
    auto options = Args();
    while (true) {
        // The exchange empties the list, so each purchase is handed to the popup once.
        const auto answer = co_await _showPopup->ShowAsync<BuySceneItemPopupController>(
            {options, std::exchange(_justPurchased, {})}, token, {.HideActiveScreen = false});
        token.ThrowIfCancelled();
        // The caller's limits hold for the first showing alone; the defaults allow everything.
        options = {};
        // Stays false for closing and for the card popup, so both end the loop.
        bool goesOn = false;
        switch (answer.Result) {
            case BuySceneItemResult::ViewSceneRequested:
                goesOn = co_await LookAtMapAsync(token);
                break;
            case BuySceneItemResult::PurchaseItemsRequested:
                goesOn = co_await BuildAsync(answer.PurchasedItems, token);
                break;
            case BuySceneItemResult::BuyCardsScreenRequested:
                co_await _showPopup->ShowAsync<Lobby::BcsPopupController>({.IsTryAgain = false}, token);
                break;
            case BuySceneItemResult::Undefined:
            case BuySceneItemResult::Closed:
                break;
        }
        if (!goesOn) {
            co_return answer.Result;
        }
    }
}

Task<bool> ShowBuySceneItemsController::LookAtMapAsync(CancellationToken token) {
    const auto answer = co_await ExecuteAndWaitResultAsync<SagaScenesMapPopupController>(std::move(token));
    // The server may have taken the island off the map meanwhile.
    co_return answer != SagaScenesMapCloseResult::ScenePressed && _scene->HasScene();
}

Task<bool> ShowBuySceneItemsController::BuildAsync(std::vector<SagaItemData> items, CancellationToken token) {
    const auto built = co_await _showPopup->ShowAsync<BuySceneItemFlowController>({items}, std::move(token),
                                                                                  ShowingBehaviour::Layer());
    // After a finished island the ids are dropped, because the popup would next show another
    // island, to which they don't belong.
    if (built == BuySceneItemFlowResult::SceneNotFinished) {
        std::ranges::transform(items, std::back_inserter(_justPurchased), &SagaItemData::Id);
    }
    // Offline, the next island's items may not be known yet.
    co_return built != BuySceneItemFlowResult::AllScenesCompleted && _scene->HasScene();
}

}  // namespace Kavo::Features::Saga
