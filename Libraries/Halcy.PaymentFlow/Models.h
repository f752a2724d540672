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

// What the store says of a purchase.
enum class PurchaseStatus : std::int32_t { Cancelled, Pending, Purchased, Failed };
BOOST_DESCRIBE_ENUM(PurchaseStatus, Cancelled, Pending, Purchased, Failed)

// What became of one in the end.
enum class PurchaseState : std::int32_t { CancelledByUser, PurchaseCompleted, AlreadyAcknowledged };
BOOST_DESCRIBE_ENUM(PurchaseState, CancelledByUser, PurchaseCompleted, AlreadyAcknowledged)

// What a store sells, as it tells the player.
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

// A purchase as its store reports it. Stores add what they prove it with.
struct BasePurchase {
    virtual ~BasePurchase() = default;

    std::string ProductId;
    PaymentFlow::ProductType ProductType = PaymentFlow::ProductType::Consumable;
    PurchaseStatus Status = PurchaseStatus::Failed;
    // Of a failure: its kind, and what there is to read about it.
    std::string Error;
    std::string ErrorDescription;
};

// A source that prices a purchase in place of a payment page, with its own arguments.
struct CustomPurchaseParameters {
    std::string PurchaseSource;
    OrderedMap<std::string, JsonValue> PurchaseParameters;
};

// What to buy. It takes a page attribute, custom parameters, or a transaction that is open already.
struct ProductInfo {
    virtual ~ProductInfo() = default;

    // What the store calls it; else its page attribute tells which one it is.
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

// A purchase that was paid, but isn't finished.
struct RecoverablePurchase {
    std::string MobileProductName;
    PaymentFlow::ProductType ProductType = PaymentFlow::ProductType::Consumable;
};

struct BundleDetails {
    std::int32_t SkuId = 0;
    std::int64_t Quantity = 0;
};

// What the server has booked. Without any info it has no ticket (0) and no bundles.
struct PaymentTransaction {
    explicit PaymentTransaction(std::optional<TransactionInfo> info);

    std::int64_t TransactionTicket = 0;
    std::vector<BundleDetails> Bundles;
    std::optional<TransactionInfo> OriginalTransactionInfo;
};

// Belongs to the service that gave it, which notes in it that it is acknowledged.
struct PurchaseResult {
    PurchaseState State = PurchaseState::CancelledByUser;
    // Unless the player cancelled.
    std::optional<PaymentFlow::PaymentTransaction> PaymentTransaction;
    Ref<BasePurchase> Purchase;

    std::int64_t TransactionTicket() const { return PaymentTransaction ? PaymentTransaction->TransactionTicket : 0; }
};

}  // namespace Halcy::PaymentFlow
