/*
 * Creates the payment flows for the store and for Ips from one shared builder, which the
 * constructor fills with the server's address, the HTTP service and a way to get a session token.
 * Each token request goes through GetSessionToken(), which waits for the login first. The store is
 * wrapped once in a retrying decorator, and store flows share that wrapper.
 */
#include "Kavo/Features/Payments/PaymentFlowFactory.h"

#include "Kavo/Core/Network/RequestOptions.h"
#include "Libraries/Veltrano.Purchases/BillingClientRetryDecorator.h"

namespace Kavo::Features::Payments {

using namespace Halcy::PaymentFlow;

// Returns the token once the player is logged in. It waits as long as other calls of the game do, because the player
// may have tapped a price. A login that has failed is tried again at once.
static Task<std::string> GetSessionToken(Ref<ILoginStateProvider> login,
                                         Ref<UserService::IAuthorizationFacade> authorization) {
    // The limit runs in real time, so a paused or slowed game doesn't stretch it.
    CancellationSource limit;
    limit.CancelAfter(RequestOptions::Default().TotalTimeout, Time::Real);
    const auto status = co_await Quietly(login->EnsureLoginAsync(limit.Token()));
    // A wait that ended without a status and a login that was refused lead to the same error.
    if (!status || !status->IsSuccessful()) {
        throw InvalidOperationError("Authentication is required");
    }
    co_return co_await authorization->GetSessionTokenAsync();
}

// The delays are copied into the store's decorator and only then moved into the builder. This
// relies on _store being initialized before _builder.
PaymentFlowFactory::PaymentFlowFactory(const Ref<IServerConfig>& server,
                                       Ref<UserService::AuthorizedHttpServiceDecorator> http,
                                       Ref<UserService::IAuthorizationFacade> authorization,
                                       Ref<ILoginStateProvider> login,
                                       Ref<Veltrano::Purchases::GooglePlay::IBillingClient> store, Ref<IDelays> delays)
    : _store(Make<Veltrano::Purchases::GooglePlay::BillingClientRetryDecorator>(std::move(store), 2, 500, delays)),
      _builder{.BaseUrl = server->HalcyBaseUrl(),
               .AuthorizedHttpService = std::move(http),
               .Delays = std::move(delays),
               .GetSessionToken = [login = std::move(login), authorization = std::move(authorization)] {
                   return Payments::GetSessionToken(login, authorization);
               }} {}

const std::vector<PaymentChannel>& PaymentFlowFactory::EnabledChannels() const {
    // Static, so the returned reference stays valid. Create() must know each channel listed here,
    // because the provider creates them all.
    static const std::vector channels = {PaymentChannel::Store, PaymentChannel::Ips};
    return channels;
}

const std::vector<PaymentChannel>& PaymentFlowFactory::RecoverableChannels() const {
    static const std::vector channels = {PaymentChannel::Store};
    return channels;
}

Ref<IPaymentFlow> PaymentFlowFactory::Create(PaymentChannel channel) {
    if (channel == PaymentChannel::Store) {
        // Works on a copy, so that the V4 setting doesn't reach the Ips flow, which is built from
        // _builder itself.
        auto builder = _builder;
        builder.CustomServiceConfiguration.CreateTransactionApiVersion = CreateTransactionApiVersion::V4;
        return builder.BuildGooglePlayPaymentFlow(nullptr, _store);
    }
    if (channel == PaymentChannel::Ips) {
        return _builder.BuildIpsPaymentFlow();
    }
    throw NotSupportedError(Text::Format("Payment channel '{0}' is not configured yet.", channel));
}

}  // namespace Kavo::Features::Payments
