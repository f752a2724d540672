#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"

namespace Halcy::PaymentFlow {

// A purchase that no store knows.
struct FakePurchase : BasePurchase {
    // The server has refused it.
    bool Failed = false;
    std::int64_t TransactionTicket = 0;
};

// Takes the place of a store where there is none: every purchase succeeds at once, and is for the server to settle. It
// remembers unfinished ones until the app ends.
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

// Paid in the maker's own currency, through its internal purchase service.
struct IpsPurchase final : FakePurchase {};

class IpsPurchaseServiceFacade final : public FakePurchaseServiceFacade {
public:
    const std::type_info& PurchaseType() const override { return typeid(IpsPurchase); }

protected:
    Ref<FakePurchase> MakePurchase() const override { return std::make_shared<IpsPurchase>(); }
};

}  // namespace Halcy::PaymentFlow
