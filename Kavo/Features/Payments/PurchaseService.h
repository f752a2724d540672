#pragma once

#include "Kavo/Features/Payments/IPaymentFlowProvider.h"
#include "Kavo/Features/Payments/IPurchaseService.h"
#include "Kavo/Features/Payments/PurchaseRewardsHandler.h"
#include "Kavo/Features/Payments/PurchaseTechAnalytics.h"

namespace Kavo::Features::Payments {

// Runs a purchase from the store to the player's balances. If the player has paid for the product before and doesn't
// have it yet, he gets that one in place of a new one, also if the recovery hands it out meanwhile. If he had it
// before, but the store still keeps the earlier purchase open, that is closed first, because the store sells nothing
// twice at a time.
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
        // How many products had been handed out when the player tapped the price.
        std::size_t HandedOutBefore = 0;
    };
    Task<PurchaseResultData> PurchaseAsync(PurchaseData data, RewardsHandler handleRewards, Ref<Progress> progress,
                                           CancellationToken token);
    // Completes an earlier purchase of the product. Returns nothing once none is open: the store can sell it then.
    // Cancels `patience` if the player has the earlier purchase already and the store doesn't close it in time.
    Task<std::optional<PurchaseResultData>> TryCompleteEarlierAsync(
        Ref<Halcy::PaymentFlow::IPaymentFlowService> service, std::string productName, RewardsHandler handleRewards,
        Ref<Progress> progress, Ref<CancellationSource> patience);
    Task<PurchaseResultData> HandOutAsync(Ref<Halcy::PaymentFlow::IPaymentFlowService> service,
                                          Ref<Halcy::PaymentFlow::PurchaseResult> purchase,
                                          RewardsHandler handleRewards, Ref<Progress> progress,
                                          CancellationToken token);
    // Whether the player has got the product since he tapped its price.
    bool HasArrived(const Progress& progress) const;
    static PurchaseResultData ResultOf(const std::exception_ptr& error, Progress& progress);

    const Ref<IPaymentFlowProvider> _provider;
    const Ref<PurchaseRewardsHandler> _rewardsHandler;
    const Ref<PurchaseTechAnalytics> _techAnalytics;
    const Ref<IClock> _clock;
    const Ref<IEventBus> _events;
    // The products that the player has got, while the store may still keep their purchases open.
    OrderedSet<std::string> _handedOut;
};

}  // namespace Kavo::Features::Payments
