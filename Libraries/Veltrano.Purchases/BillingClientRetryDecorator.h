/*
 * Wraps a billing client behind the same interface. The asynchronous calls go through one retry
 * template, while the event, the connection state and the purchase sheet are passed straight to
 * the inner client.
 */
#pragma once

#include "Base/Random.h"
#include "Libraries/Veltrano.Purchases/IBillingClient.h"

namespace Veltrano::Purchases::GooglePlay {

// Repeats calls when the store couldn't be reached, after growing pauses. It never opens the store's sheet twice. Main
// thread only.
class BillingClientRetryDecorator final : public Object, public IBillingClient {
public:
    // `maxAttempts` includes the first attempt.
    BillingClientRetryDecorator(Ref<IBillingClient> inner, int maxAttempts, int initialDelayMs, Ref<IDelays> delays)
        : _inner(std::move(inner)),
          _maxAttempts(maxAttempts),
          _initialDelayMs(initialDelayMs),
          _delays(std::move(delays)) {}

    Event<PurchasesBillingResult>& PurchasesUpdated() override { return _inner->PurchasesUpdated(); }
    GooglePlay::ConnectionState ConnectionState() const override { return _inner->ConnectionState(); }
    Task<BillingResult> StartConnection() override;
    Task<PurchasesBillingResult> QueryPurchasesAsync(std::string productType) override;
    // Called just once, so the caller also gets the codes that would be retried elsewhere.
    BillingResult LaunchBillingFlow(BillingFlowParams billingParameters) override {
        return _inner->LaunchBillingFlow(std::move(billingParameters));
    }
    Task<AcknowledgePurchaseResult> AcknowledgePurchase(std::string purchaseToken) override;
    Task<ConsumePurchaseResult> ConsumeAsync(std::string purchaseToken) override;
    Task<QueryProductDetailsResult> QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                             std::string productType) override;

private:
    // Takes the arguments by value, so they stay in the coroutine while it pauses.
    template <class TResult, class... TArgs>
    Task<TResult> ExecuteWithRetryAsync(Task<TResult> (IBillingClient::*action)(TArgs...), TArgs... arguments);
    // Counts attempts from 1, the one that has just failed.
    TimeSpan DelayAfter(int attempt);

    const Ref<IBillingClient> _inner;
    // The loop checks this after an attempt, so even 0 allows one.
    const int _maxAttempts;
    // The first pause is already twice as long as this.
    const int _initialDelayMs;
    const Ref<IDelays> _delays;
    Random _random;
};

}  // namespace Veltrano::Purchases::GooglePlay
