#include "Libraries/Halcy.PaymentFlow/BeatwellExtension.h"

#include "Libraries/Annalo/ClassLogger.h"
#include "Libraries/Halcy.PaymentFlow/FakePurchaseServiceFacade.h"

namespace Halcy::PaymentFlow {

// These lines are logged under the service's name, because the steps are its own.
static const Annalo::ClassLogger Log("PaymentFlowService");

void PaymentFlowEvent::SetProductInfo(const ProductInfo* productInfo) {
    mobile_product_name = productInfo ? productInfo->Name() : "";
    page_attribute_id = productInfo ? std::optional(productInfo->PageAttributeId) : std::nullopt;
}

MissingProductsInLoadRequestEvent::MissingProductsInLoadRequestEvent(std::vector<std::string> requestedProducts,
                                                                     std::vector<std::string> loadedProducts)
    : requested_products(std::move(requestedProducts)), loaded_products(std::move(loadedProducts)) {
    std::ranges::copy_if(requested_products, std::back_inserter(missing_products), [this](const std::string& id) {
        return std::ranges::find(loaded_products, id) == loaded_products.end();
    });
}

namespace BeatwellExtension {

namespace {

std::string ToLog(const ProductInfo* productInfo) {
    return productInfo ? Text::Format(" ProductName : {0} PageAttributeId : {1}", productInfo->Name(),
                                      productInfo->PageAttributeId)
                       : "";
}

std::string MessageOf(const std::exception_ptr& exception) {
    const auto* known = As<std::exception>(exception);
    return known ? known->what() : "";
}

std::string TextOf(std::optional<std::int64_t> ticket) {
    return ticket ? Text::From(*ticket) : "";
}

// A log line, such as "Transaction created - {0}, TransactionTicket : {1}".
std::string Line(std::string_view step, const ProductInfo* productInfo, std::optional<std::int64_t> ticket) {
    return Text::Format("{0} - {1}, TransactionTicket : {2}", step, ToLog(productInfo), TextOf(ticket));
}

std::string Line(std::string_view step, std::optional<std::int64_t> ticket, const std::string& productName) {
    return Text::Format("{0}TransactionTicket : {1}, MobileProductName : {2}", step, TextOf(ticket), productName);
}

template <class TEvent>
Ref<TEvent> Of(const PaymentRequestInfo& request) {
    auto event = std::make_shared<TEvent>();
    event->SetProductInfo(request.ProductInfo.get());
    event->transaction_ticket = request.TransactionTicket;
    return event;
}

template <class TEvent>
Ref<TEvent> Of(std::optional<std::int64_t> ticket, const std::string& productName,
               std::optional<std::int64_t> pageAttributeId = std::nullopt) {
    auto event = std::make_shared<TEvent>();
    event->transaction_ticket = ticket;
    event->mobile_product_name = productName;
    event->page_attribute_id = pageAttributeId;
    return event;
}

// Whether no money was paid for the purchase.
bool IsFake(const Ref<const BasePurchase>& purchase) {
    return dynamic_cast<const FakePurchase*>(purchase.get()) != nullptr;
}

template <class TEvent>
void PublishPurchase(IBeatwell& beatwell, std::string_view step, const PaymentRequestInfo& request,
                     const Ref<const BasePurchase>& purchase) {
    Log->Debug(Line(step, request.ProductInfo.get(), request.TransactionTicket));
    auto event = Of<TEvent>(request);
    event->purchase = purchase;
    beatwell.Publish(std::move(event));
}

}  // namespace

void PaymentTransactionCreated(IBeatwell& beatwell, const PaymentRequestInfo& request) {
    Log->Debug(Line("Transaction created", request.ProductInfo.get(), request.TransactionTicket));
    beatwell.Publish(Of<PaymentTransactionCreatedEvent>(request));
}

void PaymentTransactionCreationFailed(IBeatwell& beatwell, const ProductInfo& productInfo,
                                      const std::string& createStatus, const std::exception_ptr& exception) {
    Log->Debug("Transaction creation failed - " + ToLog(&productInfo) + ", createStatus : " + createStatus +
               ", Exception : " + MessageOf(exception));
    auto event = std::make_shared<PaymentTransactionCreationFailedEvent>();
    event->SetProductInfo(&productInfo);
    event->create_status = createStatus;
    event->exception = exception;
    beatwell.Publish(std::move(event));
}

void PaymentTransactionCancelled(IBeatwell& beatwell, const PaymentRequestInfo& request) {
    Log->Debug(Line("Transaction cancelled", request.ProductInfo.get(), request.TransactionTicket));
    beatwell.Publish(Of<PaymentTransactionCancelledEvent>(request));
}

void PaymentTransactionCancellationFailed(IBeatwell& beatwell, const PaymentRequestInfo& request,
                                          const std::exception_ptr& exception) {
    Log->Debug(Line("Transaction cancellation failed", request.ProductInfo.get(), request.TransactionTicket) +
               ", Exception : " + MessageOf(exception));
    auto event = Of<PaymentTransactionCancellationFailedEvent>(request);
    event->exception = exception;
    beatwell.Publish(std::move(event));
}

void ProductPurchaseFailedOnMarket(IBeatwell& beatwell, const PaymentRequestInfo& request,
                                   const Ref<const BasePurchase>& purchase, const std::string& purchaseType,
                                   const std::exception_ptr& exception) {
    Log->Debug(Line("Purchase FAILED", request.ProductInfo.get(), request.TransactionTicket) + ", Exception : " +
               MessageOf(exception) + ", PurchaseErrorDescription : " + (purchase ? purchase->ErrorDescription : ""));
    auto event = Of<ProductPurchaseFailedOnMarketEvent>(request);
    event->purchase = purchase;
    event->purchase_type = purchaseType;
    event->exception = exception;
    beatwell.Publish(std::move(event));
}

void ProductPurchased(IBeatwell& beatwell, const PaymentRequestInfo& request, const Ref<const BasePurchase>& purchase) {
    if (IsFake(purchase)) {
        Log->Debug(Line("Purchased!", request.ProductInfo.get(), request.TransactionTicket));
    } else {
        PublishPurchase<ProductPurchasedEvent>(beatwell, "Purchased!", request, purchase);
    }
}

void ProductPurchaseIsPending(IBeatwell& beatwell, const PaymentRequestInfo& request,
                              const Ref<const BasePurchase>& purchase) {
    PublishPurchase<ProductPurchaseIsPendingEvent>(beatwell, "Pending Purchase", request, purchase);
}

void ProductPurchaseCancelledByUser(IBeatwell& beatwell, const PaymentRequestInfo& request,
                                    const Ref<const BasePurchase>& purchase) {
    PublishPurchase<ProductPurchaseCancelledByUserEvent>(beatwell, "Purchase Cancelled By User", request, purchase);
}

void PurchaseCancelledByCaller(IBeatwell& beatwell, const ProductInfo* productInfo, const std::string& operationName) {
    const auto ticket = productInfo ? productInfo->TransactionTicket : std::nullopt;
    Log->Debug(Line("Purchase Cancelled By Caller", productInfo, ticket));
    auto event = std::make_shared<PurchaseCancelledByCallerEvent>();
    event->SetProductInfo(productInfo);
    event->transaction_ticket = ticket;
    event->operation_name = operationName;
    beatwell.Publish(std::move(event));
}

void PaymentTransactionUpdatedAndInProcess(IBeatwell& beatwell, std::int64_t ticket, const std::string& productName,
                                           std::optional<std::int64_t> pageAttributeId) {
    Log->Debug(Line("Transaction updated - Status: InProcess, ", ticket, productName));
    beatwell.Publish(Of<PaymentTransactionUpdatedAndInProcessEvent>(ticket, productName, pageAttributeId));
}

void PaymentTransactionSucceeded(IBeatwell& beatwell, std::int64_t ticket, const std::string& productName,
                                 const std::string& status, std::optional<std::int64_t> pageAttributeId) {
    Log->Debug(Line("Transaction Completed - Status: " + status + ", ", ticket, productName));
    auto event = Of<PaymentTransactionSucceededEvent>(ticket, productName, pageAttributeId);
    event->transaction_status = status;
    beatwell.Publish(std::move(event));
}

void PaymentTransactionUpdateFailed(IBeatwell& beatwell, std::optional<std::int64_t> ticket,
                                    const std::string& productName, const std::exception_ptr& exception,
                                    const std::string& status, std::optional<std::int64_t> pageAttributeId) {
    Log->Debug(Line("Transaction Update Failed - Status: " + status + ", ", ticket, productName));
    auto event = Of<PaymentTransactionUpdateFailedEvent>(ticket, productName, pageAttributeId);
    event->exception = exception;
    event->transaction_status = status;
    beatwell.Publish(std::move(event));
}

void PaymentTransactionFailed(IBeatwell& beatwell, std::optional<std::int64_t> ticket, const std::string& productName,
                              const std::string& status, std::optional<std::int64_t> pageAttributeId) {
    Log->Debug(Line("Transaction Failed - Status: " + status + ", ", ticket, productName));
    auto event = Of<PaymentTransactionFailedEvent>(ticket, productName, pageAttributeId);
    event->transaction_status = status;
    beatwell.Publish(std::move(event));
}

void PaymentTransactionAcknowledged(IBeatwell& beatwell, std::int64_t ticket, const std::string& productName) {
    Log->Debug(Line("Transaction Acknowledged - ", ticket, productName));
    beatwell.Publish(Of<PaymentTransactionAcknowledgedEvent>(ticket, productName));
}

void PaymentTransactionAcknowledgeFailed(IBeatwell& beatwell, std::int64_t ticket, const std::string& productName,
                                         const std::exception_ptr& exception) {
    Log->Debug(Line("Transaction Acknowledge FAILED - ", ticket, productName));
    auto event = Of<PaymentTransactionAcknowledgeFailedEvent>(ticket, productName);
    event->exception = exception;
    beatwell.Publish(std::move(event));
}

void ProductPurchaseFulfilled(IBeatwell& beatwell, std::optional<std::int64_t> ticket,
                              const Ref<const BasePurchase>& purchase) {
    Log->Debug(Line("Purchase Fulfilled - ", ticket, purchase->ProductId));
    if (!IsFake(purchase)) {
        auto event = Of<ProductPurchaseFulfilledEvent>(ticket, purchase->ProductId);
        event->purchase = purchase;
        beatwell.Publish(std::move(event));
    }
}

void ProductPurchaseFulfillmentFailed(IBeatwell& beatwell, std::optional<std::int64_t> ticket,
                                      const Ref<const BasePurchase>& purchase, const std::exception_ptr& exception) {
    Log->Debug(Line("Purchase Fulfillment failed - ", ticket, purchase->ProductId));
    auto event = Of<ProductPurchaseFulfillmentFailedEvent>(ticket, purchase->ProductId);
    event->purchase = purchase;
    event->exception = exception;
    beatwell.Publish(std::move(event));
}

void PurchasesForRecoveryFound(IBeatwell& beatwell, const std::vector<RecoverablePurchase>& purchases) {
    Log->Debug("Purchases for Recovery Found - RecoverablePurchases : " + Text::From(purchases.size()));
    auto event = std::make_shared<PurchasesForRecoveryFoundEvent>();
    event->recoverable_purchases = purchases;
    beatwell.Publish(std::move(event));
}

void ProductPurchasePreconditionsFailed(IBeatwell& beatwell, const ProductInfo* productInfo,
                                        const std::exception_ptr& exception) {
    Log->Debug("Product Purchase Precondition Failed - " + ToLog(productInfo) + " Exception : " + MessageOf(exception));
    auto event = std::make_shared<ProductPurchasePreconditionsFailedEvent>();
    event->SetProductInfo(productInfo);
    event->exception = exception;
    beatwell.Publish(std::move(event));
}

}  // namespace BeatwellExtension

}  // namespace Halcy::PaymentFlow
