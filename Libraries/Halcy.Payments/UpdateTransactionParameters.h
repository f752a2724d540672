/*
 * Carries a store's proof of a payment to the request that reports it. Code that holds a proof
 * through the base type calls ApplyPlatformSpecificParameters, and the store's type appends its
 * own name and value pairs to the given fields. The overrides leave out the base's members, so
 * whoever builds the request has to deal with these separately. The members are plain data without
 * checks: fill them before the call, because an empty text is appended like any other.
 */
#pragma once

#include "Libraries/Halcy.Payments/PaymentsApiBase.h"

namespace Halcy::Payments {

// The ways to pay, by the numbers that the receipt services use.
enum class PaymentMethod : std::int32_t {
    Facebook = 1,
    PayPal = 2,
    FbCreditGift = 3,
    Offer = 4,
    Apple = 5,
    AppleIPad = 6,
    GooglePlus = 7,
    Android = 8,
    Mobage = 9,
    Odnoklassniki = 10,
    Flurry = 11,
    AmazonAppStore = 12,
    Spil = 13,
    MM = 14,
    Votes = 15,
    YahooGames = 16,
    TrialPay = 17,
    MicrosoftAppStore = 18,
    Optimal = 19,
    Stripe = 20,
    Appland = 22,
    Kvarn = 22,
    Samsung = 30,
    FacebookInstantGames = 41,
};

// A store's proof of a payment. Each store's type adds members.
struct UpdateTransactionParameters {
    virtual ~UpdateTransactionParameters() = default;
    // Implementations only append, so fields that are already in the list stay, and a name that is
    // there already would come twice.
    virtual void ApplyPlatformSpecificParameters(Fields& fields) const = 0;

    // The type is written with its namespace because the member has the same name and hides it.
    // The default is 0, which is no enumerator, so the method has to be set unless the store's
    // type does it.
    Payments::PaymentMethod PaymentMethod{};
    std::optional<std::int32_t> PaymentTypeId;
    std::optional<std::int64_t> TransactionTicket;
    // Whether the purchase was interrupted and is now being recovered.
    bool Recovery = false;
};

struct GooglePaymentUpdateTransactionParameters final : UpdateTransactionParameters {
    void ApplyPlatformSpecificParameters(Fields& fields) const override {
        fields.emplace_back("signedData", SignedData);
        fields.emplace_back("signature", Signature);
    }
    // The store's data, unchanged, or the signature wouldn't fit.
    std::string SignedData;
    std::string Signature;
};

struct ApplePaymentUpdateTransactionParameters final : UpdateTransactionParameters {
    void ApplyPlatformSpecificParameters(Fields& fields) const override {
        fields.emplace_back("nativeTransactionId", NativeTransactionId);
        fields.emplace_back("receiptData", ReceiptData);
        fields.emplace_back("originalTransactionId", OriginalTransactionId);
    }
    std::string NativeTransactionId;
    std::string ReceiptData;
    std::string OriginalTransactionId;
};

struct AmazonPaymentUpdateTransactionParameters final : UpdateTransactionParameters {
    void ApplyPlatformSpecificParameters(Fields& fields) const override {
        fields.emplace_back("amazonUserId", AmazonUserId);
        fields.emplace_back("token", Token);
    }
    std::string AmazonUserId;
    std::string Token;
};

struct FacebookPaymentUpdateTransactionParameters final : UpdateTransactionParameters {
    void ApplyPlatformSpecificParameters(Fields& fields) const override {
        fields.emplace_back("signedRequest", SignedRequest);
        fields.emplace_back("subscriptionId", SubscriptionId);
    }
    std::string SignedRequest;
    std::string SubscriptionId;
};

// Appends the same field names as the Google type, so the fields alone don't tell the two stores
// apart.
struct KvarnPaymentUpdateTransactionParameters final : UpdateTransactionParameters {
    void ApplyPlatformSpecificParameters(Fields& fields) const override {
        fields.emplace_back("signedData", SignedData);
        fields.emplace_back("signature", Signature);
    }
    std::string SignedData;
    std::string Signature;
};

struct SamsungUpdateTransactionParameters final : UpdateTransactionParameters {
    // Sets the method itself, so callers needn't. A base member can't be set in the initializer
    // list, hence the assignment in the body.
    SamsungUpdateTransactionParameters() { PaymentMethod = Payments::PaymentMethod::Samsung; }
    void ApplyPlatformSpecificParameters(Fields& fields) const override {
        // The field's name ends in a capital "ID", unlike the member's.
        fields.emplace_back("purchaseID", PurchaseId);
    }
    std::string PurchaseId;
};

struct FakeUpdateTransactionParameters final : UpdateTransactionParameters {
    // A value for Action, which starts out empty and isn't set to this by itself.
    static constexpr auto SuccessAction = "success";
    void ApplyPlatformSpecificParameters(Fields& fields) const override { fields.emplace_back("action", Action); }
    std::string Action;
};

}  // namespace Halcy::Payments
