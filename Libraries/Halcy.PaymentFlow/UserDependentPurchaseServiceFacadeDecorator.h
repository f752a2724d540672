#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"
#include "Libraries/Halcy.PaymentFlow/SubscriptionStateDataProvider.h"
#include "Libraries/Halcy.Payments/AndroidPaymentsApiService.h"

namespace Halcy::PaymentFlow {

// Tells the store which player buys. It does so after each new session, before the next operation; other operations
// wait for it, too. If it fails, they fail with a PurchasingUnavailableException, and the next one tries again.
class UserDependentPurchaseServiceFacadeDecorator : public Object, public IPurchaseServiceFacade {
public:
    UserDependentPurchaseServiceFacadeDecorator(Ref<IPurchaseServiceFacade> inner, GetSessionToken getSessionToken)
        : _inner(std::move(inner)), _getSessionToken(std::move(getSessionToken)) {}

    const std::type_info& PurchaseType() const override { return _inner->PurchaseType(); }
    Task<std::vector<Ref<BasePurchase>>> GetRecoverablePurchases(CancellationToken token) override;
    Task<bool> FulfillPurchase(Ref<BasePurchase> purchase, CancellationToken token) override;
    Task<bool> EnsureInitialized(CancellationToken token) override;
    Task<Ref<BasePurchase>> PurchaseProduct(PaymentRequestInfo paymentRequestInfo, CancellationToken token) override;

protected:
    virtual Task<> RefreshUserSpecificData() = 0;

private:
    Task<> RefreshDataIfSessionChangedAsync(CancellationToken token);
    Task<> RefreshUserSpecificDataIfNecessary();

    const Ref<IPurchaseServiceFacade> _inner;
    const GetSessionToken _getSessionToken;
    // The latest session of which the store was told the player.
    std::string _lastSessionToken;
    // The refresh that is running, or the last one.
    Task<> _refresh;
};

class IGooglePlayPurchaseServiceFacade : public IPurchaseServiceFacade {
public:
    // Sets the account id that the store gets with each purchase from now on.
    virtual void SetAccountIdToUse(std::string obfuscatedAccountId) = 0;
};

class GooglePlayPurchaseServiceFacadeDecorator final : public UserDependentPurchaseServiceFacadeDecorator {
public:
    GooglePlayPurchaseServiceFacadeDecorator(Ref<IGooglePlayPurchaseServiceFacade> inner,
                                             GetSessionToken getSessionToken,
                                             Ref<Payments::Android::IAndroidPaymentsApiService> client)
        : UserDependentPurchaseServiceFacadeDecorator(inner, std::move(getSessionToken)),
          _googlePlay(std::move(inner)),
          _client(std::move(client)) {}

protected:
    Task<> RefreshUserSpecificData() override;

private:
    const Ref<IGooglePlayPurchaseServiceFacade> _googlePlay;
    const Ref<Payments::Android::IAndroidPaymentsApiService> _client;
};

}  // namespace Halcy::PaymentFlow
