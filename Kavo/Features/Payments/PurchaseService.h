#pragma once

#include "Kavo/Features/Payments/IPaymentFlowProvider.h"
#include "Kavo/Features/Payments/IPurchaseService.h"
#include "Kavo/Features/Payments/PurchaseRewardsHandler.h"
#include "Kavo/Features/Payments/PurchaseTechAnalytics.h"

namespace Kavo::Features::Payments {

// Runs a purchase from the store to the player's balances. If an earlier purchase of the product isn't finished, it
// completes that one in place of a new one.
class PurchaseService final : public Object, public IPurchaseService {
public:
    PurchaseService(Ref<IPaymentFlowProvider> provider, Ref<PurchaseRewardsHandler> rewardsHandler,
                    Ref<PurchaseTechAnalytics> techAnalytics, Ref<IClock> clock, Ref<IEventBus> events)
        : _provider(std::move(provider)),
          _rewardsHandler(std::move(rewardsHandler)),
          _techAnalytics(std::move(techAnalytics)),
          _clock(std::move(clock)),
          _events(std::move(events)) {}

    Task<PurchaseResultData> PurchaseAsync(PurchaseData data, RewardsHandler handleRewards,
                                           CancellationToken token) override;

private:
    // What is known of a purchase when it fails.
    struct Progress {
        PurchaseEventData Report;
        bool IsPaid = false;
    };
    Task<PurchaseResultData> PurchaseAsync(PurchaseData data, RewardsHandler handleRewards, Ref<Progress> progress,
                                           CancellationToken token);
    static PurchaseResultData ResultOf(const std::exception_ptr& error, Progress& progress);

    const Ref<IPaymentFlowProvider> _provider;
    const Ref<PurchaseRewardsHandler> _rewardsHandler;
    const Ref<PurchaseTechAnalytics> _techAnalytics;
    const Ref<IClock> _clock;
    const Ref<IEventBus> _events;
};

}  // namespace Kavo::Features::Payments
