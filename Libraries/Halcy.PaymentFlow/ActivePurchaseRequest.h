#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"

namespace Halcy::PaymentFlow {

// The purchase that is going on. Its result comes from whoever answers first: the store, a recovery that finds it paid
// already, or the caller, who gives up.
class ActivePurchaseRequest final : public Object {
public:
    ActivePurchaseRequest(Ref<const PaymentFlow::ProductInfo> productInfo, CancellationToken token)
        : ProductInfo(std::move(productInfo)), _token(std::move(token)) {}
    void Created() override { _cancelling = _token.Register(this, &ActivePurchaseRequest::Cancel); }
    void Dispose() override;

    Task<Ref<BasePurchase>> PurchaseAsync(Ref<IPurchaseServiceFacade> store, PaymentRequestInfo request);
    // Sets the result. False if there was one already.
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
