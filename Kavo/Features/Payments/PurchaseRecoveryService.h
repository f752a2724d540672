/*
 * Declares the recovery of purchases that were started but not completed. The work is split by
 * scope: one method goes through the channels, one through the purchases of a channel, and one
 * completes a single purchase. Nothing about purchases is kept between runs; the list is asked for
 * anew each time.
 */
#pragma once

#include "Kavo/Features/Payments/IPaymentFlowProvider.h"
#include "Kavo/Features/Payments/IPurchaseRecoveryService.h"
#include "Kavo/Features/Payments/PurchaseRewardsHandler.h"
#include "Kavo/Features/Payments/PurchaseTechAnalytics.h"

namespace Kavo::Features::Payments {

// Completes each unfinished purchase, one after the other. One that fails is tried again the next time.
class PurchaseRecoveryService final : public Object, public IPurchaseRecoveryService {
public:
    PurchaseRecoveryService(Ref<IPaymentFlowFactory> factory, Ref<IPaymentFlowProvider> provider,
                            Ref<PurchaseRewardsHandler> rewardsHandler, Ref<PurchaseTechAnalytics> techAnalytics,
                            Ref<IClock> clock, std::vector<Ref<IRecoveredPurchaseObserver>> observers)
        : _factory(std::move(factory)),
          _provider(std::move(provider)),
          _rewardsHandler(std::move(rewardsHandler)),
          _techAnalytics(std::move(techAnalytics)),
          _clock(std::move(clock)),
          _observers(std::move(observers)) {}

    Task<> RecoverAsync(RewardsHandler handleRewards, CancellationToken token) override;

private:
    // Passes cancellation on to the caller. Other failures are reported here, so that the
    // remaining channels still get their turn.
    Task<> RecoverChannelAsync(PaymentChannel channel, RewardsHandler handleRewards, CancellationToken token);
    // Lets its failures out, and RecoverChannelAsync reports them. The arguments come by value
    // because a coroutine may outlive the caller's objects.
    Task<> RecoverPurchaseAsync(Ref<IPaymentFlowService> service, Halcy::PaymentFlow::RecoverablePurchase purchase,
                                RewardsHandler handleRewards, CancellationToken token);
    void TellObservers(const std::string& productName, std::int64_t transactionTicket) const;

    const Ref<IPaymentFlowFactory> _factory;
    const Ref<IPaymentFlowProvider> _provider;
    const Ref<PurchaseRewardsHandler> _rewardsHandler;
    const Ref<PurchaseTechAnalytics> _techAnalytics;
    const Ref<IClock> _clock;
    const std::vector<Ref<IRecoveredPurchaseObserver>> _observers;
};

}  // namespace Kavo::Features::Payments
