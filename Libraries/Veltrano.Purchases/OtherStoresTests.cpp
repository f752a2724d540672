/*
 * Checks how answers of three other libraries turn into plain values. A test builds a listener,
 * lets the fake Android call it by name with made-up Java objects, and reads the listener's task.
 * Most listeners here serve a single request, while the Amazon one is shared by its requests and
 * sorts the answers by request id.
 */
#include <gmock/gmock.h>

#include "Libraries/Veltrano.Purchases/AmazonPurchasingListener.h"
#include "Libraries/Veltrano.Purchases/KvarnSdk.h"
#include "Libraries/Veltrano.Purchases/SamsungStore.h"
#include "Libraries/Veltrano.Purchases/Testing/TestAndroid.h"

namespace Veltrano::Purchases {

using testing::ElementsAre;

// Needs a finished task, which holds here because Notify calls the listener before it returns.
template <class T>
static T ValueOf(const Task<T>& task) {
    return Outcome<T>(task.State()).Value();
}

TEST(SamsungStoreTests, ItsRecordsAreReadByName) {
    using namespace SamsungStore;
    TestAndroid android;
    const auto error = MakeJavaObject({{"getErrorCode", -1003}, {"getErrorDetailsString", std::string("more")}});
    // Price and flag are boxed, so they are read through doubleValue and booleanValue. A
    // lower-case y isn't taken for a yes, and the end date isn't a date, so it stays empty.
    const auto product = MakeJavaObject({{"getItemId", std::string("coins")},
                                         {"getItemPrice", MakeJavaObject({{"doubleValue", 4.99}})},
                                         {"getIsConsumable", MakeJavaObject({{"booleanValue", true}})},
                                         {"getSubscriptionDurationUnit", std::string("MONTH")},
                                         {"getTieredSubscriptionYN", std::string("y")},
                                         {"getShowStartDate", std::string("2026-01-05 08:00:00")},
                                         {"getShowEndDate", std::string("never")}});
    const auto products = OnGetProductsDetailsListener(android);
    android.Notify("OnGetProductsDetailsListener", "onGetProducts", {error, MakeJavaList({product})});
    const auto result = ValueOf(products.Answer);
    EXPECT_EQ(result.ErrorInfo.ErrorCode, ResponseCode::IAP_ERROR_ALREADY_PURCHASED);
    EXPECT_EQ(result.ErrorInfo.ExtraString, "more");
    const auto& read = result.Results.at(0);
    EXPECT_EQ(read.ItemId, "coins");
    EXPECT_EQ(read.ItemPrice, 4.99);
    EXPECT_TRUE(read.IsConsumable && !read.TieredSubscriptionYN);
    EXPECT_EQ(read.SubscriptionDuration, "MONTH");
    // The text has no time zone and is read as UTC.
    EXPECT_EQ(read.ShowStartDate, UtcTime(Seconds(1'767'600'000)));
    EXPECT_FALSE(read.ShowEndDate);

    const auto payment = OnPaymentListener(android);
    // WasProcessed tells that an answer has come, which holds without a payment object too.
    android.Notify("OnPaymentListener", "onPayment", {error, JavaObject()});
    EXPECT_TRUE(ValueOf(payment.Answer).WasProcessed && !ValueOf(payment.Answer).Results);
    const auto consumed = OnConsumePurchasedItemsListener(android);
    android.Notify("OnConsumePurchasedItemsListener", "onConsumePurchasedItems",
                   {error, MakeJavaList({MakeJavaObject({{"getStatusCode", 4}})})});
    EXPECT_EQ(ValueOf(consumed.Answer).Results.at(0).StatusCode, StatusCode::AlredyConsumed);
    const auto owned = OnGetOwnedListListener(android);
    // Without an error object the list is ignored, although it holds a product.
    android.Notify("OnGetOwnedListListener", "onGetOwnedProducts", {JavaObject(), MakeJavaList({product})});
    EXPECT_TRUE(ValueOf(owned.Answer).Results.empty());
}

namespace {

// Takes both roles, logger and browser listener, so that the tests below can share it.
struct Log final : IPurchasesLogger, Kvarn::IKvarnWidgetListener {
    void LogDebug(const std::string& message) override { Lines.push_back(message); }
    void OnBeforeExternalBrowserOpened(const std::string& reason) override { Lines.push_back("opens for " + reason); }
    void OnAfterExternalBrowserClosed() override { Lines.emplace_back("closed"); }
    std::vector<std::string> Lines;
};

}  // namespace

TEST(AmazonPurchasingListenerTests, AnswersGoToWhoAskedForThem) {
    const auto android = Make<TestAndroid>();
    const auto log = std::make_shared<Log>();
    const auto listener = Make<Amazon::PurchasingListener>(android, log);
    listener->MakeListener();
    const auto answer = [&](const std::string& id) {
        // The id is the text of a separate object. The response's own text, Receipt, must not get
        // into the log.
        const auto response = MakeJavaObject(
            {{"getRequestId", MakeJavaObject({{"toString", id}})}, {"toString", std::string("Receipt")}});
        android->Notify("PurchasingListener", "onPurchaseResponse", {response});
        return response;
    };
    CancellationSource caller;
    // Two callers wait for the same id, and one answer has to serve both.
    const auto first = listener->GetResponseAsync("1", {});
    const auto again = listener->GetResponseAsync("1", {});
    // Cancelling frees this caller at once. The answer to 2 that still comes doesn't count as
    // unexpected, so it leaves just the usual line in the log.
    const auto cancelled = listener->GetResponseAsync("2", caller.Token());
    caller.Cancel();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    const auto response = answer("1");
    EXPECT_EQ(ValueOf(first), response);
    EXPECT_EQ(ValueOf(again), response);
    answer("2");
    EXPECT_THAT(log->Lines, ElementsAre("onPurchaseResponse() called", "onPurchaseResponse() called"));
    // Request 1 has been answered already, so this second answer finds nobody waiting.
    answer("1");
    EXPECT_EQ(log->Lines.back(), "Unexpected response received. 1") << "Receipts are nobody's business.";
}

TEST(KvarnSdkTests, AnswersAreConvertedByTheirType) {
    TestAndroid android;
    const auto converter = Make<Kvarn::ResponseConverter>();
    // No conversion to int was added, and that is an error even for a null object.
    EXPECT_THROW(converter->Convert<int>(nullptr), NotSupportedError);
    converter->Add<std::string>([](const JavaObject& object) { return object->Call<std::string>("getId"); });
    const auto object = MakeJavaObject({{"getId", std::string("7")}});
    const auto plain = Kvarn::ResponseHandler<std::string>(android, converter);
    android.Notify("KvarnSDK$ResponseHandler", "onResponse", {object});
    EXPECT_EQ(ValueOf(plain.Answer), "7");
    // This handler takes no converter and hands on the Java object itself.
    const auto sdk = Kvarn::HandlerV2(android);
    android.Notify("KvarnSDK$CreateHandlerV2", "onCreate", {object});
    EXPECT_EQ(ValueOf(sdk.Answer), object);

    const auto log = std::make_shared<Log>();
    const auto browsing = Kvarn::ResponseHandlerEx<std::string>(android, converter, log);
    const auto notify = [&](std::string_view method, std::vector<JavaValue> arguments) {
        android.Notify("KvarnSDK$ResponseHandlerEx", method, std::move(arguments));
    };
    // The browser events go to the listener and leave the task open, until onResponse completes
    // it.
    notify("onBeforeExternalBrowserOpened", {std::string("a card")});
    notify("onAfterExternalBrowserClosed", {});
    notify("onResponse", {object});
    EXPECT_THAT(log->Lines, ElementsAre("opens for a card", "closed"));
    EXPECT_EQ(ValueOf(browsing.Answer), "7");
}

}  // namespace Veltrano::Purchases
