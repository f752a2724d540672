/*
 * Declares the factory that turns a payment channel into a new, uninitialized flow. What the flows
 * have in common is set up once in the constructor and kept in the two members, from which
 * Create() builds.
 */
#pragma once

#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Features/Payments/IPaymentFlowProvider.h"
#include "Libraries/Halcy.PaymentFlow/PaymentFlowBuilder.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace Kavo::Features::Payments {

class PaymentFlowFactory final : public Object, public IPaymentFlowFactory {
public:
    // The server's configuration is only read here, for the base address, and not kept.
    PaymentFlowFactory(const Ref<IServerConfig>& server, Ref<UserService::AuthorizedHttpServiceDecorator> http,
                       Ref<UserService::IAuthorizationFacade> authorization, Ref<ILoginStateProvider> login,
                       Ref<Veltrano::Purchases::GooglePlay::IBillingClient> store, Ref<IDelays> delays);

    const std::vector<PaymentChannel>& EnabledChannels() const override;
    const std::vector<PaymentChannel>& RecoverableChannels() const override;
    Ref<IPaymentFlow> Create(PaymentChannel channel) override;

private:
    // Must stay above _builder: members are initialized in this order, and the builder's
    // initializer moves the delays away.
    const Ref<Veltrano::Purchases::GooglePlay::IBillingClient> _store;
    Halcy::PaymentFlow::PaymentFlowBuilder _builder;
};

}  // namespace Kavo::Features::Payments
