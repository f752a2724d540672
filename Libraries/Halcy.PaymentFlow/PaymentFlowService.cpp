/*
 * Turns what two facades report, one for the store and one for the transaction server, into a
 * PurchaseResult or a typed exception, and sends an event to Beatwell at each turning point.
 * PurchaseAsync checks the request, then opens a transaction, buys, and has the server settle it;
 * RecoverPurchaseAsync starts from a purchase that the store still lists. A result in the
 * PurchaseCompleted state leaves the store's purchase unfinished until the caller hands the result
 * to Acknowledged. The paths share _activeRequest, which admits one purchase at a time and lets a
 * listing of unfinished purchases answer one that still waits for the store.
 */
#include "Libraries/Halcy.PaymentFlow/PaymentFlowService.h"

#include "Libraries/Annalo/ClassLogger.h"
#include "Libraries/Halcy.PaymentFlow/ActivePurchaseRequest.h"
#include "Libraries/Halcy.PaymentFlow/BeatwellExtension.h"
#include "Libraries/Halcy.PaymentFlow/Exceptions.h"
#include "Libraries/Halcy.PaymentFlow/SettledOnMain.h"

namespace Halcy::PaymentFlow {

using namespace BeatwellExtension;

static const Annalo::ClassLogger Log("PaymentFlowService");

namespace {

IBeatwell& Beatwell() {
    return Beatwell::Abstractions::BeatwellManager::Instance();
}

bool IsOneOf(const std::string& status, std::initializer_list<std::string_view> statuses) {
    return std::ranges::find(statuses, status) != statuses.end();
}

// AcknowledgedByUser is left out on purpose of this pair: it is no failure either, but it leads to
// another state, so the callers test for it apart.
bool IsProvided(const std::string& status) {
    return IsOneOf(status, {TransactionStatus::Ok, TransactionStatus::AlreadyProvided});
}

// An answer without details gives an empty optional, which is unequal to any ticket it is compared
// with.
std::optional<std::int64_t> TicketOf(const TransactionStatus& status) {
    return status.TransactionInfo ? std::optional(status.TransactionInfo->TransactionTicket) : std::nullopt;
}

}  // namespace

Task<Ref<PurchaseResult>> PaymentFlowService::PurchaseAsync(Ref<const ProductInfo> productInfo,
                                                            CancellationToken token) {
    // This is declared before the guard that refers to it, so it outlives the guard. It stays null
    // until the request is made, so a call that is refused disposes nothing, least of all the
    // request of the purchase in progress.
    Ref<ActivePurchaseRequest> active;
    const Subscription end([&active] {
        if (active) {
            active->Dispose();
        }
    });
    try {
        // The arguments are checked inside the try, so that even a null productInfo is reported by
        // the event below before the error leaves.
        if (!productInfo) {
            throw ArgumentError("productInfo", "There is nothing to buy.");
        }
        // One of the three is enough. Page attribute 123 alone passes, and so does 0 with a
        // ticket; a ProductInfo with none of them is refused.
        if (productInfo->PageAttributeId == 0 && !productInfo->TransactionTicket &&
            !productInfo->CustomPurchaseParameters) {
            throw ArgumentError(
                "productInfo",
                "Invalid productInfo, it must contain valid PageAttributeId or TransactionTicket values "
                "or CustomPurchaseParameters");
        }
        // The request of the last purchase stays in the field after its end, so its presence alone
        // says nothing.
        if (_activeRequest && !_activeRequest->IsCompleted()) {
            throw PurchaseForbiddenException("A purchase is already in progress.");
        }
        // This is set before the first await, or another purchase could begin meanwhile.
        _activeRequest = active = Make<ActivePurchaseRequest>(productInfo, token);
        co_await CheckPurchasePreconditionsAsync(productInfo, token);
    } catch (...) {
        // Whatever stops the checks, a cancellation included, is reported here and goes on
        // unchanged. Failures after the checks are outside this try and have events of their own.
        ProductPurchasePreconditionsFailed(Beatwell(), productInfo.get(), std::current_exception());
        throw;
    }
    // Awaiting the purchase here keeps the guard alive, so the request stays undisposed until the
    // purchase has ended with a result or an exception.
    co_return co_await PurchaseInternalAsync(active, token);
}

Task<> PaymentFlowService::CheckPurchasePreconditionsAsync(Ref<const ProductInfo> productInfo,
                                                           CancellationToken token) {
    const auto isInitialized = (co_await SettledOnMain(_purchaseServiceFacade->EnsureInitialized(token))).Value();
    if (!isInitialized) {
        throw PurchasingUnavailableException("Purchase service is not initialized to make payments.");
    }
    ThrowIfCancelled(token, "CheckPurchasePreconditionsAsync");
    // The listing also meets this purchase's own request in _activeRequest. The store hasn't been
    // asked for it yet, and the listing checks that before it completes a request.
    const auto unfinished = co_await GetRecoverablePurchasesAsync(token);
    if (std::ranges::find(unfinished, productInfo->Name(), &RecoverablePurchase::MobileProductName) !=
        unfinished.end()) {
        Log->Error("Attempt to purchase unfulfilled purchase! MobileProductName: " + productInfo->Name());
        throw PurchaseForbiddenException("You cannot buy a product from the recovery list.");
    }
}

// Yields a request that has a ticket, or throws. A product that brings its own ticket goes on with
// that transaction, and the server isn't asked to create one.
Task<PaymentRequestInfo> PaymentFlowService::PreparePaymentTransactionAsync(Ref<const ProductInfo> productInfo,
                                                                            CancellationToken token) {
    if (productInfo->TransactionTicket) {
        co_return PaymentRequestInfo{productInfo, *productInfo->TransactionTicket};
    }
    auto created = co_await SettledOnMain(_transactionsFacade->CreateTransactionAsync(productInfo, token));
    if (!created.IsCompleted()) {
        PaymentTransactionCreationFailed(Beatwell(), *productInfo, "", created.Error());
        // A cancellation must reach the caller as such and not wrapped as a failed creation. The
        // event above has been sent in either case.
        if (created.IsCancelled()) {
            created.Rethrow();
        }
        throw TransactionCreationFailedException(
            "Failed to create transaction. " + MessageHelper::GetErrorMessage(created.Error()), created.Error());
    }
    const auto transaction = created.Value();
    // The server has answered but opened nothing, for instance with TRANSACTION_REJECTED. Here the
    // status tells the reason, whereas above there is an error and no status.
    if (!transaction.TransactionTicket) {
        PaymentTransactionCreationFailed(Beatwell(), *productInfo, transaction.Status, nullptr);
        throw TransactionNotCreatedException(transaction.Status, productInfo->PageAttributeId);
    }
    PaymentRequestInfo request{productInfo, *transaction.TransactionTicket};
    PaymentTransactionCreated(Beatwell(), request);
    co_return request;
}

// The steps must keep this order: the store is given the ticket, and the server is given the
// store's purchase. The transaction is cancelled where the store reports an end without payment,
// but not where money may have been or may yet be paid.
Task<Ref<PurchaseResult>> PaymentFlowService::PurchaseInternalAsync(Ref<ActivePurchaseRequest> active,
                                                                    CancellationToken token) {
    const auto name = active->ProductInfo->Name();
    Log->Info("Purchase of " + name + " started.");
    const auto request = co_await PreparePaymentTransactionAsync(active->ProductInfo, token);
    ThrowIfCancelled(token, "PreparePaymentTransactionAsync");

    const auto purchaseType = TypeNameOf(_purchaseServiceFacade->PurchaseType());
    auto bought = co_await SettledOnMain(active->PurchaseAsync(_purchaseServiceFacade, request));
    if (!bought.IsCompleted()) {
        const auto error = bought.Error();
        // This comes before CancelTransaction(), because a caller who gives up doesn't close the
        // store's sheet. The player may still pay, and a recovery then needs the transaction. A
        // cancellation from elsewhere passes through and counts as a failure.
        RethrowIfCancelled(error, token, "PurchaseOnMarket");
        Forget(CancelTransaction(request));
        ProductPurchaseFailedOnMarket(Beatwell(), request, nullptr, purchaseType, error);
        // The error may be of a type that isn't a std::exception. Then there is no text to add,
        // and the message ends after the colon.
        const auto* known = As<std::exception>(error);
        throw PurchaseFailedException("Exception on trying to purchase on market purchase. Exception : " +
                                          std::string(known ? known->what() : ""),
                                      "Exception", error);
    }
    const auto purchase = bought.Value();
    auto result = std::make_shared<PurchaseResult>();
    result->Purchase = purchase;
    switch (purchase->Status) {
        case PurchaseStatus::Purchased:
            break;
        // The player's own refusal is a result and not an error. The state isn't set here, so it
        // keeps its initial value, which callers see as CancelledByUser.
        case PurchaseStatus::Cancelled:
            Forget(CancelTransaction(request));
            ProductPurchaseCancelledByUser(Beatwell(), request, purchase);
            co_return result;
        // The payment may still arrive, so the transaction stays open although the call ends with
        // an exception.
        case PurchaseStatus::Pending:
            ProductPurchaseIsPending(Beatwell(), request, purchase);
            throw PurchaseIsPendingException(name, request.TransactionTicket);
        default:
            Forget(CancelTransaction(request));
            ProductPurchaseFailedOnMarket(Beatwell(), request, purchase, purchaseType, nullptr);
            throw PurchaseFailedException("Purchase on market failed : " + purchase->ErrorDescription, purchase->Error);
    }
    // From here on the purchase is paid, and nothing below cancels the transaction.
    ProductPurchased(Beatwell(), request, purchase);

    const auto status = co_await CompleteTransactionAsync(request, purchase, token);
    const auto page = active->ProductInfo->PageAttributeId;
    // A recovery may have found the purchase paid and have given the player his product already.
    const auto isAcknowledged = status.Status == TransactionStatus::AcknowledgedByUser;
    if (!isAcknowledged && !IsProvided(status.Status)) {
        // The purchase is settled elsewhere, so the caller gets an exception and no result to
        // acknowledge. The store's purchase is therefore finished here; otherwise it would stay on
        // the recovery list and block the next purchase of this product.
        if (status.Status == TransactionStatus::FulfilledExternally) {
            Forget(Fulfill(purchase, request.TransactionTicket));
        }
        PaymentTransactionFailed(Beatwell(), request.TransactionTicket, name, status.Status, page);
        throw PaymentTransactionFailedException(status.Status);
    }
    PaymentTransactionSucceeded(Beatwell(), request.TransactionTicket, name, status.Status, page);
    result->PaymentTransaction.emplace(status.TransactionInfo);
    // The state decides what Acknowledged() does later: PurchaseCompleted makes it tell the store
    // and the server, AlreadyAcknowledged makes it do nothing.
    result->State = isAcknowledged ? PurchaseState::AlreadyAcknowledged : PurchaseState::PurchaseCompleted;
    Log->Info("Purchase completed " + name);
    co_return result;
}

Task<TransactionStatus> PaymentFlowService::CompleteTransactionAsync(PaymentRequestInfo request,
                                                                     Ref<BasePurchase> purchase,
                                                                     CancellationToken token) {
    const auto ticket = request.TransactionTicket;
    const auto name = request.ProductInfo->Name();
    const auto page = request.ProductInfo->PageAttributeId;
    auto updated = co_await SettledOnMain(_transactionsFacade->UpdateTransactionAsync(purchase, ticket, token));
    if (!updated.IsCompleted()) {
        // If the caller's token has caused the error, this throws and the lines below don't run.
        // Otherwise the error is reported and wrapped.
        RethrowIfCancelled(updated.Error(), token, "UpdateTransaction");
        PaymentTransactionUpdateFailed(Beatwell(), ticket, name, updated.Error(), "", page);
        throw TransactionIncompleteException(
            "Failed to update transaction. " + MessageHelper::GetErrorMessage(updated.Error()), updated.Error());
    }
    auto status = updated.Value();
    const auto isInProcess = status.Status == TransactionStatus::InProcess;
    if (isInProcess) {
        PaymentTransactionUpdatedAndInProcess(Beatwell(), ticket, name, page);
    }
    // Unless the server is still working on the transaction, an answer without details or about another transaction is
    // final.
    if (isInProcess || (IsProvided(status.Status) && TicketOf(status) == ticket)) {
        auto completed = co_await SettledOnMain(_transactionsFacade->WaitForTransactionToCompleteAsync(ticket, token));
        if (!completed.IsCompleted()) {
            RethrowIfCancelled(completed.Error(), token, "WaitForTransactionToComplete");
            // The wait has failed without a status of its own, so the event carries the one from
            // the update.
            PaymentTransactionUpdateFailed(Beatwell(), ticket, name, completed.Error(), status.Status, page);
            throw TransactionIncompleteException(
                "Transaction incomplete. " + MessageHelper::GetErrorMessage(completed.Error()), completed.Error());
        }
        status = completed.Value();
    }
    co_return status;
}

// The operation name tells how far the purchase had come when the cancellation was noticed, such
// as "PurchaseOnMarket" for one that was waiting for the store.
void PaymentFlowService::ThrowIfCancelled(const CancellationToken& token, const std::string& operationName) const {
    if (token.IsCancelled()) {
        PurchaseCancelledByCaller(Beatwell(), _activeRequest ? _activeRequest->ProductInfo.get() : nullptr,
                                  operationName);
        token.ThrowIfCancelled();
    }
}

void PaymentFlowService::RethrowIfCancelled(const std::exception_ptr& error, const CancellationToken& token,
                                            const std::string& operationName) const {
    // Both conditions must hold: the error is a cancellation, and this token is cancelled. Then
    // the token's own exception is thrown, not the given one. In the other cases this returns, so
    // the caller has to handle the error after it.
    if (IsCancellation(error)) {
        ThrowIfCancelled(token, operationName);
    }
}

// The request is taken by value, because the caller goes on without waiting and its own copy may
// be gone before the server answers. The empty token keeps the purchase's cancellation from
// stopping this call.
Task<> PaymentFlowService::CancelTransaction(PaymentRequestInfo request) {
    const auto cancelled =
        co_await SettledOnMain(_transactionsFacade->CancelTransactionAsync(request.TransactionTicket, {}));
    if (cancelled.IsCompleted()) {
        PaymentTransactionCancelled(Beatwell(), request);
    } else {
        PaymentTransactionCancellationFailed(Beatwell(), request, cancelled.Error());
    }
}

void PaymentFlowService::Acknowledged(const Ref<PurchaseResult>& purchaseResult) {
    const auto* purchase = purchaseResult ? purchaseResult->Purchase.get() : nullptr;
    // The exact type of the purchase is compared, so a result from a flow with another kind of
    // store is refused, as is one without a purchase.
    if (!purchase || typeid(*purchase) != _purchaseServiceFacade->PurchaseType()) {
        throw ArgumentError("purchaseResultToAcknowledge",
                            "The purchaseResultToAcknowledge is invalid. You must use the result object returned from "
                            "PurchaseAsync ot RecoverPurchaseAsync methods.");
    }
    Log->Info("Acknowledged called for " + purchase->ProductId);
    if (purchaseResult->State == PurchaseState::CancelledByUser) {
        throw ArgumentError("purchaseResultToAcknowledge",
                            "Cannot acknowledge purchaseResult in PurchaseState.CancelledByUser state.");
    }
    // An already acknowledged result falls through, so repeating the call does no harm. While the
    // server hasn't confirmed, the state is still PurchaseCompleted, and calling again tells both
    // sides once more.
    if (purchaseResult->State == PurchaseState::PurchaseCompleted) {
        Forget(Fulfill(purchaseResult->Purchase, purchaseResult->TransactionTicket()));
        Forget(AcknowledgeOnServer(purchaseResult));
    }
}

// The ticket serves the events alone; the store knows the purchase by itself. A recovery may have
// no ticket to pass.
Task<> PaymentFlowService::Fulfill(Ref<BasePurchase> purchase, std::optional<std::int64_t> transactionTicket) {
    auto fulfilled = co_await SettledOnMain(_purchaseServiceFacade->FulfillPurchase(purchase, {}));
    // The store can fail in two ways: by an error, or by answering false. Both end in the failure
    // event, as nobody awaits this task.
    if (fulfilled.IsCompleted() && fulfilled.Value()) {
        ProductPurchaseFulfilled(Beatwell(), transactionTicket, purchase);
    } else {
        ProductPurchaseFulfillmentFailed(Beatwell(), transactionTicket, purchase, fulfilled.Error());
    }
}

Task<> PaymentFlowService::AcknowledgeOnServer(Ref<PurchaseResult> result) {
    const auto ticket = result->TransactionTicket();
    const auto acknowledged = co_await SettledOnMain(_transactionsFacade->AcknowledgeTransactionAsync(ticket, {}));
    if (acknowledged.IsCompleted()) {
        // The caller holds the same result object and sees the state change here, some time after
        // Acknowledged() has returned. After a failure the state stays, so that the caller can try
        // again.
        result->State = PurchaseState::AlreadyAcknowledged;
        PaymentTransactionAcknowledged(Beatwell(), ticket, result->Purchase->ProductId);
    } else {
        PaymentTransactionAcknowledgeFailed(Beatwell(), ticket, result->Purchase->ProductId, acknowledged.Error());
    }
}

// Besides listing, this may end a purchase that is in progress; see below.
Task<std::vector<RecoverablePurchase>> PaymentFlowService::GetRecoverablePurchasesAsync(CancellationToken token) {
    const auto purchases =
        (co_await SettledOnMain(_purchaseServiceFacade->GetRecoverablePurchases(std::move(token)))).Value();
    std::vector<RecoverablePurchase> recoverable;
    for (const auto& purchase : purchases) {
        recoverable.push_back({purchase->ProductId, purchase->ProductType});
    }
    Log->Info("GetRecoverablePurchases() - Count: " + Text::From(recoverable.size()));
    PurchasesForRecoveryFound(Beatwell(), recoverable);
    // The store may list a purchase among the unfinished ones before it answers the purchase itself.
    if (const auto active = _activeRequest; active && active->PurchaseWasRequested()) {
        // When the active purchase began, the preconditions found no unfinished purchase of this
        // product. One that is listed now is therefore taken for its own, and it releases
        // PurchaseInternalAsync() from waiting for the store.
        const auto own = std::ranges::find(purchases, active->ProductInfo->Name(), &BasePurchase::ProductId);
        if (own != purchases.end()) {
            active->TryComplete(*own);
        }
    }
    co_return recoverable;
}

// This doesn't look at _activeRequest, so it can run beside a purchase. It asks the facade itself
// instead of calling GetRecoverablePurchasesAsync(), and so sends no event about the list and
// completes no active request.
Task<Ref<PurchaseResult>> PaymentFlowService::RecoverPurchaseAsync(std::string productId, CancellationToken token) {
    Log->Info("Recovery called for " + productId);
    const auto purchases = (co_await SettledOnMain(_purchaseServiceFacade->GetRecoverablePurchases(token))).Value();
    token.ThrowIfCancelled();
    const auto found = std::ranges::find(purchases, productId, &BasePurchase::ProductId);
    if (found == purchases.end()) {
        throw InvalidProductException("Purchase to recover was not found.", productId);
    }
    const auto purchase = *found;
    const auto status = co_await CompleteRecoveryAsync(purchase, std::move(token));
    const auto isAcknowledged = status.Status == TransactionStatus::AcknowledgedByUser;
    const auto ticket = TicketOf(status);
    if (!isAcknowledged && !IsProvided(status.Status)) {
        if (status.Status == TransactionStatus::FulfilledExternally) {
            Forget(Fulfill(purchase, ticket));
        }
        PaymentTransactionFailed(Beatwell(), ticket, productId, status.Status, std::nullopt);
        throw PaymentTransactionFailedException(status.Status);
    }
    // CompleteRecoveryAsync() has seen a ticket in the first answer, but the answer that ended the
    // wait may come without details.
    if (!ticket) {
        throw InvalidOperationError("The server doesn't tell which transaction it has recovered.");
    }
    PaymentTransactionSucceeded(Beatwell(), *ticket, productId, status.Status, std::nullopt);
    auto result = std::make_shared<PurchaseResult>();
    result->Purchase = purchase;
    result->State = isAcknowledged ? PurchaseState::AlreadyAcknowledged : PurchaseState::PurchaseCompleted;
    result->PaymentTransaction.emplace(status.TransactionInfo);
    // Acknowledged() does nothing for this state, so the store's purchase has to be finished here,
    // or it would be listed for recovery again.
    if (isAcknowledged) {
        Forget(Fulfill(purchase, ticket));
    }
    Log->Info("Recovery completed " + productId);
    co_return result;
}

// A cancellation counts as any other failure here, because the purchase can be recovered another time.
Task<TransactionStatus> PaymentFlowService::CompleteRecoveryAsync(Ref<BasePurchase> purchase, CancellationToken token) {
    const auto name = purchase->ProductId;
    // The ticket of the interrupted purchase isn't known any more, so none is sent, and the server
    // has to name it in its answer.
    auto updated = co_await SettledOnMain(_transactionsFacade->UpdateTransactionAsync(purchase, std::nullopt, token));
    if (!updated.IsCompleted()) {
        PaymentTransactionUpdateFailed(Beatwell(), std::nullopt, name, updated.Error(), "", std::nullopt);
        throw TransactionIncompleteException(
            "Failed to update transaction. " + MessageHelper::GetErrorMessage(updated.Error()), updated.Error());
    }
    const auto status = updated.Value();
    const auto isInProcess = status.Status == TransactionStatus::InProcess;
    // Any status but these four is final, for instance PENDING, and the caller turns it into an
    // exception or a fulfilment. Unlike in a purchase, AcknowledgedByUser is confirmed by waiting
    // too.
    if (!isInProcess && !IsProvided(status.Status) && status.Status != TransactionStatus::AcknowledgedByUser) {
        co_return status;
    }
    const auto ticket = TicketOf(status);
    // The wait below asks for a transaction by its ticket, so it can't go on without one. An OK
    // without details fails here.
    if (!ticket) {
        throw InvalidOperationError("The server doesn't tell which transaction it recovers.");
    }
    if (isInProcess) {
        PaymentTransactionUpdatedAndInProcess(Beatwell(), *ticket, name, std::nullopt);
    }
    auto completed =
        co_await SettledOnMain(_transactionsFacade->WaitForTransactionToCompleteAsync(*ticket, std::move(token)));
    if (!completed.IsCompleted()) {
        PaymentTransactionUpdateFailed(Beatwell(), *ticket, name, completed.Error(), status.Status, std::nullopt);
        throw TransactionIncompleteException(
            "Transaction incomplete. " + MessageHelper::GetErrorMessage(completed.Error()), completed.Error());
    }
    co_return completed.Value();
}

}  // namespace Halcy::PaymentFlow
