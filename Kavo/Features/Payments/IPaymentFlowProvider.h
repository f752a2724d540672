#pragma once

#include "Kavo/Features/Payments/PurchaseData.h"
#include "Libraries/Halcy.PaymentFlow/IPaymentFlowService.h"

namespace Kavo::Features::Payments {

using Halcy::PaymentFlow::IPaymentFlow;
using Halcy::PaymentFlow::IPaymentFlowService;

namespace PaymentChannelResolver {

// Returns the channel for this way to pay. Throws a NotSupportedError for currencies that can't be paid with yet.
PaymentChannel Resolve(CurrencyType currency, PaymentMethod method);

}  // namespace PaymentChannelResolver

// Makes the payment flow of each channel that this build has.
class IPaymentFlowFactory {
public:
    virtual ~IPaymentFlowFactory() = default;

    virtual const std::vector<PaymentChannel>& EnabledChannels() const = 0;
    // The channels whose purchases outlive the app.
    virtual const std::vector<PaymentChannel>& RecoverableChannels() const = 0;
    // Returns a flow that isn't initialized yet. Throws a NotSupportedError for a channel that isn't enabled.
    virtual Ref<IPaymentFlow> Create(PaymentChannel channel) = 0;
};

// Keeps the payment flows, which are created when they are first needed. Cancelling a token ends its own wait only.
class IPaymentFlowProvider {
public:
    virtual ~IPaymentFlowProvider() = default;

    virtual Task<> InitializeAsync(CancellationToken token) = 0;
    virtual Task<Ref<IPaymentFlow>> GetPaymentFlowAsync(PaymentChannel channel, CancellationToken token) = 0;
    // Throws as PaymentChannelResolver::Resolve() does.
    Task<Ref<IPaymentFlow>> GetPaymentFlowAsync(CurrencyType currency, PaymentMethod method, CancellationToken token) {
        return GetPaymentFlowAsync(PaymentChannelResolver::Resolve(currency, method), std::move(token));
    }
};

}  // namespace Kavo::Features::Payments
