/*
 * Grants the items of a paid purchase and has it acknowledged once the server has them. The ticket
 * of the transaction is written to the partitions of the items in the same storage transaction as
 * the items, so a repeated delivery finds the ticket and leaves out what is there already. After
 * that the partitions are synced, and the ticket is looked up once more before the
 * acknowledgement. The buyer's wait for this is bounded, and a slow or refused sync doesn't change
 * the result.
 */
#include "Kavo/Features/Payments/PurchaseRewardsHandler.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Payments/TryCommit.h"

namespace Kavo::Features::Payments {

using Halcy::PaymentFlow::IPaymentFlowService;
using Halcy::PaymentFlow::PurchaseResult;
using Halcy::PaymentFlow::PurchaseState;

static const ClassLogger Log("PurchaseRewardsHandler");

// The partition for items that have none, and for purchases that bring nothing.
static constexpr auto Wallet = "wallet";

static constexpr auto LongestWait = Seconds(1.5);

bool PurchaseTicketStore::Has(const std::string& partition, std::int64_t transactionTicket) const {
    const auto tickets = _dataProviders->GetDataProvider(partition)->Get<std::vector<std::int64_t>>(TicketsKey);
    return std::ranges::find(tickets, transactionTicket) != tickets.end();
}

void PurchaseTicketStore::Add(const std::string& partition, std::int64_t transactionTicket) const {
    const auto data = _dataProviders->GetDataProvider(partition);
    auto tickets = data->Get<std::vector<std::int64_t>>(TicketsKey);
    tickets.push_back(transactionTicket);
    // New tickets go to the end, so the oldest are at the front. With 501 tickets the first one is
    // dropped and the newest 500 stay.
    if (tickets.size() > MaxTicketCount) {
        tickets.erase(tickets.begin(), tickets.end() - MaxTicketCount);
    }
    data->Set(TicketsKey, tickets);
}

Task<bool> PurchaseRewardsHandler::TryRewardAndAcknowledgeAsync(Ref<IPaymentFlowService> paymentFlowService,
                                                                Ref<PurchaseResult> purchaseResult,
                                                                RewardsHandler handleRewards, CancellationToken token) {
    // Returns before any ticket is read or written, so the callback doesn't run and HandedOut
    // doesn't grow.
    if (purchaseResult->State == PurchaseState::AlreadyAcknowledged) {
        Log->Info("Purchase is already acknowledged on server. Skip rewarding");
        co_return true;
    }
    const auto ticket = purchaseResult->TransactionTicket();
    const auto rewards = RewardsOf(*purchaseResult);
    OrderedSet<std::string> partitions;
    for (const auto& reward : rewards) {
        // Several items in one partition share one entry, and so one ticket.
        partitions.insert(reward.Partition);
    }
    // A purchase without items still needs a place for its ticket, or it would look new at each
    // delivery.
    if (partitions.empty()) {
        partitions.insert(Wallet);
    }
    if (ticket == 0) {
        ErrorHandler::Report(Errors::Payments::MissingTransactionTicketWarning,
                             "Purchase has no transaction ticket. Duplicate protection is skipped");
    }
    // Don't await anything between this look at the tickets and the end of the transaction that adds to them.
    OrderedSet<std::string> missing;
    // Without a ticket every partition counts as missing, so all is handed out. If a purchase
    // touches partitions A and B and only A has its ticket, just B is missing, and the callback
    // gets only the items of B.
    std::ranges::copy_if(partitions, std::inserter(missing, missing.end()), [&](const std::string& partition) {
        return ticket == 0 || !_ticketStore->Has(partition, ticket);
    });
    std::vector<SkuItemDataModel> skus;
    for (const auto& reward : rewards) {
        if (missing.contains(reward.Partition)) {
            skus.push_back(reward.Sku);
        }
    }
    // Goes on to the sync below all the same, so a purchase whose earlier sync failed can still be
    // acknowledged now.
    if (missing.empty()) {
        Log->Info(Text::Format("Transaction {0} is already rewarded. Skip rewarding and acknowledge", ticket));
    } else if (TryGrant(skus, missing, ticket, handleRewards)) {
        // Noted only for a grant made just now. PurchaseService searches this list to see whether
        // a product has arrived while it was waiting.
        _handedOut.push_back(purchaseResult->Purchase->ProductId);
    } else {
        co_return false;
    }
    // The buyer sees his rewards soon, however long the server takes. The purchase is acknowledged to the store all the
    // same, once the server has them.
    CancellationSource patience(std::move(token));
    patience.CancelAfter(LongestWait, Time::Real);
    // All partitions of the purchase are synced, not only the missing ones, since the server must
    // have the parts that were handed out earlier, too.
    co_await Quietly(Attached(
        AcknowledgeAfterSyncAsync(std::move(paymentFlowService), std::move(purchaseResult), std::move(partitions)),
        patience.Token()));
    // True even if the sync failed or took too long: the grant is committed locally by now.
    co_return true;
}

Task<> PurchaseRewardsHandler::AcknowledgeAfterSyncAsync(Ref<IPaymentFlowService> paymentFlowService,
                                                         Ref<PurchaseResult> purchaseResult,
                                                         OrderedSet<std::string> partitions) const {
    if (co_await HasReachedServerAsync(std::move(partitions), purchaseResult->TransactionTicket())) {
        paymentFlowService->Acknowledged(purchaseResult);
    } else {
        Log->Info(
            "The server did not confirm the wallet. The purchase stays unacknowledged and is delivered again on the "
            "next recovery");
    }
}

std::vector<PurchaseRewardsHandler::Reward> PurchaseRewardsHandler::RewardsOf(
    const PurchaseResult& purchaseResult) const {
    std::vector<Reward> rewards;
    if (purchaseResult.PaymentTransaction) {
        for (const auto& bundle : purchaseResult.PaymentTransaction->Bundles) {
            const auto skuId = static_cast<SkuId>(bundle.SkuId);
            // The cast below needs a value that fits an int. A quantity of -5 becomes 0, and
            // 3000000000 becomes 2147483647.
            const auto amount = std::clamp<std::int64_t>(bundle.Quantity, 0, std::numeric_limits<int>::max());
            rewards.push_back({_skus->IsRegistered(skuId) ? _skus->GetStatePrefix(skuId) : Wallet,
                               SkuExtensions::Create(skuId, static_cast<int>(amount))});
        }
    }
    return rewards;
}

bool PurchaseRewardsHandler::TryGrant(const std::vector<SkuItemDataModel>& skus,
                                      const OrderedSet<std::string>& partitions, std::int64_t transactionTicket,
                                      const RewardsHandler& handleRewards) const {
    std::optional<TransactionReference> cause;
    if (transactionTicket != 0) {
        cause = {.FeatureId = "payments", .TransactionId = Text::From(transactionTicket)};
    }
    // Opened before the callback, so that the items and the tickets are written together or not at
    // all. The early returns below leave it uncommitted.
    auto transaction = _storage->BeginTransaction("purchase", cause);
    try {
        if (!handleRewards(skus, transactionTicket)) {
            return false;
        }
    } catch (...) {
        ErrorHandler::Report(Errors::Payments::RewardsHandlingFailedError, "Handling rewards failed",
                             std::current_exception());
        return false;
    }
    if (transactionTicket != 0) {
        // Comes after the callback has succeeded, and only for the partitions that were missing,
        // so no partition gets the same ticket twice.
        for (const auto& partition : partitions) {
            _ticketStore->Add(partition, transactionTicket);
        }
    }
    return TryCommit(*_storage, transaction);
}

Task<bool> PurchaseRewardsHandler::HasReachedServerAsync(OrderedSet<std::string> partitions,
                                                         std::int64_t transactionTicket) const {
    std::vector<Task<bool>> syncs;
    for (const auto& partition : partitions) {
        syncs.push_back(_userStateSync->TrySyncPartitionAsync(partition, {}));
    }
    const auto synced = co_await Quietly(WhenAll(std::move(syncs)));
    // Either the wait as a whole gave no result, or one partition was refused. One refusal is
    // enough to hold back the acknowledgement.
    if (!synced || std::ranges::find(*synced, false) != synced->end()) {
        co_return false;
    }
    // The server may have sent a newer copy, from another device, that doesn't have the purchase.
    co_return transactionTicket == 0 || std::ranges::all_of(partitions, [&](const std::string& partition) {
        // Looks at the local copy after the sync. Without a ticket there is nothing to look for,
        // and the success of the syncs has to do.
        return _ticketStore->Has(partition, transactionTicket);
    });
}

}  // namespace Kavo::Features::Payments
