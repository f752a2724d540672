#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"

namespace Halcy::PaymentFlow {

// A purchase that goes on. It waits for whoever answers first: the store, somebody who finds it paid already, or the
// caller, who gives up.
class ActivePurchaseRequest final : public Object {
public:
    ActivePurchaseRequest(Ref<const PaymentFlow::ProductInfo> productInfo, CancellationToken token)
        : ProductInfo(std::move(productInfo)), _token(std::move(token)) {}
    void Created() override { _cancelling = _token.Register(this, &ActivePurchaseRequest::Cancel); }
    void Dispose() override;

    Task<Ref<BasePurchase>> PurchaseAsync(Ref<IPurchaseServiceFacade> store, PaymentRequestInfo request);
    // False if it was answered before.
    bool TryComplete(Ref<BasePurchase> purchase);

    bool IsCompleted() const { return _isCompleted; }
    bool PurchaseWasRequested() const { return _wasRequested; }
    const Ref<const PaymentFlow::ProductInfo> ProductInfo;

private:
    void Cancel();

    const CancellationToken _token;
    Subscription _cancelling;
    CompletionSource<Ref<BasePurchase>> _answer;
    bool _isCompleted = false;
    bool _wasRequested = false;
};

}  // namespace Halcy::PaymentFlow
