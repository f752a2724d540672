#include "Libraries/Halcy.PaymentFlow/ActivePurchaseRequest.h"

namespace Halcy::PaymentFlow {

void ActivePurchaseRequest::Dispose() {
    _cancelling.Reset();
    Cancel();
}

void ActivePurchaseRequest::Cancel() {
    _isCompleted = true;
    _answer.TryCancel();
}

Task<Ref<BasePurchase>> ActivePurchaseRequest::PurchaseAsync(Ref<IPurchaseServiceFacade> store,
                                                             PaymentRequestInfo request) {
    _wasRequested = true;
    const auto answer = _answer.Task();
    const auto bought = store->PurchaseProduct(std::move(request), _token);
    const auto isAnswered = co_await WhenAny(answer, bought) == 0;
    auto purchase = co_await (isAnswered ? answer : bought);
    co_await MainThread();
    _isCompleted = true;
    co_return purchase;
}

bool ActivePurchaseRequest::TryComplete(Ref<BasePurchase> purchase) {
    _isCompleted = true;
    return _answer.TryComplete(std::move(purchase));
}

}  // namespace Halcy::PaymentFlow
