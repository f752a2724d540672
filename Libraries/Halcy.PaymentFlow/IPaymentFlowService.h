#pragma once

#include "Libraries/Halcy.PaymentFlow/Models.h"

namespace Halcy::PaymentFlow {

// Buys with one store, and sees interrupted purchases through. What was bought is for the caller to hand out; only then
// he acknowledges the result, and the store takes the purchase for done. Main thread only, and calls end there.
class IPaymentFlowService {
public:
    virtual ~IPaymentFlowService() = default;

    // One at a time. Fails with a PaymentFlowException.
    virtual Task<Ref<PurchaseResult>> PurchaseAsync(Ref<const ProductInfo> productInfo, CancellationToken token) = 0;
    virtual Task<Ref<PurchaseResult>> RecoverPurchaseAsync(RecoverablePurchase recoverablePurchase,
                                                           CancellationToken token) = 0;
    virtual Task<std::vector<RecoverablePurchase>> GetRecoverablePurchasesAsync(CancellationToken token) = 0;
    // Goes on by itself. If it fails, the purchase can be recovered again.
    virtual void Acknowledged(const Ref<PurchaseResult>& purchaseResult) = 0;
};

// A store, and what there is to buy.
class IPaymentFlow {
public:
    virtual ~IPaymentFlow() = default;

    virtual Ref<IPaymentFlowService> Service() const = 0;
    // Those that the store knows. Fails with a PurchasingUnavailableException.
    virtual Task<std::vector<PurchasableProduct>> GetProducts(std::vector<std::string> productNames,
                                                              CancellationToken token) = 0;
    virtual Task<bool> EnsureInitialized(CancellationToken token) = 0;
    // Ends an interrupted purchase in the store, without the server and without handing anything out: for developers.
    // False if there is none.
    virtual Task<bool> ForceFulfill(std::string productId) = 0;
};

}  // namespace Halcy::PaymentFlow
