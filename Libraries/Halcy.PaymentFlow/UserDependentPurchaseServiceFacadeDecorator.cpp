/*
 * Holds back the four purchase operations until the store has the account id for the current
 * session, then hands them to the inner facade. The base class compares session tokens and keeps
 * the running refresh in one shared task. The Google Play subclass supplies the refresh itself: it
 * fetches an id, gives it to the store facade and publishes an event for success or failure.
 */
#include "Libraries/Halcy.PaymentFlow/UserDependentPurchaseServiceFacadeDecorator.h"

#include "Libraries/Halcy.PaymentFlow/BeatwellExtension.h"
#include "Libraries/Halcy.PaymentFlow/Exceptions.h"

namespace Halcy::PaymentFlow {

using Beatwell::Abstractions::BeatwellManager::Publish;

Task<std::vector<Ref<BasePurchase>>> UserDependentPurchaseServiceFacadeDecorator::GetRecoverablePurchases(
    CancellationToken token) {
    co_await RefreshDataIfSessionChangedAsync(token);
    co_return co_await _inner->GetRecoverablePurchases(std::move(token));
}

Task<bool> UserDependentPurchaseServiceFacadeDecorator::FulfillPurchase(Ref<BasePurchase> purchase,
                                                                        CancellationToken token) {
    co_await RefreshDataIfSessionChangedAsync(token);
    co_return co_await _inner->FulfillPurchase(std::move(purchase), std::move(token));
}

Task<bool> UserDependentPurchaseServiceFacadeDecorator::EnsureInitialized(CancellationToken token) {
    co_await RefreshDataIfSessionChangedAsync(token);
    co_return co_await _inner->EnsureInitialized(std::move(token));
}

Task<Ref<BasePurchase>> UserDependentPurchaseServiceFacadeDecorator::PurchaseProduct(
    PaymentRequestInfo paymentRequestInfo, CancellationToken token) {
    co_await RefreshDataIfSessionChangedAsync(token);
    co_return co_await _inner->PurchaseProduct(std::move(paymentRequestInfo), std::move(token));
}

Task<> UserDependentPurchaseServiceFacadeDecorator::RefreshDataIfSessionChangedAsync(CancellationToken token) {
    // Operations that overlap share a running refresh. A finished one is replaced even if it
    // succeeded, because the session may have changed since.
    if (!_refresh || _refresh.IsFinished()) {
        _refresh = RefreshUserSpecificDataIfNecessary();
    }
    const auto refreshed = co_await Settled(Attached(_refresh, token));
    co_await MainThread();
    // Comes before the look at the result, so that a cancelled caller ends as cancelled and not
    // with a PurchasingUnavailableException.
    token.ThrowIfCancelled();
    if (!refreshed.IsCompleted()) {
        throw PurchasingUnavailableException("Failed to refresh user specific data. Try again.", refreshed.Error());
    }
}

Task<> UserDependentPurchaseServiceFacadeDecorator::RefreshUserSpecificDataIfNecessary() {
    auto sessionToken = co_await _getSessionToken();
    co_await MainThread();
    if (sessionToken != _lastSessionToken) {
        co_await RefreshUserSpecificData();
        // Stored only after the refresh has succeeded. If it throws, the old token stays, the next
        // operation sees a difference and refreshes again.
        _lastSessionToken = std::move(sessionToken);
    }
}

Task<> GooglePlayPurchaseServiceFacadeDecorator::RefreshUserSpecificData() {
    // Takes no caller's token, since several operations may wait for this one refresh. Settled
    // keeps a failure as a value, so that the event can go out before the error is thrown again.
    auto uuid = co_await Settled(_client->GetUuidAsync({}));
    co_await MainThread();
    if (!uuid.IsCompleted()) {
        auto event = std::make_shared<GooglePlayPaymentsUserDataRefreshFailedEvent>();
        event->exception = uuid.Error();
        Publish(std::move(event));
        uuid.Rethrow();
    }
    _googlePlay->SetAccountIdToUse(uuid.Value());
    auto event = std::make_shared<GooglePlayPaymentsUserDataRefreshedEvent>();
    event->account_uuid = uuid.Value();
    Publish(std::move(event));
}

}  // namespace Halcy::PaymentFlow
