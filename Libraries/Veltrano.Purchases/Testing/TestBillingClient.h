/*
 * Plays the part of Google Play's billing service in memory, so that tests can drive a purchase
 * step by step. The asynchronous calls are logged, take their result from Respond and work on the
 * lists in Products and Owned. Launching a purchase doesn't finish it: the test then calls Pay,
 * which adds to Owned and raises the update event, or Answer, which raises it with a result of the
 * test's choice.
 */
#pragma once

#include "Libraries/Veltrano.Purchases/IBillingClient.h"

namespace Veltrano::Purchases::GooglePlay {

// A store that behaves as the test says. Everything costs 4.99, and a purchase waits until the test answers:
//
//     auto purchase = flow->Service()->PurchaseAsync(product, {});
//     store->Pay();
struct TestBillingClient final : Object, IBillingClient {
    // The price is given twice, as text and in millionths: 4.99 * 1,000,000 = 4,990,000.
    static ProductDetails OneTimeProduct(std::string id) {
        return {.Name = "Coins",
                .ProductType = InAppProduct,
                .ProductId = std::move(id),
                .OneTimePurchaseOffer = OneTimePurchaseOfferDetails{"$4.99", 4'990'000, "USD"}};
    }
    // The token is made from the product's id, "token of coins" for example, so a test can predict
    // it and ConsumeAsync can find the purchase by it.
    static Purchase Paid(const std::string& productId) {
        return {.OriginalJson = "{\"productId\":\"" + productId + "\"}",
                .Products = {productId},
                .State = PurchaseState::Purchased,
                .PurchaseToken = "token of " + productId,
                .Signature = "signed"};
    }

    // Lets the player pay for the current purchase.
    void Pay() {
        // Needs an earlier LaunchBillingFlow with at least one product, since back() on an empty
        // list is undefined.
        Owned.push_back(Paid(Launched.back().ProductDetails.at(0).ProductId));
        // The purchase is owned before the event is raised, so a handler that queries or consumes
        // it right away finds it.
        Answer({}, {Owned.back()});
    }
    void Answer(BillingResult result, std::vector<Purchase> purchases = {}) {
        PurchasesBillingResult update;
        static_cast<BillingResult&>(update) = std::move(result);
        update.Purchases = std::move(purchases);
        Updated.Raise(update);
    }

    Event<PurchasesBillingResult>& PurchasesUpdated() override { return Updated; }
    GooglePlay::ConnectionState ConnectionState() const override { return State; }
    Task<BillingResult> StartConnection() override {
        Calls.emplace_back("connect");
        State = GooglePlay::ConnectionState::Connecting;
        auto result = co_await Respond<BillingResult>();
        State = result.IsOk() ? GooglePlay::ConnectionState::Connected : GooglePlay::ConnectionState::Disconnected;
        co_return result;
    }
    Task<PurchasesBillingResult> QueryPurchasesAsync(std::string productType) override {
        Calls.push_back("purchases " + productType);
        auto result = co_await Respond<PurchasesBillingResult>();
        for (const auto& purchase : Owned) {
            // A purchase counts as a subscription if a subscription in Products covers it. One
            // whose product isn't in Products is therefore listed with the one-time purchases.
            const auto isSubscription = std::ranges::any_of(Products, [&](const ProductDetails& product) {
                return product.ProductType == SubscriptionProduct && purchase.Covers(product.ProductId);
            });
            if (isSubscription == (productType == SubscriptionProduct)) {
                result.Purchases.push_back(purchase);
            }
        }
        co_return result;
    }
    BillingResult LaunchBillingFlow(BillingFlowParams billingParameters) override {
        // Stored before OnLaunch runs, so that OnLaunch may call Pay, which reads the last entry.
        // The update then arrives before this method returns.
        Launched.push_back(std::move(billingParameters));
        if (OnLaunch) {
            OnLaunch();
        }
        return Launch;
    }
    Task<AcknowledgePurchaseResult> AcknowledgePurchase(std::string purchaseToken) override {
        Calls.push_back("acknowledge " + purchaseToken);
        return Respond<AcknowledgePurchaseResult>();
    }
    Task<ConsumePurchaseResult> ConsumeAsync(std::string purchaseToken) override {
        Calls.push_back("consume " + purchaseToken);
        auto result = co_await Respond<ConsumePurchaseResult>();
        // A failed call leaves the purchase owned, so a test can have it tried again.
        if (result.IsOk()) {
            std::erase_if(Owned, [&](const Purchase& purchase) { return purchase.PurchaseToken == purchaseToken; });
        }
        co_return result;
    }
    Task<QueryProductDetailsResult> QueryProductDetailsAsync(std::vector<std::string> productIds,
                                                             std::string productType) override {
        Calls.push_back("products " + productType);
        auto result = co_await Respond<QueryProductDetailsResult>();
        for (const auto& product : Products) {
            if (product.ProductType == productType &&
                std::ranges::find(productIds, product.ProductId) != productIds.end()) {
                result.ProductsDetailsList.push_back(product);
            }
        }
        co_return result;
    }

    std::vector<ProductDetails> Products = {OneTimeProduct("coins")};
    std::vector<Purchase> Owned;
    GooglePlay::ConnectionState State = GooglePlay::ConnectionState::Disconnected;
    // The results of the next calls, in order. After these, all calls succeed.
    std::vector<BillingResponseCode> Codes;
    // LaunchBillingFlow returns this and takes nothing from Codes.
    BillingResult Launch;
    std::function<void()> OnLaunch;

    // The calls that were made.
    std::vector<std::string> Calls;
    std::vector<BillingFlowParams> Launched;
    Event<PurchasesBillingResult> Updated;

private:
    template <class TResult>
    Task<TResult> Respond() {
        TResult result;
        // Each call uses up one code. With two codes set, StartConnection takes the first, a query
        // after it takes the second, and later calls keep the default result.
        if (!Codes.empty()) {
            result.ResponseCode = Codes.front();
            result.DebugMessage = "The test says so.";
            Codes.erase(Codes.begin());
        }
        return ReadyTask(std::move(result));
    }
};

}  // namespace Veltrano::Purchases::GooglePlay
