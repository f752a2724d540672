#pragma once

namespace Halcy::Payments {

using namespace Base;

// What the payments services tell about a purchase. Each purchase has a transaction there, and each transaction a
// ticket, which is its number.

// The answer to a request for a transaction. Without a ticket, none was opened.
struct Transaction {
    static constexpr auto Ok = "OK";
    static constexpr auto TransactionRejected = "TRANSACTION_REJECTED";
    static constexpr auto PurchaseUnavailable = "PURCHASE_UNAVAILABLE";

    std::string Status;
    std::optional<std::int64_t> TransactionTicket;
};
BOOST_DESCRIBE_STRUCT(Transaction, (), (Status, TransactionTicket))

// One item that was bought.
struct TransactionBundleInfo {
    std::int32_t SkuId = 0;
    std::int64_t Quantity = 0;
    double PaymentMultiplier = 0;
    double SaleDiscount = 0;
    std::int64_t QuantityWithoutDiscount = 0;
    bool Rewarded = false;
    JsonValue AdditionalData;
    JsonValue RewardResult;
};
BOOST_DESCRIBE_STRUCT(TransactionBundleInfo, (),
                      (SkuId, Quantity, PaymentMultiplier, SaleDiscount, QuantityWithoutDiscount, Rewarded,
                       AdditionalData, RewardResult))

// What the server has booked for the player.
struct TransactionDetails {
    std::int32_t TransactionSourceTypeId = 0;
    std::int32_t PaymentPageId = 0;
    std::int32_t PaymentOptionId = 0;
    std::int32_t PaymentPageTypeId = 0;
    std::int64_t PaymentPageAttributeId = 0;
    std::int64_t UserId = 0;
    double Cost = 0;
    std::int64_t SrPoints = 0;
    double TotalRewards = 0;
    bool Offer = false;
    OrderedMap<std::int32_t, TransactionBundleInfo> BundleDetails;
    std::vector<TransactionBundleInfo> SkuDetails;
};
BOOST_DESCRIBE_STRUCT(TransactionDetails, (),
                      (TransactionSourceTypeId, PaymentPageId, PaymentOptionId, PaymentPageTypeId,
                       PaymentPageAttributeId, UserId, Cost, SrPoints, TotalRewards, Offer, BundleDetails, SkuDetails))

struct TransactionInfo {
    std::int64_t TransactionTicket = 0;
    std::optional<Halcy::Payments::TransactionDetails> TransactionDetails;
};
BOOST_DESCRIBE_STRUCT(TransactionInfo, (), (TransactionTicket, TransactionDetails))

// The status of a transaction. The services may send other texts than these.
struct TransactionStatus {
    static constexpr auto Ok = "OK";
    static constexpr auto InProcess = "IN_PROCESS";
    static constexpr auto AlreadyProvided = "ALREADY_PROVIDED";
    static constexpr auto FulfilledExternally = "FULFILLED_EXTERNALLY";
    static constexpr auto TransactionNotFound = "TRANSACTION_NOT_FOUND";
    static constexpr auto ReceiptValidationFailed = "RECEIPT_VALIDATION_FAILED";
    static constexpr auto NativeTransactionDuplicated = "NATIVE_TRANSACTION_DUPLICATED";
    static constexpr auto TransactionRejected = "TRANSACTION_REJECTED";
    static constexpr auto RewardFailed = "REWARD_FAILED";
    static constexpr auto Pending = "PENDING";
    static constexpr auto UnexpectedError = "UNEXPECTED_ERROR";
    static constexpr auto AcknowledgedByUser = "ACKNOWLEDGED_BY_USER";

    std::string Status;
    std::optional<Halcy::Payments::TransactionInfo> TransactionInfo;
};
BOOST_DESCRIBE_STRUCT(TransactionStatus, (), (Status, TransactionInfo))

}  // namespace Halcy::Payments
