#pragma once

// The records that are exchanged with the store. Codes, states and modes have the store's own numbers.
namespace Veltrano::Purchases::GooglePlay {

using namespace Base;

enum class BillingResponseCode : std::int32_t {
    ServiceTimeout = -3,
    FeatureNotSupported = -2,
    ServiceDisconnected = -1,
    Ok = 0,
    UserCanceled = 1,
    ServiceUnavailable = 2,
    BillingUnavailable = 3,
    ItemUnavailable = 4,
    DeveloperError = 5,
    Error = 6,
    ItemAlreadyOwned = 7,
    ItemNotOwned = 8,
    NetworkError = 12,
};
BOOST_DESCRIBE_ENUM(BillingResponseCode, ServiceTimeout, FeatureNotSupported, ServiceDisconnected, Ok, UserCanceled,
                    ServiceUnavailable, BillingUnavailable, ItemUnavailable, DeveloperError, Error, ItemAlreadyOwned,
                    ItemNotOwned, NetworkError)

enum class ConnectionState : std::int32_t { Disconnected, Connecting, Connected, Closed };

enum class BillingProgram : std::int32_t {
    UnspecifiedBillingProgram = 0,
    ExternalContentLink = 1,
    ExternalOffer = 3,
    ExternalPayments = 4,
};

// How the store replaces one subscription by another.
enum class ReplacementMode : std::int32_t {
    UnknownReplacementMode = 0,
    WithTimeProration = 1,
    ChargeProratedPrice = 2,
    WithoutProration = 3,
    ChargeFullPrice = 5,
    Deferred = 6,
};

enum class RecurrenceMode : std::int32_t { InfiniteRecurring = 1, FiniteRecurring = 2, NonRecurring = 3 };
enum class PurchaseState : std::int32_t { UnspecifiedState = 0, Purchased = 1, Pending = 2 };
BOOST_DESCRIBE_ENUM(PurchaseState, UnspecifiedState, Purchased, Pending)
enum class ProductStatusCode : std::int32_t {
    Unknown = 0,
    InvalidProductIdFormat = 2,
    ProductNotFound = 3,
    NoEligibleOffer = 4,
};

// The store's names of the two kinds of products.
inline constexpr auto InAppProduct = "inapp";
inline constexpr auto SubscriptionProduct = "subs";

struct BillingResult {
    BillingResponseCode ResponseCode = BillingResponseCode::Ok;
    // Describes a failure.
    std::string DebugMessage;
    bool IsOk() const { return ResponseCode == BillingResponseCode::Ok; }
};

// Ids by which the store recognises the player without learning who he is. Empty ones aren't sent.
struct AccountIdentifiers {
    std::string ObfuscatedAccountId;
    std::string ObfuscatedProfileId;
};

struct Purchase {
    GooglePlay::AccountIdentifiers AccountIdentifiers;
    // The text that the store has signed, unchanged.
    std::string OriginalJson;
    std::vector<std::string> Products;
    PurchaseState State = PurchaseState::UnspecifiedState;
    // Identifies the purchase when it is acknowledged or consumed.
    std::string PurchaseToken;
    std::string Signature;
    bool IsAcknowledged = false;
    std::string OrderId;

    bool Covers(const std::string& productId) const { return std::ranges::find(Products, productId) != Products.end(); }
};

struct OneTimePurchaseOfferDetails {
    std::string FormattedPrice;
    std::int64_t PriceAmountMicros = 0;
    std::string PriceCurrencyCode;
};

struct PricingPhase {
    std::int32_t BillingCycleCount = 0;
    std::string BillingPeriod;
    std::string FormattedPrice;
    std::int64_t PriceAmountMicros = 0;
    std::string PriceCurrencyCode;
    GooglePlay::RecurrenceMode RecurrenceMode{};
};

struct SubscriptionOfferDetails {
    std::string BasePlanId;
    // The id of a discount. The offer of the plain plan has none.
    std::optional<std::string> OfferId;
    std::string OfferToken;
    std::vector<std::string> OfferTags;
    std::vector<PricingPhase> PricingPhases;
};

struct ProductDetails {
    std::string Description;
    std::string Name;
    std::string ProductType;
    std::string ProductId;
    std::string Title;
    std::optional<OneTimePurchaseOfferDetails> OneTimePurchaseOffer;
    std::vector<SubscriptionOfferDetails> SubscriptionOfferDetailsList;
};

// A product that the store didn't describe.
struct UnfetchedProductDetails {
    std::string ProductId;
    std::string ProductType;
    ProductStatusCode StatusCode = ProductStatusCode::Unknown;
};

struct PurchasesBillingResult : BillingResult {
    std::vector<Purchase> Purchases;
};
struct AcknowledgePurchaseResult : BillingResult {};
struct ConsumePurchaseResult : BillingResult {
    std::string PurchaseToken;
};
struct QueryProductDetailsResult : BillingResult {
    std::vector<ProductDetails> ProductsDetailsList;
    std::vector<UnfetchedProductDetails> UnfetchedProductDetailsList;
};

// The subscription that a new one replaces.
struct SubscriptionUpdateParams {
    std::string OldPurchaseToken;
    ReplacementMode SubscriptionReplacementMode = ReplacementMode::UnknownReplacementMode;
};

struct BillingFlowParams {
    GooglePlay::AccountIdentifiers AccountIdentifiers;
    // What to buy. The same client must have described it before.
    std::vector<GooglePlay::ProductDetails> ProductDetails;
    // The offer of a subscription. Without one, the first offer is bought.
    std::optional<std::string> OfferToken;
    std::optional<SubscriptionUpdateParams> SubscriptionUpdateParameters;
};

}  // namespace Veltrano::Purchases::GooglePlay
