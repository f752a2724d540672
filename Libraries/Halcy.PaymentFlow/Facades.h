#pragma once

#include "Libraries/Halcy.PaymentFlow/Models.h"

namespace Halcy::PaymentFlow {

// A store, as the payment flow needs it. Each store reports its own type of purchases.
class IPurchaseServiceFacade {
public:
    virtual ~IPurchaseServiceFacade() = default;

    virtual const std::type_info& PurchaseType() const = 0;
    // The purchases that were paid but aren't finished in the store.
    virtual Task<std::vector<Ref<BasePurchase>>> GetRecoverablePurchases(CancellationToken token) = 0;
    // Finishes the purchase in the store. False if the store refuses.
    virtual Task<bool> FulfillPurchase(Ref<BasePurchase> purchase, CancellationToken token) = 0;
    virtual Task<bool> EnsureInitialized(CancellationToken token) = 0;
    // Asks the store to sell the product. A refusal is a result, too: the purchase's status tells.
    virtual Task<Ref<BasePurchase>> PurchaseProduct(PaymentRequestInfo paymentRequestInfo, CancellationToken token) = 0;
};

// The server's transactions, one for each purchase. Calls may end on any thread.
class ITransactionsFacade {
public:
    virtual ~ITransactionsFacade() = default;

    // Asks the server to open a transaction. If it refuses, the result has no ticket.
    virtual Task<Transaction> CreateTransactionAsync(Ref<const ProductInfo> productInfo, CancellationToken token) = 0;
    // Asks again until the status is another one than "in process".
    virtual Task<TransactionStatus> WaitForTransactionToCompleteAsync(std::int64_t transactionTicket,
                                                                      CancellationToken token) = 0;
    virtual Task<> CancelTransactionAsync(std::int64_t transactionTicket, CancellationToken token) = 0;
    virtual Task<> AcknowledgeTransactionAsync(std::int64_t transactionTicket, CancellationToken token) = 0;
    // Sends the store's proof of the purchase to the server. Without a ticket the server finds the transaction by
    // itself.
    virtual Task<TransactionStatus> UpdateTransactionAsync(Ref<BasePurchase> purchase,
                                                           std::optional<std::int64_t> transactionTicket,
                                                           CancellationToken token) = 0;
};

}  // namespace Halcy::PaymentFlow
