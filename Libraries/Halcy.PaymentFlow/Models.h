#pragma once

#include "Base/Decimal.h"
#include "Libraries/Halcy.Payments/TransactionModels.h"

namespace Halcy::PaymentFlow {

using namespace Base;
using Payments::Transaction;
using Payments::TransactionInfo;
using Payments::TransactionStatus;

enum class ProductType : std::int32_t { Consumable = 1, Subscription = 2 };
BOOST_DESCRIBE_ENUM(ProductType, Consumable, Subscription)

// The state of a purchase in the store.
enum class PurchaseStatus : std::int32_t { Cancelled, Pending, Purchased, Failed };
BOOST_DESCRIBE_ENUM(PurchaseStatus, Cancelled, Pending, Purchased, Failed)

// How a purchase ended.
enum class PurchaseState : std::int32_t { CancelledByUser, PurchaseCompleted, AlreadyAcknowledged };
BOOST_DESCRIBE_ENUM(PurchaseState, CancelledByUser, PurchaseCompleted, AlreadyAcknowledged)

// A product as the store presents it to players.
struct PurchasableProduct {
    std::string ProductId;
    std::string Title;
    std::string FormattedPrice;
    Decimal PriceAmount;
    std::string PriceCurrencyCode;
    PaymentFlow::ProductType ProductType = PaymentFlow::ProductType::Consumable;
    std::optional<TimeSpan> FreeTrialDuration;
    std::optional<TimeSpan> SubscriptionPeriod;
};

// A purchase as its store reports it. Each store has a type of its own, which adds the proof of the payment.
struct BasePurchase {
    virtual ~BasePurchase() = default;

    std::string ProductId;
    PaymentFlow::ProductType ProductType = PaymentFlow::ProductType::Consumable;
    PurchaseStatus Status = PurchaseStatus::Failed;
    // The kind of the failure, and a description of it.
    std::string Error;
    std::string ErrorDescription;
};

// For a purchase that isn't priced by a payment page: names the source of the price, with that source's own arguments.
struct CustomPurchaseParameters {
    std::string PurchaseSource;
    OrderedMap<std::string, JsonValue> PurchaseParameters;
};

// What to buy. It names its price by a page attribute, by custom parameters, or by a transaction that is open already.
struct ProductInfo {
    virtual ~ProductInfo() = default;

    // The store's name of the product. Without one, its page attribute names it.
    std::string Name() const {
        return MobileProductName.empty() ? "pageAttributeId : " + Text::From(PageAttributeId) : MobileProductName;
    }

    std::string MobileProductName;
    std::int64_t PageAttributeId = 0;
    std::optional<std::int64_t> TransactionSourceTypeId;
    std::optional<std::int64_t> TransactionTicket;
    std::optional<PaymentFlow::CustomPurchaseParameters> CustomPurchaseParameters;
};

struct PaymentRequestInfo {
    Ref<const PaymentFlow::ProductInfo> ProductInfo;
    std::int64_t TransactionTicket = 0;
};

// A purchase that was paid but isn't finished.
struct RecoverablePurchase {
    std::string MobileProductName;
    PaymentFlow::ProductType ProductType = PaymentFlow::ProductType::Consumable;
};

struct BundleDetails {
    std::int32_t SkuId = 0;
    std::int64_t Quantity = 0;
};

// What the server has booked. If its answer has no details, there is no ticket (0) and there are no bundles.
struct PaymentTransaction {
    explicit PaymentTransaction(std::optional<TransactionInfo> info);

    std::int64_t TransactionTicket = 0;
    std::vector<BundleDetails> Bundles;
    std::optional<TransactionInfo> OriginalTransactionInfo;
};

// The result of a purchase. It belongs to the service that returned it, which records in it that the caller has
// acknowledged it.
struct PurchaseResult {
    PurchaseState State = PurchaseState::CancelledByUser;
    // Set unless the player cancelled.
    std::optional<PaymentFlow::PaymentTransaction> PaymentTransaction;
    Ref<BasePurchase> Purchase;

    std::int64_t TransactionTicket() const { return PaymentTransaction ? PaymentTransaction->TransactionTicket : 0; }
};

}  // namespace Halcy::PaymentFlow
