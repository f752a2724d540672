/*
 * Runs the client's asynchronous calls in a shared loop that judges the response code of each
 * result. A retryable code leads to a pause and another attempt; any other result, or the last one
 * allowed, goes to the caller as it is. Exceptions aren't caught, so they end the call at once.
 */
#include "Libraries/Veltrano.Purchases/BillingClientRetryDecorator.h"

namespace Veltrano::Purchases::GooglePlay {

static bool IsRetryable(BillingResponseCode code) {
    return code == BillingResponseCode::NetworkError || code == BillingResponseCode::ServiceUnavailable;
}

template <class TResult, class... TArgs>
Task<TResult> BillingClientRetryDecorator::ExecuteWithRetryAsync(Task<TResult> (IBillingClient::*action)(TArgs...),
                                                                 TArgs... arguments) {
    for (int attempt = 1;; attempt++) {
        // The arguments are passed as copies, because the next attempt needs them again.
        auto result = co_await (_inner.get()->*action)(arguments...);
        if (!IsRetryable(result.ResponseCode) || attempt >= _maxAttempts) {
            co_return result;
        }
        // The inner call may end on another thread, but DelayAfter uses the unguarded _random. The
        // second switch brings the next attempt back to the main thread after the pause.
        co_await MainThread();
        co_await _delays->Delay(DelayAfter(attempt));
        co_await MainThread();
    }
}

// The pause before the next attempt. It is partly random, so that not all players ask the store at once.
TimeSpan BillingClientRetryDecorator::DelayAfter(int attempt) {
    // With an initial delay of 1000, the first pause is 2000 ms plus a random part of up to 400,
    // the second 4000 plus up to 800. From the tenth attempt on, the factor stays at 1024.
    const auto delay = static_cast<int>(_initialDelayMs * std::pow(2, std::min(attempt, 10)));
    return std::chrono::milliseconds(delay + _random.Next(delay / 5));
}

Task<BillingResult> BillingClientRetryDecorator::StartConnection() {
    return ExecuteWithRetryAsync(&IBillingClient::StartConnection);
}

Task<PurchasesBillingResult> BillingClientRetryDecorator::QueryPurchasesAsync(std::string productType) {
    return ExecuteWithRetryAsync(&IBillingClient::QueryPurchasesAsync, std::move(productType));
}

Task<AcknowledgePurchaseResult> BillingClientRetryDecorator::AcknowledgePurchase(std::string purchaseToken) {
    return ExecuteWithRetryAsync(&IBillingClient::AcknowledgePurchase, std::move(purchaseToken));
}

Task<ConsumePurchaseResult> BillingClientRetryDecorator::ConsumeAsync(std::string purchaseToken) {
    return ExecuteWithRetryAsync(&IBillingClient::ConsumeAsync, std::move(purchaseToken));
}

Task<QueryProductDetailsResult> BillingClientRetryDecorator::QueryProductDetailsAsync(
    std::vector<std::string> productIds, std::string productType) {
    return ExecuteWithRetryAsync(&IBillingClient::QueryProductDetailsAsync, std::move(productIds),
                                 std::move(productType));
}

}  // namespace Veltrano::Purchases::GooglePlay
