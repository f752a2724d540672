#pragma once

#include "Libraries/Halcy.PaymentFlow/Facades.h"
#include "Libraries/Halcy.PaymentFlow/IPaymentFlowService.h"

namespace Halcy::PaymentFlow {

class ActivePurchaseRequest;

// Decides what each answer of the store and the server means, and what happens to the transaction. It repeats and waits
// for nothing itself: the facades do.
//
// A purchase opens a transaction, buys in the store, and proves that to the server. If it breaks off after the payment,
// it stays among the store's unfinished purchases until a recovery proves it again.
class PaymentFlowService : public Object, public IPaymentFlowService {
public:
    PaymentFlowService(Ref<IPurchaseServiceFacade> purchaseServiceFacade, Ref<ITransactionsFacade> transactionsFacade)
        : _purchaseServiceFacade(std::move(purchaseServiceFacade)),
          _transactionsFacade(std::move(transactionsFacade)) {}

    const Ref<IPurchaseServiceFacade>& PurchaseServiceFacade() const { return _purchaseServiceFacade; }

    Task<Ref<PurchaseResult>> PurchaseAsync(Ref<const ProductInfo> productInfo, CancellationToken token) override;
    Task<Ref<PurchaseResult>> RecoverPurchaseAsync(RecoverablePurchase recoverablePurchase,
                                                   CancellationToken token) override {
        return RecoverPurchaseAsync(std::move(recoverablePurchase.MobileProductName), std::move(token));
    }
    Task<Ref<PurchaseResult>> RecoverPurchaseAsync(std::string productId, CancellationToken token);
    Task<std::vector<RecoverablePurchase>> GetRecoverablePurchasesAsync(CancellationToken token) override;
    void Acknowledged(const Ref<PurchaseResult>& purchaseResult) override;

private:
    Task<> CheckPurchasePreconditionsAsync(Ref<const ProductInfo> productInfo, CancellationToken token);
    Task<PaymentRequestInfo> PreparePaymentTransactionAsync(Ref<const ProductInfo> productInfo,
                                                            CancellationToken token);
    Task<Ref<PurchaseResult>> PurchaseInternalAsync(Ref<ActivePurchaseRequest> active, CancellationToken token);
    // Sends the proof to the server and waits until the transaction is finished.
    Task<TransactionStatus> CompleteTransactionAsync(PaymentRequestInfo request, Ref<BasePurchase> purchase,
                                                     CancellationToken token);
    Task<TransactionStatus> CompleteRecoveryAsync(Ref<BasePurchase> purchase, CancellationToken token);
    void ThrowIfCancelled(const CancellationToken& token, const std::string& operationName) const;
    // Rethrows the error if the caller's own cancellation has caused it.
    void RethrowIfCancelled(const std::exception_ptr& error, const CancellationToken& token,
                            const std::string& operationName) const;

    // Nobody awaits CancelTransaction(), Fulfill() and AcknowledgeOnServer(). They report their end by an event.
    Task<> CancelTransaction(PaymentRequestInfo request);
    Task<> Fulfill(Ref<BasePurchase> purchase, std::optional<std::int64_t> transactionTicket);
    Task<> AcknowledgeOnServer(Ref<PurchaseResult> result);

    const Ref<IPurchaseServiceFacade> _purchaseServiceFacade;
    const Ref<ITransactionsFacade> _transactionsFacade;
    // The latest purchase. It is completed unless a purchase is going on.
    Ref<ActivePurchaseRequest> _activeRequest;
};

}  // namespace Halcy::PaymentFlow
