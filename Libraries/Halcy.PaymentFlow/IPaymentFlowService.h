#pragma once

#include "Libraries/Halcy.PaymentFlow/Models.h"

namespace Halcy::PaymentFlow {

// Buys in one store and finishes interrupted purchases. The caller gives the player what he bought and then calls
// Acknowledged(); only then is the purchase finished in the store. It is used on the main thread only, and calls end
// there.
class IPaymentFlowService {
public:
    virtual ~IPaymentFlowService() = default;

    // Handles one purchase at a time. Fails with a PaymentFlowException.
    virtual Task<Ref<PurchaseResult>> PurchaseAsync(Ref<const ProductInfo> productInfo, CancellationToken token) = 0;
    virtual Task<Ref<PurchaseResult>> RecoverPurchaseAsync(RecoverablePurchase recoverablePurchase,
                                                           CancellationToken token) = 0;
    virtual Task<std::vector<RecoverablePurchase>> GetRecoverablePurchasesAsync(CancellationToken token) = 0;
    // Finishes the purchase in the background. If that fails, the purchase can be recovered again.
    virtual void Acknowledged(const Ref<PurchaseResult>& purchaseResult) = 0;
};

// A store with its products.
class IPaymentFlow {
public:
    virtual ~IPaymentFlow() = default;

    virtual Ref<IPaymentFlowService> Service() const = 0;
    // The products among these that the store knows. Fails with a PurchasingUnavailableException.
    virtual Task<std::vector<PurchasableProduct>> GetProducts(std::vector<std::string> productNames,
                                                              CancellationToken token) = 0;
    virtual Task<bool> EnsureInitialized(CancellationToken token) = 0;
    // For developers: ends an interrupted purchase in the store. The server isn't told and the player gets nothing.
    // False if there is no such purchase.
    virtual Task<bool> ForceFulfill(std::string productId) = 0;
};

}  // namespace Halcy::PaymentFlow
