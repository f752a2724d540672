/*
 * Holds the plain records and codes that the listeners of SamsungStore.cpp hand to their callers.
 * An answer is a StoreResult with a list or a PurchasedInfo with at most one purchase, and both
 * carry an ErrorVo with the store's code. The item records share ItemVo and are described with
 * Boost.Describe, because ToRecord walks these descriptions and derives the name of the Java
 * getter from the member's name. Renaming a member therefore changes which Java method is called.
 */
#pragma once

#include "Libraries/Veltrano.Purchases/IAndroidRuntime.h"

// Products and purchases of Samsung's store. The members have the names that the store uses.
namespace Veltrano::Purchases::SamsungStore {

// Numbers from Java are cast to this type unchecked, so a value may match none of the names, -1014
// for example, and a switch needs a default case.
enum class ResponseCode : std::int32_t {
    IAP_ERROR_INVALID_ACCESS_TOKEN = -1015,
    IAP_ERROR_NOT_AVAILABLE_SHOP = -1013,
    IAP_ERROR_NOT_EXIST_LOCAL_PRICE = -1012,
    IAP_ERROR_CONNECT_TIMEOUT = -1011,
    IAP_ERROR_SOCKET_TIMEOUT = -1010,
    IAP_ERROR_IOEXCEPTION_ERROR = -1009,
    IAP_ERROR_NETWORK_NOT_AVAILABLE = -1008,
    IAP_ERROR_ITEM_GROUP_DOES_NOT_EXIST = -1007,
    IAP_ERROR_CONFIRM_INBOX = -1006,
    IAP_ERROR_PRODUCT_DOES_NOT_EXIST = -1005,
    IAP_ERROR_WHILE_RUNNING = -1004,
    IAP_ERROR_ALREADY_PURCHASED = -1003,
    IAP_ERROR_COMMON = -1002,
    IAP_ERROR_NEED_APP_UPGRADE = -1001,
    IAP_ERROR_INITIALIZATION = -1000,
    IAP_ERROR_NONE = 0,
    // The one code above zero: a test for negative codes alone would take a cancelled payment for
    // a success.
    IAP_PAYMENT_IS_CANCELED = 1,
};

enum class StatusCode : std::int32_t {
    Success = 0,
    InvalidPurchaseID = 1,
    FailedOrder = 2,
    NonConsumebleItem = 3,
    AlredyConsumed = 4,
    UnauthorizedUser = 5,
    UnexpectedServiceError = 9,
};

struct ErrorVo {
    // The type is written with its namespace because the member takes the same name, as StatusCode
    // does in ConsumeVo.
    SamsungStore::ResponseCode ErrorCode = ResponseCode::IAP_ERROR_NONE;
    std::string ErrorString;
    std::string ExtraString;
    bool IsShowDialog = false;
};

struct ConsumeVo {
    std::string PurchaseId;
    std::string StatusString;
    SamsungStore::StatusCode StatusCode = StatusCode::Success;
};

// The members that all items below have.
struct ItemVo {
    std::string ItemId;
    std::string ItemName;
    double ItemPrice = 0;
    std::string ItemPriceString;
    std::string CurrencyUnit;
    std::string CurrencyCode;
    std::string ItemDesc;
    std::string Type;
    bool IsConsumable = false;
};
// A new member has to be listed here too, or ToRecord passes it over and it keeps its default.
BOOST_DESCRIBE_STRUCT(ItemVo, (),
                      (ItemId, ItemName, ItemPrice, ItemPriceString, CurrencyUnit, CurrencyCode, ItemDesc, Type,
                       IsConsumable))

struct ProductVo : ItemVo {
    std::string ItemImageUrl;
    std::string ItemDownloadUrl;
    std::string FreeTrialPeriod;
    std::string SubscriptionDuration;
    std::string SubscriptionDurationMultiplier;
    std::string TieredPrice;
    std::string TieredPriceString;
    // Java gives this as text: "Y" becomes true and anything else false.
    bool TieredSubscriptionYN = false;
    std::string TieredSubscriptionDurationUnit;
    std::string TieredSubscriptionDurationMultiplier;
    std::string TieredSubscriptionCount;
    std::optional<UtcTime> ShowStartDate;
    std::optional<UtcTime> ShowEndDate;
};
// Naming ItemVo as the base links this description to the inherited members.
BOOST_DESCRIBE_STRUCT(ProductVo, (ItemVo),
                      (ItemImageUrl, ItemDownloadUrl, FreeTrialPeriod, SubscriptionDuration,
                       SubscriptionDurationMultiplier, TieredPrice, TieredPriceString, TieredSubscriptionYN,
                       TieredSubscriptionDurationUnit, TieredSubscriptionDurationMultiplier, TieredSubscriptionCount,
                       ShowStartDate, ShowEndDate))

struct OwnedProductVo : ItemVo {
    std::optional<UtcTime> SubscriptionEndDate;
    std::string PaymentId;
    std::string PurchaseId;
    std::optional<UtcTime> PurchaseDate;
    std::string PassThroughParam;
};
BOOST_DESCRIBE_STRUCT(OwnedProductVo, (ItemVo),
                      (SubscriptionEndDate, PaymentId, PurchaseId, PurchaseDate, PassThroughParam))

struct PurchaseVo : ItemVo {
    std::string PaymentId;
    std::string PurchaseId;
    std::optional<UtcTime> PurchaseDate;
    std::string VerifyUrl;
    std::string ItemImageUrl;
    std::string ItemDownloadUrl;
    std::string OrderId;
};
BOOST_DESCRIBE_STRUCT(PurchaseVo, (ItemVo),
                      (PaymentId, PurchaseId, PurchaseDate, VerifyUrl, ItemImageUrl, ItemDownloadUrl, OrderId))

template <class T>
struct StoreResult {
    ErrorVo ErrorInfo;
    std::vector<T> Results;
    bool WasProcessed = true;
};
using ConsumeResult = StoreResult<ConsumeVo>;
using OwnedProductResult = StoreResult<OwnedProductVo>;
using ProductInfoResult = StoreResult<ProductVo>;
struct PurchasedInfo {
    ErrorVo ErrorInfo;
    // Empty when the answer has no error object or no purchase, so check it before use.
    std::optional<PurchaseVo> Results;
    bool WasProcessed = true;
};

// Each of these makes a listener for one of the store's calls.
AwaitedListener<ConsumeResult> OnConsumePurchasedItemsListener(IAndroidRuntime& android);
AwaitedListener<OwnedProductResult> OnGetOwnedListListener(IAndroidRuntime& android);
AwaitedListener<ProductInfoResult> OnGetProductsDetailsListener(IAndroidRuntime& android);
AwaitedListener<PurchasedInfo> OnPaymentListener(IAndroidRuntime& android);

}  // namespace Veltrano::Purchases::SamsungStore
