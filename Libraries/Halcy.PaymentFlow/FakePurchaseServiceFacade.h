#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"

namespace Halcy::PaymentFlow {

// A purchase without a store.
struct FakePurchase : BasePurchase {
    // Whether the server has refused it.
    bool Failed = false;
    std::int64_t TransactionTicket = 0;
};

// Replaces the store where there is none. Every purchase succeeds at once, and the server decides whether it counts.
// Unfinished purchases are remembered until the app ends.
class FakePurchaseServiceFacade : public Object, public IPurchaseServiceFacade {
public:
    const std::type_info& PurchaseType() const override { return typeid(FakePurchase); }
    Task<std::vector<Ref<BasePurchase>>> GetRecoverablePurchases(CancellationToken token) override;
    Task<bool> FulfillPurchase(Ref<BasePurchase> purchase, CancellationToken token) override;
    Task<bool> EnsureInitialized(CancellationToken) override { return ReadyTask(true); }
    Task<Ref<BasePurchase>> PurchaseProduct(PaymentRequestInfo paymentRequestInfo, CancellationToken token) override;

protected:
    virtual Ref<FakePurchase> MakePurchase() const { return std::make_shared<FakePurchase>(); }

private:
    std::vector<Ref<FakePurchase>> _unfinished;
};

// A purchase in the maker's own currency, which the internal purchase service settles.
struct IpsPurchase final : FakePurchase {};

class IpsPurchaseServiceFacade final : public FakePurchaseServiceFacade {
public:
    const std::type_info& PurchaseType() const override { return typeid(IpsPurchase); }

protected:
    Ref<FakePurchase> MakePurchase() const override { return std::make_shared<IpsPurchase>(); }
};

}  // namespace Halcy::PaymentFlow
