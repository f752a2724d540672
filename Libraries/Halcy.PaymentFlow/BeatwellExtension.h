#pragma once

#include "Libraries/Halcy.Beatwell.Abstractions/Beatwell.h"
#include "Libraries/Halcy.PaymentFlow/Models.h"

namespace Halcy::PaymentFlow {

using Beatwell::Abstractions::IBeatwell;

// The events that trace each step of a purchase. The tools that read them rely on the names of events and members.

struct PaymentFlowEvent : Beatwell::Abstractions::IBeatwellEvent {
    void SetProductInfo(const ProductInfo* productInfo);

    std::optional<std::int64_t> transaction_ticket;
    std::string mobile_product_name;
    std::optional<std::int64_t> page_attribute_id;
};

struct PaymentFlowFailEvent : PaymentFlowEvent {
    std::exception_ptr exception;
};

struct PurchaseEvent : PaymentFlowEvent {
    Ref<const BasePurchase> purchase;
};

struct PaymentTransactionCreatedEvent final : PaymentFlowEvent {};
struct PaymentTransactionCreationFailedEvent final : PaymentFlowFailEvent {
    std::string create_status;
};
struct PaymentTransactionCancelledEvent final : PaymentFlowEvent {};
struct PaymentTransactionCancellationFailedEvent final : PaymentFlowFailEvent {};
struct ProductPurchaseFailedOnMarketEvent final : PaymentFlowFailEvent {
    Ref<const BasePurchase> purchase;
    std::string purchase_type;
};
struct ProductPurchasedEvent final : PurchaseEvent {};
struct ProductPurchaseIsPendingEvent final : PurchaseEvent {};
struct ProductPurchaseCancelledByUserEvent final : PurchaseEvent {};
struct PurchaseCancelledByCallerEvent final : PaymentFlowEvent {
    std::string operation_name;
};
struct PaymentTransactionUpdatedAndInProcessEvent final : PaymentFlowEvent {};
struct PaymentTransactionSucceededEvent final : PaymentFlowEvent {
    std::string transaction_status;
};
struct PaymentTransactionUpdateFailedEvent final : PaymentFlowFailEvent {
    std::string transaction_status;
};
struct PaymentTransactionFailedEvent final : PaymentFlowFailEvent {
    std::string transaction_status;
};
struct PaymentTransactionAcknowledgedEvent final : PaymentFlowEvent {};
struct PaymentTransactionAcknowledgeFailedEvent final : PaymentFlowFailEvent {};
struct ProductPurchaseFulfilledEvent final : PurchaseEvent {};
struct ProductPurchaseFulfillmentFailedEvent final : PaymentFlowFailEvent {
    Ref<const BasePurchase> purchase;
};
struct PurchasesForRecoveryFoundEvent final : PaymentFlowEvent {
    std::vector<RecoverablePurchase> recoverable_purchases;
};
struct ProductPurchasePreconditionsFailedEvent final : PaymentFlowFailEvent {};
struct MissingProductsInLoadRequestEvent final : PaymentFlowEvent {
    MissingProductsInLoadRequestEvent(std::vector<std::string> requestedProducts,
                                      std::vector<std::string> loadedProducts);
    std::vector<std::string> requested_products;
    std::vector<std::string> missing_products;
    std::vector<std::string> loaded_products;
};
struct SuspiciousProductLoadedEvent final : PaymentFlowEvent {
    PurchasableProduct product;
    std::string original_type;
};
struct GooglePlayPaymentsUserDataRefreshedEvent final : PaymentFlowEvent {
    std::string account_uuid;
};
struct GooglePlayPaymentsUserDataRefreshFailedEvent final : PaymentFlowFailEvent {};

// Each function writes a line to the log and publishes its event. Callers leave out what they don't know.
namespace BeatwellExtension {

void PaymentTransactionCreated(IBeatwell& beatwell, const PaymentRequestInfo& request);
void PaymentTransactionCreationFailed(IBeatwell& beatwell, const ProductInfo& productInfo,
                                      const std::string& createStatus, const std::exception_ptr& exception);
void PaymentTransactionCancelled(IBeatwell& beatwell, const PaymentRequestInfo& request);
void PaymentTransactionCancellationFailed(IBeatwell& beatwell, const PaymentRequestInfo& request,
                                          const std::exception_ptr& exception);
void ProductPurchaseFailedOnMarket(IBeatwell& beatwell, const PaymentRequestInfo& request,
                                   const Ref<const BasePurchase>& purchase, const std::string& purchaseType,
                                   const std::exception_ptr& exception);
void ProductPurchased(IBeatwell& beatwell, const PaymentRequestInfo& request, const Ref<const BasePurchase>& purchase);
void ProductPurchaseIsPending(IBeatwell& beatwell, const PaymentRequestInfo& request,
                              const Ref<const BasePurchase>& purchase);
void ProductPurchaseCancelledByUser(IBeatwell& beatwell, const PaymentRequestInfo& request,
                                    const Ref<const BasePurchase>& purchase);
void PurchaseCancelledByCaller(IBeatwell& beatwell, const ProductInfo* productInfo, const std::string& operationName);
void PaymentTransactionUpdatedAndInProcess(IBeatwell& beatwell, std::int64_t ticket, const std::string& productName,
                                           std::optional<std::int64_t> pageAttributeId);
void PaymentTransactionSucceeded(IBeatwell& beatwell, std::int64_t ticket, const std::string& productName,
                                 const std::string& status, std::optional<std::int64_t> pageAttributeId);
void PaymentTransactionUpdateFailed(IBeatwell& beatwell, std::optional<std::int64_t> ticket,
                                    const std::string& productName, const std::exception_ptr& exception,
                                    const std::string& status, std::optional<std::int64_t> pageAttributeId);
void PaymentTransactionFailed(IBeatwell& beatwell, std::optional<std::int64_t> ticket, const std::string& productName,
                              const std::string& status, std::optional<std::int64_t> pageAttributeId);
void PaymentTransactionAcknowledged(IBeatwell& beatwell, std::int64_t ticket, const std::string& productName);
void PaymentTransactionAcknowledgeFailed(IBeatwell& beatwell, std::int64_t ticket, const std::string& productName,
                                         const std::exception_ptr& exception);
void ProductPurchaseFulfilled(IBeatwell& beatwell, std::optional<std::int64_t> ticket,
                              const Ref<const BasePurchase>& purchase);
void ProductPurchaseFulfillmentFailed(IBeatwell& beatwell, std::optional<std::int64_t> ticket,
                                      const Ref<const BasePurchase>& purchase, const std::exception_ptr& exception);
void PurchasesForRecoveryFound(IBeatwell& beatwell, const std::vector<RecoverablePurchase>& purchases);
void ProductPurchasePreconditionsFailed(IBeatwell& beatwell, const ProductInfo* productInfo,
                                        const std::exception_ptr& exception);

}  // namespace BeatwellExtension

}  // namespace Halcy::PaymentFlow
