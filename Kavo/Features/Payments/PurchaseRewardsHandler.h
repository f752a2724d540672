#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/UserState/IUserStateSync.h"
#include "Kavo/Features/Payments/PurchaseData.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"
#include "Libraries/Halcy.PaymentFlow/IPaymentFlowService.h"

namespace Kavo::Features::Payments {

// Remembers which purchases were handed out, by the tickets of their transactions. Each partition of the store has the
// tickets of those that have changed it, so whatever happens to the balances there happens to the tickets, too.
class PurchaseTicketStore final : public Object {
public:
    static constexpr auto TicketsKey = "purchase_tickets";
    // Many, as the store may list a purchase long after it was handed out.
    static constexpr std::size_t MaxTicketCount = 500;

    explicit PurchaseTicketStore(Ref<IDataProviderFactory> dataProviders) : _dataProviders(std::move(dataProviders)) {}

    bool Has(const std::string& partition, std::int64_t transactionTicket) const;
    void Add(const std::string& partition, std::int64_t transactionTicket) const;

private:
    const Ref<IDataProviderFactory> _dataProviders;
};

// Hands out each paid purchase once, however often the store delivers it. The purchase is acknowledged to the store
// only when the server has what was handed out; until then the store delivers it again.
class PurchaseRewardsHandler final : public Object {
public:
    PurchaseRewardsHandler(Ref<IKeyValueStorage> storage, Ref<PurchaseTicketStore> ticketStore,
                           Ref<IUserStateSync> userStateSync, Ref<SkuSystem::SkuRegistry> skus)
        : _storage(std::move(storage)),
          _ticketStore(std::move(ticketStore)),
          _userStateSync(std::move(userStateSync)),
          _skus(std::move(skus)) {}

    // Returns whether the player has the rewards, from now or from before.
    Task<bool> TryRewardAndAcknowledgeAsync(Ref<Halcy::PaymentFlow::IPaymentFlowService> paymentFlowService,
                                            Ref<Halcy::PaymentFlow::PurchaseResult> purchaseResult,
                                            RewardsHandler handleRewards, CancellationToken token);

    // The products that were handed out since the app has started, the oldest first.
    const std::vector<std::string>& HandedOut() const { return _handedOut; }

private:
    struct Reward {
        std::string Partition;
        SkuItemDataModel Sku;
    };
    std::vector<Reward> RewardsOf(const Halcy::PaymentFlow::PurchaseResult& purchaseResult) const;
    bool TryGrant(const std::vector<SkuItemDataModel>& skus, const OrderedSet<std::string>& partitions,
                  std::int64_t transactionTicket, const RewardsHandler& handleRewards) const;
    Task<> AcknowledgeAfterSyncAsync(Ref<Halcy::PaymentFlow::IPaymentFlowService> paymentFlowService,
                                     Ref<Halcy::PaymentFlow::PurchaseResult> purchaseResult,
                                     OrderedSet<std::string> partitions) const;
    Task<bool> HasReachedServerAsync(OrderedSet<std::string> partitions, std::int64_t transactionTicket) const;

    const Ref<IKeyValueStorage> _storage;
    const Ref<PurchaseTicketStore> _ticketStore;
    const Ref<IUserStateSync> _userStateSync;
    const Ref<SkuSystem::SkuRegistry> _skus;
    std::vector<std::string> _handedOut;
};

}  // namespace Kavo::Features::Payments
