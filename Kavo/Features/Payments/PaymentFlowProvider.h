#pragma once

#include "Kavo/Features/Payments/IPaymentFlowProvider.h"

namespace Kavo::Features::Payments {

class PaymentFlowProvider final : public Object, public IPaymentFlowProvider {
public:
    explicit PaymentFlowProvider(Ref<IPaymentFlowFactory> factory) : _factory(std::move(factory)) {}
    void Dispose() override;

    using IPaymentFlowProvider::GetPaymentFlowAsync;
    // All callers share one initialization. After a failure, the next call tries again.
    Task<> InitializeAsync(CancellationToken token) override;
    Task<Ref<IPaymentFlow>> GetPaymentFlowAsync(PaymentChannel channel, CancellationToken token) override;

private:
    Task<> InitializeFlowsAsync(CancellationToken token);
    void DisposeFlows();

    const Ref<IPaymentFlowFactory> _factory;
    OrderedMap<PaymentChannel, Ref<IPaymentFlow>> _paymentFlows;
    // The running initialization, or the last one.
    Task<> _initialization;
    CancellationSource _lifetime;
};

}  // namespace Kavo::Features::Payments
