/*
 * Puts the payments services into the container, each as a singleton, so that whoever resolves one
 * shares its state with the others. Most are exposed through an interface, while the simulation
 * switch, the ticket store, the rewards handler and the tech analytics are registered under their
 * own type. The cheats tab comes last, through its own helper.
 */
#include "Kavo/Features/Payments/PaymentsInstaller.h"

#include "Kavo/Features/Payments/BuyProductCommand.h"
#include "Kavo/Features/Payments/Cheats/PaymentsCheatsTabHandler.h"
#include "Kavo/Features/Payments/DialogStore.h"
#include "Kavo/Features/Payments/PaymentFlowFactory.h"
#include "Kavo/Features/Payments/PaymentFlowProvider.h"
#include "Kavo/Features/Payments/ProductPriceService.h"
#include "Kavo/Features/Payments/PurchaseRecoveryService.h"
#include "Kavo/Features/Payments/PurchaseService.h"

namespace Kavo::Features::Payments {

void PaymentsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<PurchaseSimulationSwitch>(Lifetime::Singleton);
    builder.Register<DialogStore>(Lifetime::Singleton).As<GooglePlay::IBillingClient>();
    // The tests register their own IPaymentFlowFactory after this installer has run and get that
    // one, so callers should depend on the interface.
    builder.Register<PaymentFlowFactory>(Lifetime::Singleton).As<IPaymentFlowFactory>();
    builder.Register<PaymentFlowProvider>(Lifetime::Singleton).As<IPaymentFlowProvider>();
    builder.Register<PurchaseTicketStore>(Lifetime::Singleton);
    builder.Register<PurchaseRewardsHandler>(Lifetime::Singleton);
    builder.Register<PurchaseTechAnalytics>(Lifetime::Singleton);
    builder.Register<PurchaseService>(Lifetime::Singleton).As<IPurchaseService>();
    builder.Register<PurchaseRecoveryService>(Lifetime::Singleton).As<IPurchaseRecoveryService>();
    builder.Register<ProductPriceService>(Lifetime::Singleton).As<IProductPriceService>();
    builder.Register<BuyProductCommand>(Lifetime::Singleton).As<IBuyProductCommand>();
    RegisterCheatsTab<PaymentsCheatsTabHandler>(builder);
}

}  // namespace Kavo::Features::Payments
