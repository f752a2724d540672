#pragma once

#include "Libraries/Halcy.PaymentFlow/Models.h"

namespace Halcy::PaymentFlow {

// A store, as the payment flow needs it. It deals in one type of purchases.
class IPurchaseServiceFacade {
public:
    virtual ~IPurchaseServiceFacade() = default;

    virtual const std::type_info& PurchaseType() const = 0;
    // Paid, and not finished in the store.
    virtual Task<std::vector<Ref<BasePurchase>>> GetRecoverablePurchases(CancellationToken token) = 0;
    // Finishes it there. False if the store doesn't.
    virtual Task<bool> FulfillPurchase(Ref<BasePurchase> purchase, CancellationToken token) = 0;
    virtual Task<bool> EnsureInitialized(CancellationToken token) = 0;
    // Whatever the store says is a purchase, too: its status tells.
    virtual Task<Ref<BasePurchase>> PurchaseProduct(PaymentRequestInfo paymentRequestInfo, CancellationToken token) = 0;
};

// The server's part in a purchase. Calls end on any thread.
class ITransactionsFacade {
public:
    virtual ~ITransactionsFacade() = default;

    // An answer without a ticket opens none.
    virtual Task<Transaction> CreateTransactionAsync(Ref<const ProductInfo> productInfo, CancellationToken token) = 0;
    // The first status that isn't "in process".
    virtual Task<TransactionStatus> WaitForTransactionToCompleteAsync(std::int64_t transactionTicket,
                                                                      CancellationToken token) = 0;
    virtual Task<> CancelTransactionAsync(std::int64_t transactionTicket, CancellationToken token) = 0;
    virtual Task<> AcknowledgeTransactionAsync(std::int64_t transactionTicket, CancellationToken token) = 0;
    // Proves the purchase to the server. Without a ticket it finds the transaction by itself.
    virtual Task<TransactionStatus> UpdateTransactionAsync(Ref<BasePurchase> purchase,
                                                           std::optional<std::int64_t> transactionTicket,
                                                           CancellationToken token) = 0;
};

}  // namespace Halcy::PaymentFlow
