/*
 * Waits for a click on an item while the finger points, and takes the finger away however the wait
 * ends.
 */
#include "Kavo/Features/Saga/Controllers/BuySceneItemFtuePopupController.h"

namespace Kavo::Features::Saga {

Task<> BuySceneItemFtuePopupController::FlowAsync(CancellationToken token) {
    // Starts listening before the finger is shown, so that a click during its entrance isn't
    // missed.
    auto chosen = WaitForNext(Args()->ItemClicked(), {}, token);
    // Settled keeps a failure or cancellation from leaving the method before HideAsync.
    auto pointing = co_await Settled(_finger->ShowAsync(Args()->PointerFtueFirstItemPurchaseAnchor(), token));
    if (pointing.IsFailed()) {
        ErrorHandler::Report(Errors::Saga::BuySceneItemFtuePopupControllerError,
                             "Error in BuySceneItemFtuePopupController", pointing.Error());
    } else {
        co_await Settled(std::move(chosen));
    }
    // Doesn't pass the token: if that is cancelled, the finger would stay.
    co_await _finger->HideAsync({});
    Complete();
}

}  // namespace Kavo::Features::Saga
