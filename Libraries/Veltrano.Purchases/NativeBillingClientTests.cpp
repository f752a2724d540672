/*
 * Plays the store against the client. Java objects are fakes that answer from a table of method
 * names and note what is called on them, and Notify acts as the store's callback on the listener
 * of the given name. So a test starts a request, decides when and with what the store answers, and
 * then looks at the task, the state and the noted calls. Query also fills the client's product
 * objects, without which nothing can be bought.
 */
#include "Libraries/Veltrano.Purchases/NativeBillingClient.h"

#include <gmock/gmock.h>

#include "Libraries/Veltrano.Purchases/Testing/TestAndroid.h"

namespace Veltrano::Purchases::GooglePlay {

using testing::ElementsAre;

class NativeBillingClientTests : public testing::Test {
protected:
    // 0 is success. The message is the same for all codes, so a test can see whether it was passed
    // on.
    static JavaObject Result(int code = 0) {
        return MakeJavaObject({{"getResponseCode", code}, {"getDebugMessage", std::string("why")}});
    }
    // The one phase serves both as the one-time offer and as the subscription's price, 4'990'000
    // micros being 4.99. getOfferId isn't in the table and the phase list ends with null, so the
    // conversion has to cope with both. The id given last is the name that appears in the noted
    // calls, as in a().
    static JavaObject Product(const std::string& id, const std::string& type = InAppProduct) {
        const auto phase = MakeJavaObject(
            {{"getPriceAmountMicros", std::int64_t{4'990'000}}, {"getBillingPeriod", std::string("P1M")}});
        const auto offer = MakeJavaObject(
            {{"getOfferToken", std::string("plan")},
             {"getPricingPhases", MakeJavaObject({{"getPricingPhaseList", MakeJavaList({phase, nullptr})}})}});
        return MakeJavaObject({{"getProductId", id},
                               {"getProductType", type},
                               {"getOneTimePurchaseOfferDetails", phase},
                               {"getSubscriptionOfferDetails", MakeJavaList({offer})}},
                              id);
    }
    // Asks for the in-app products a and b whatever the answer will hold, so the two can differ.
    // The value can be read at once, since Notify finishes the task before it returns.
    QueryProductDetailsResult Query(const std::vector<JavaObject>& products,
                                    const std::vector<JavaObject>& unknown = {}) {
        auto answer = _client->QueryProductDetailsAsync({"a", "b"}, InAppProduct);
        _android->Notify("ProductDetailsResponseListener", "onProductDetailsResponse",
                         {Result(), MakeJavaObject({{"getProductDetailsList", MakeJavaList(products)},
                                                    {"getUnfetchedProductList", MakeJavaList(unknown)}})});
        return Outcome(answer.State()).Value();
    }
    // The latest call to the store's client.
    std::string Asked() { return _store->Called.back(); }

    const Ref<TestAndroid> _android = Make<TestAndroid>();
    const Ref<TestJavaObject> _store = std::make_shared<TestJavaObject>();
    // Members are initialised in the order of declaration, so _android and _store have to stand
    // above. The store is registered before Make, because Created looks it up at once. It acts as
    // builder and client in one, which is why its list holds setListener as well as endConnection.
    const Ref<NativeBillingClient> _client = [this] {
        _android->Objects["BillingClient"] = _store;
        return Make<NativeBillingClient>(_android,
                                         BillingClientBuilderParameters{{BillingProgram::ExternalOffer}, true});
    }();
};

TEST_F(NativeBillingClientTests, ConnectsUntilItIsClosed) {
    // Follows the order of the calls in Created. A listener is printed as null.
    EXPECT_THAT(_store->Called,
                ElementsAre("setListener null", "enablePendingPurchases PendingPurchasesParams(enableOneTimeProducts)",
                            "enableBillingProgram 3", "enableAutoServiceReconnection"));
    auto connection = _client->StartConnection();
    EXPECT_EQ(_client->ConnectionState(), ConnectionState::Connecting);
    // A refused setup still completes the task normally and leaves a state from which the second
    // StartConnection can succeed.
    _android->Notify("BillingClientStateListener", "onBillingSetupFinished", {Result(3)});
    EXPECT_EQ(Outcome(connection.State()).Value().ResponseCode, BillingResponseCode::BillingUnavailable);
    EXPECT_EQ(_client->ConnectionState(), ConnectionState::Disconnected);
    connection = _client->StartConnection();
    _android->Notify("BillingClientStateListener", "onBillingSetupFinished", {Result()});
    EXPECT_EQ(_client->ConnectionState(), ConnectionState::Connected);
    _android->Notify("BillingClientStateListener", "onBillingServiceDisconnected", {});
    EXPECT_EQ(_client->ConnectionState(), ConnectionState::Disconnected);

    int updates = 0;
    const auto updated = _client->PurchasesUpdated().Subscribe([&](const auto&) { updates++; });
    _android->Notify("PurchasesUpdatedListener", "onPurchasesUpdated", {Result(), JavaObject()});
    _client->Dispose();
    // Both callbacks come after Dispose. The update isn't counted, and the successful setup
    // doesn't bring the client back from Closed.
    _android->Notify("PurchasesUpdatedListener", "onPurchasesUpdated", {Result(), JavaObject()});
    _android->Notify("BillingClientStateListener", "onBillingSetupFinished", {Result()});
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(_client->ConnectionState(), ConnectionState::Closed);
    EXPECT_EQ(Outcome(_client->StartConnection().State()).Value().ResponseCode, BillingResponseCode::DeveloperError);
    // endConnection is still the last call, so the StartConnection above was answered without
    // asking the store.
    EXPECT_EQ(Asked(), "endConnection");
    EXPECT_THROW((void)_client->QueryPurchasesAsync(InAppProduct), InvalidOperationError);
}

// If it were ignored, a purchase that waits for the answer would never end.
TEST_F(NativeBillingClientTests, AnAnswerThatCannotBeReadIsAFailure) {
    const auto broken = std::make_shared<TestJavaObject>();
    // A call of the method named in Broken throws.
    broken->Broken = "getResponseCode";
    const auto connection = _client->StartConnection();
    _android->Notify("BillingClientStateListener", "onBillingSetupFinished", {JavaObject(broken)});
    EXPECT_EQ(connection.Status(), TaskStatus::Failed);
    EXPECT_EQ(_client->ConnectionState(), ConnectionState::Disconnected);
    const auto purchases = _client->QueryPurchasesAsync(InAppProduct);
    _android->Notify("PurchasesResponseListener", "onQueryPurchasesResponse", {JavaObject(broken), JavaObject()});
    EXPECT_EQ(purchases.Status(), TaskStatus::Failed);
    std::vector<BillingResponseCode> updates;
    const auto updated =
        _client->PurchasesUpdated().Subscribe([&](const auto& update) { updates.push_back(update.ResponseCode); });
    // A purchase update has no task that could fail, so the error goes to the subscribers as a
    // result with the code Error.
    _android->Notify("PurchasesUpdatedListener", "onPurchasesUpdated", {JavaObject(broken), JavaObject()});
    EXPECT_THAT(updates, ElementsAre(BillingResponseCode::Error));

    // The connection breaks before the setup has finished, so this callback has to end the task.
    const auto lost = _client->StartConnection();
    _android->Notify("BillingClientStateListener", "onBillingServiceDisconnected", {});
    ASSERT_TRUE(lost.IsFinished());
    EXPECT_EQ(Outcome(lost.State()).Value().ResponseCode, BillingResponseCode::ServiceDisconnected);

    // Here the call itself throws, so there is no task and the exception reaches the caller. The
    // state has passed through Connecting and must be back at Disconnected.
    _store->Broken = "startConnection";
    EXPECT_THROW((void)_client->StartConnection(), InvalidOperationError);
    EXPECT_EQ(_client->ConnectionState(), ConnectionState::Disconnected);
}

TEST_F(NativeBillingClientTests, SellsWhatTheStoreHasDescribed) {
    // Three entries go in and two come out, as the null is skipped. b comes back as unknown with
    // status 3, so the client holds objects for a and plan.
    const auto result = Query({Product("a"), nullptr, Product("plan", SubscriptionProduct)},
                              {MakeJavaObject({{"getProductId", std::string("b")}, {"getStatusCode", 3}})});
    EXPECT_EQ(Asked(),
              "queryProductDetailsAsync QueryProductDetailsParams(setProductList ArrayList("
              "add Product(setProductId 'a', setProductType 'inapp'), "
              "add Product(setProductId 'b', setProductType 'inapp'))) null");
    ASSERT_EQ(result.ProductsDetailsList.size(), 2u);
    EXPECT_EQ(result.ProductsDetailsList[0].OneTimePurchaseOffer->PriceAmountMicros, 4'990'000);
    const auto& offer = result.ProductsDetailsList[1].SubscriptionOfferDetailsList.at(0);
    EXPECT_FALSE(offer.OfferId);
    EXPECT_EQ(offer.PricingPhases.at(0).BillingPeriod, "P1M");
    EXPECT_EQ(result.UnfetchedProductDetailsList.at(0).StatusCode, ProductStatusCode::ProductNotFound);

    // Known sets what the named method returns, here code 1, UserCanceled.
    _store->Known["launchBillingFlow"] = Result(1);
    // The update parameters stay set for both purchases. The one-time product a must be launched
    // without them and without an offer token.
    BillingFlowParams flow{.ProductDetails = {result.ProductsDetailsList[0]},
                           .SubscriptionUpdateParameters = {{"old", ReplacementMode::ChargeFullPrice}}};
    const auto launched = [&] {
        EXPECT_EQ(_client->LaunchBillingFlow(flow).ResponseCode, BillingResponseCode::UserCanceled);
        return Asked();
    };
    EXPECT_EQ(launched(),
              "launchBillingFlow activity() BillingFlowParams(setProductDetailsParamsList "
              "ArrayList(add ProductDetailsParams(setProductDetails a())))");
    // Now the product is a subscription, so the token of its first offer and the update with mode
    // 5 appear. The account id is sent, the empty profile id isn't.
    flow.ProductDetails = {result.ProductsDetailsList[1]};
    flow.AccountIdentifiers.ObfuscatedAccountId = "who";
    EXPECT_EQ(launched(),
              "launchBillingFlow activity() BillingFlowParams(setObfuscatedAccountId 'who', "
              "setProductDetailsParamsList ArrayList(add ProductDetailsParams(setProductDetails plan(), "
              "setOfferToken 'plan')), setSubscriptionUpdateParams SubscriptionUpdateParams("
              "setOldPurchaseToken 'old', setSubscriptionReplacementMode 5))");
    // b was asked for but not described by the store, so no object is found and the flow isn't
    // launched.
    flow.ProductDetails[0].ProductId = "b";
    EXPECT_EQ(_client->LaunchBillingFlow(flow).ResponseCode, BillingResponseCode::ItemUnavailable);
}

TEST_F(NativeBillingClientTests, ListsAndFinishesPurchases) {
    const auto purchases = _client->QueryPurchasesAsync(InAppProduct);
    EXPECT_EQ(Asked(), "queryPurchasesAsync QueryPurchasesParams(setProductType 'inapp') null");
    const auto products = MakeJavaObject({{"toArray", std::vector<std::string>{"a"}}});
    _android->Notify(
        "PurchasesResponseListener", "onQueryPurchasesResponse",
        {Result(),
         MakeJavaList({MakeJavaObject(
             {{"getProducts", products}, {"getPurchaseState", 2}, {"getOriginalJson", std::string("{}")}})})});
    const auto purchase = Outcome(purchases.State()).Value().Purchases.at(0);
    EXPECT_TRUE(purchase.Covers("a"));
    EXPECT_EQ(purchase.State, PurchaseState::Pending);

    const auto consumed = _client->ConsumeAsync("t");
    // Code 8 is a failure, and the token is handed on all the same.
    _android->Notify("ConsumeResponseListener", "onConsumeResponse", {Result(8), std::string("t")});
    // Only the first answer counts.
    _android->Notify("ConsumeResponseListener", "onConsumeResponse", {Result(), std::string("u")});
    EXPECT_EQ(Outcome(consumed.State()).Value().PurchaseToken, "t");
    const auto acknowledged = _client->AcknowledgePurchase("t");
    _android->Notify("AcknowledgePurchaseResponseListener", "onAcknowledgePurchaseResponse", {Result()});
    EXPECT_TRUE(Outcome(acknowledged.State()).Value().IsOk());
}

TEST_F(NativeBillingClientTests, ReferencesToAndroidAreReleased) {
    Query({Product("a")});
    // Counted after one query, when the client already holds product a. The next ten replace that
    // object, so a single object left behind by each would raise the count by ten.
    const auto before = TestJavaObject::Live;
    for (int i = 0; i < 10; i++) {
        Query({Product("a")});
    }
    EXPECT_EQ(TestJavaObject::Live, before);
    _client->Dispose();
    EXPECT_EQ(TestJavaObject::Live, 2) << "The test's own: the store and the activity.";

    GoogleBillingClient holder(_android);
    // first is kept until the end, so its address can't be reused and the comparison after Dispose
    // is between two living clients.
    const auto first = holder.BillingClient({});
    EXPECT_EQ(holder.BillingClient({}), first);
    holder.Dispose();
    EXPECT_NE(holder.BillingClient({}), first);
    holder.Dispose();
}

TEST_F(NativeBillingClientTests, OtherAnswersOfTheLibraryAreUnderstood) {
    // The listener is built as an argument, thus before Notify looks for it by name.
    const auto answer = [&](auto listener, const char* name, const char* method, std::vector<JavaValue> arguments) {
        _android->Notify(name, method, std::move(arguments));
        return Outcome(listener.Answer.State()).Value();
    };
    const auto configuration = [&](const JavaObject& object) {
        return answer(BillingConfigResponseListener(*_android), "BillingConfigResponseListener",
                      "onBillingConfigResponse", {Result(), object})
            .CountryCode;
    };
    EXPECT_EQ(configuration(MakeJavaObject({{"getCountryCode", std::string("DE")}})), "DE");
    EXPECT_FALSE(configuration(nullptr));

    const auto details = MakeJavaObject({{"getBillingProgram", 3}, {"getExternalTransactionToken", std::string("x")}});
    // The program is read even though the code is 2.
    EXPECT_EQ(answer(BillingProgramAvailabilityListener(*_android), "BillingProgramAvailabilityListener",
                     "onBillingProgramAvailabilityResponse", {Result(2), details})
                  .BillingProgram,
              BillingProgram::ExternalOffer);
    // Reports a code with an object, and returns the token and the message that arrive.
    const auto reported = [&](int code, const JavaObject& object) {
        const auto result =
            answer(BillingProgramReportingDetailsListener(*_android), "BillingProgramReportingDetailsListener",
                   "onCreateBillingProgramReportingDetailsResponse", {Result(code), object});
        return result.ExternalTransactionToken + "," + result.DebugMessage;
    };
    // The token needs both code 0 and an object. With code 2 the object is ignored, and with code
    // 0 but no object there is nothing to read: both give an empty token and the store's message.
    EXPECT_EQ(reported(0, details), "x,");
    EXPECT_EQ(reported(2, details), ",why");
    EXPECT_EQ(reported(0, nullptr), ",why");
    EXPECT_EQ(answer(LaunchExternalLinkResponseListener(*_android), "LaunchExternalLinkResponseListener",
                     "onLaunchExternalLinkResponse", {Result(1)})
                  .ResponseCode,
              BillingResponseCode::UserCanceled);
}

}  // namespace Veltrano::Purchases::GooglePlay
