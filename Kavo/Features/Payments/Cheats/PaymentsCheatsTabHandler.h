#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/Payments/IPaymentFlowProvider.h"
#include "Kavo/Features/Payments/IPurchaseService.h"
#include "Kavo/Features/Payments/PurchaseSimulationSwitch.h"

namespace Kavo::Features::Payments {

// Buys any product by its name. The rewards are shown, but not handed out.
class PaymentsCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    PaymentsCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<IPurchaseService> purchases,
                             Lazy<IPaymentFlowProvider> flows, Ref<PurchaseSimulationSwitch> simulation)
        : BaseCheatsTabHandler(std::move(registry)),
          _purchases(std::move(purchases)),
          _flows(std::move(flows)),
          _simulation(std::move(simulation)) {}

private:
    std::string TabId() const override { return "Payments"; }
    void BuildContent() override;
    // Shows the status. Returns false, and says so there, if no product is named.
    bool Begin(const char* status);
    Task<> PurchaseAsync();
    Task<> ForceFulfillAsync();

    Lazy<IPurchaseService> _purchases;
    Lazy<IPaymentFlowProvider> _flows;
    Ref<PurchaseSimulationSwitch> _simulation;
    const Ref<ReactiveProperty<std::string>> _status = std::make_shared<ReactiveProperty<std::string>>("-");
    const Ref<ReactiveProperty<std::string>> _error = std::make_shared<ReactiveProperty<std::string>>("-");
    const Ref<ReactiveProperty<std::string>> _rewards = std::make_shared<ReactiveProperty<std::string>>("-");
    std::string _productName;
    std::string _pageId;
};

}  // namespace Kavo::Features::Payments
