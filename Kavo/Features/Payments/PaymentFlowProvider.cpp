/*
 * Creates the flows of all enabled channels on first need and keeps them by channel. Callers share
 * one _initialization task, and GetPaymentFlowAsync() waits for it before it looks into the map.
 * If one flow fails, all are disposed, and the next call starts over.
 */
#include "Kavo/Features/Payments/PaymentFlowProvider.h"

namespace Kavo::Features::Payments {

PaymentChannel PaymentChannelResolver::Resolve(CurrencyType currency, PaymentMethod method) {
    switch (currency) {
        case CurrencyType::Free:
        case CurrencyType::Internal:
            return PaymentChannel::Ips;
        case CurrencyType::USD:
            // The method matters only for USD. Whatever is neither Dtc nor Kvarn goes to the
            // store.
            return method == PaymentMethod::Dtc     ? PaymentChannel::Dtc
                   : method == PaymentMethod::Kvarn ? PaymentChannel::Kvarn
                                                    : PaymentChannel::Store;
        case CurrencyType::RV:
            throw NotSupportedError("RV currency is not supported yet.");
    }
    throw ArgumentError("currency", "There is no currency " + Text::From(static_cast<std::int32_t>(currency)) + ".");
}

void PaymentFlowProvider::Dispose() {
    _lifetime.Cancel();
    DisposeFlows();
}

Task<> PaymentFlowProvider::InitializeAsync(CancellationToken token) {
    // A running or completed task is shared. One that failed or was cancelled is replaced, so an
    // error isn't kept forever.
    if (!_initialization || (_initialization.IsFinished() && _initialization.Status() != TaskStatus::Completed)) {
        // Doesn't use the caller's token: when one caller stops waiting, the others still need the flows.
        _initialization = InitializeFlowsAsync(_lifetime.Token());
    }
    return Attached(_initialization, std::move(token));
}

Task<Ref<IPaymentFlow>> PaymentFlowProvider::GetPaymentFlowAsync(PaymentChannel channel, CancellationToken token) {
    co_await InitializeAsync(std::move(token));
    const auto flow = _paymentFlows.find(channel);
    if (flow == _paymentFlows.end()) {
        throw NotSupportedError(Text::Format("Payment channel '{0}' is not available in this build.", channel));
    }
    co_return flow->second;
}

Task<> PaymentFlowProvider::InitializeFlowsAsync(CancellationToken token) {
    try {
        for (const auto channel : _factory->EnabledChannels()) {
            const auto flow = _factory->Create(channel);
            // Stored before the wait, so that DisposeFlows() also reaches this flow if its
            // initialization throws.
            _paymentFlows[channel] = flow;
            co_await flow->EnsureInitialized(token);
        }
    } catch (...) {
        DisposeFlows();
        throw;
    }
}

void PaymentFlowProvider::DisposeFlows() {
    // Empties the map before anything is disposed. A second call, such as from Dispose() after a
    // cancelled initialization, finds nothing left to dispose twice.
    for (const auto& [channel, flow] : std::exchange(_paymentFlows, {})) {
        if (const auto object = std::dynamic_pointer_cast<Object>(flow)) {
            object->Dispose();
        }
    }
}

}  // namespace Kavo::Features::Payments
