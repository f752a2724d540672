#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Base/Testing/TestServer.h"
#include "Base/Uri.h"
#include "Libraries/Halcy.Payments/AndroidPaymentsApiService.h"
#include "Libraries/Halcy.Payments/OtherStoresApiServices.h"
#include "Libraries/Halcy.Payments/SubscriptionPaymentApiService.h"
#include "Libraries/Halcy.Payments/TransactionsApiService.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Halcy::Payments {

using testing::ElementsAre;
using testing::StartsWith;

class PaymentsApiTests : public testing::Test {
protected:
    ~PaymentsApiTests() override { _http->Dispose(); }

    // The last request, as "POST /path?query body".
    std::string Sent() {
        const auto call = _server.TakeCalls().at(0);
        std::string text = call->Method + " " + call->Path;
        if (!call->Query.empty()) {
            text += "?" + EncodeFields(call->Query);
        }
        return call->Body.empty() ? text : text + " " + call->Body;
    }
    template <class T>
    T Answered(Task<T> call) {
        return Settle(call).Value();
    }

    TestServer _server;
    const Ref<IHttpService> _http = HttpServiceBuilder(_server.Clock, _server.Clock).Build();
    // Ends with two "/", which the clients have to remove.
    const std::string _gateway = _server.Address("/gate//");
    const Ref<TransactionsApiService> _transactions = Make<TransactionsApiService>(_gateway, _http);
};

TEST_F(PaymentsApiTests, TransactionsAreAskedForAsTheServiceKnowsThem) {
    // A double can't hold this number exactly.
    constexpr std::int64_t ticket = 9'007'199'254'740'993;
    const std::string path = "/gate/transaction-service/public/transaction/";
    const HttpAnswer created{.Body =
                                 R"({"resultCode":7,"result":{"status":"OK","transactionTicket":9007199254740993}})"};

    _server.Answer(created);
    EXPECT_EQ(Answered(_transactions->CreateTransactionAsync(123, std::nullopt, std::nullopt, {})).TransactionTicket,
              ticket);
    EXPECT_EQ(Sent(), "POST " + path + "create apiVersion=3.0&pageAttributeId=123");
    _server.Answer(created);
    Answered(_transactions->CreateTransactionAsync(123, 4, 5, {}));
    EXPECT_EQ(
        Sent(),
        "POST " + path + "create apiVersion=3.0&pageAttributeId=123&transactionSourceTypeId=4&chosenPaymentMethodId=5");
    _server.Answer(created);
    Answered(_transactions->CreateTransactionAsync(CreateTransactionParameters::ForPageAttribute(ticket), {}));
    EXPECT_EQ(Sent(), "POST " + path + "create/v4 " + R"({"purchaseSource":"HALCY_PPS",)" +
                          R"("purchaseSourceRequestParams":{"pageAttributeId":9007199254740993}})");

    _server.Answer({.Body = R"({"result":{"status":"OK"}})"});
    const auto status = Answered(_transactions->GetTransactionStatusAsync(ticket, {}));
    EXPECT_EQ(status.Status, TransactionStatus::Ok);
    EXPECT_FALSE(status.TransactionInfo);
    EXPECT_EQ(Sent(), "GET " + path + "9007199254740993/status?apiVersion=3.0");
    _server.Answer({.Body = "anything"});
    Answered(_transactions->AcknowledgeTransactionAsync(7, {}));
    EXPECT_EQ(Sent(), "POST " + path + "7/client/acknowledge?apiVersion=3.0");
    _server.Answer({});
    Answered(_transactions->CancelTransactionAsync(7, {}));
    EXPECT_EQ(Sent(), "POST " + path + "status/cancel apiVersion=3.0&transactionTicket=7&clientCancelReasonId=1");

    _server.Answer({.Body = R"({"result":{"status":"OK","transactionInfo":{"transactionTicket":7,"transactionDetails":
        {"skuDetails":null,"bundleDetails":{"3":{"skuId":15430001,"quantity":500}}}}}})"});
    const auto settled = Answered(Make<InternalPurchaseApiService>(_gateway, _http)->UpdateTransactionAsync(7, {}));
    EXPECT_EQ(settled.TransactionInfo->TransactionDetails->BundleDetails.at(3).Quantity, 500);
    EXPECT_EQ(Sent(), "POST /gate/ips-api/public/v2/transaction/update?transactionTicket=7");
}

TEST_F(PaymentsApiTests, AnAnswerWithoutAResultIsNoAnswer) {
    for (const auto* body : {"", "null", "[]", "{}", R"({"resultCode":0,"result":null})", "<html>"}) {
        _server.Answer({.Body = body});
        const auto error = Settle(_transactions->GetTransactionStatusAsync(7, {})).Error();
        ASSERT_TRUE(As<InvalidApiResponseException>(error)) << body;
        EXPECT_EQ(As<Exception>(error)->Message(), "Failed to parse result.");
    }
    _server.Answer({.Status = 204});
    EXPECT_THROW(Settle(_transactions->AcknowledgeTransactionAsync(7, {})).Rethrow(), ApiResponseException);
    _server.Answer({.IsCut = true});
    EXPECT_THROW(Settle(_transactions->GetTransactionStatusAsync(7, {})).Rethrow(), NoApiResponseException);
}

TEST_F(PaymentsApiTests, ReceiptsTellTheirStoresProof) {
    const HttpAnswer ok{.Body = R"({"result":{"status":"OK"}})"};
    const auto android = Make<Android::AndroidPaymentsApiService>(_gateway, _http);
    GooglePaymentUpdateTransactionParameters receipt;
    receipt.PaymentMethod = PaymentMethod::Android;
    receipt.SignedData = "{\"a\": 1}";
    receipt.Signature = "x+/=";
    receipt.TransactionTicket = 42;
    _server.Answer(ok);
    Answered(
        android->UpdateTransactionAsync(std::make_shared<const GooglePaymentUpdateTransactionParameters>(receipt), {}));
    EXPECT_EQ(Sent(),
              "POST /gate/android-api/transaction/update apiVersion=3.0&recovery=False&paymentMethodId=8&"
              "signedData=%7B%22a%22%3A%201%7D&signature=x%2B%2F%3D&transactionTicket=42");

    // Now the same receipt as JSON, of an interrupted purchase.
    receipt.TransactionTicket.reset();
    receipt.Recovery = true;
    _server.Answer(ok);
    Answered(
        Make<JsonUpdateTransactionApiService>(_gateway, _http)
            ->UpdateTransactionAsync(std::make_shared<const GooglePaymentUpdateTransactionParameters>(receipt), {}));
    EXPECT_EQ(Sent(), R"(POST /gate/update {"apiVersion":"3.0","recovery":"True","paymentMethodId":"8",)"
                      R"("signedData":"{\"a\": 1}","signature":"x+/="})");

    const auto fakes = Make<FakeUpdateTransactionApiService>(_gateway, _http);
    EXPECT_THROW((void)fakes->UpdateTransactionAsync(std::make_shared<FakeUpdateTransactionParameters>(), {}),
                 ArgumentError);
    receipt.TransactionTicket = 42;
    _server.Answer(ok);
    Answered(
        fakes->UpdateTransactionAsync(std::make_shared<const GooglePaymentUpdateTransactionParameters>(receipt), {}));
    EXPECT_THAT(Sent(), testing::EndsWith("/fakeUpdate transactionTicket=42&action=success"));

    // This service lies beside the gateway.
    _server.Answer({.Body = R"({"uuid":"who"})"});
    EXPECT_EQ(Answered(android->GetUuidAsync({})), "who");
    EXPECT_EQ(Sent(), "GET /android-api/public/init/getUuid");
}

TEST_F(PaymentsApiTests, OtherStoresHaveCallsOfTheirOwn) {
    _server.Answer({.Body = R"({"receiptIds":["a","b"]})"});
    EXPECT_THAT(
        Answered(Make<Amazon::AmazonPaymentsApiService>(_gateway, _http)->GetUserSubscriptionAsync({})).ReceiptIds,
        ElementsAre("a", "b"));
    EXPECT_EQ(Sent(), "GET /gate/amazon-api/public/user-subscription");

    const auto external = Make<EPayments::EPaymentsApiService>(_gateway, _http);
    _server.Answer({.Body = R"({"service":{"errorCode":0},"result":{"authToken":"secret"}})"});
    EXPECT_EQ(Answered(external->GetKvarnTokenAsync({})).AuthToken, "secret");
    _server.Answer({.Body = R"({"service":{"errorCode":0}})"});
    EXPECT_EQ(As<InvalidApiResponseException>(Settle(external->GetKvarnTokenAsync({})).Error())->Message(),
              "Invalid response Data");
    _server.TakeCalls();

    const auto windows = Make<Windows::WindowsPaymentsApiService>(_gateway, _http);
    _server.Answer({.Body = R"({"resultCode":0,"result":{"status":"OK"}})"});
    EXPECT_EQ(Answered(windows->UpdateTransactionAsync({.TransactionTicket = 42, .ProductStoreId = "p"}, {})).Status,
              "");
    EXPECT_EQ(Sent(),
              "POST /gate/windows-payments/public/transaction/update?apiVersion=3.0 "
              R"({"storeIdKey":null,"purchaseApiStoreIdKey":null,"transactionTicket":42,)"
              R"("productStoreId":"p","inAppOfferToken":null,"marketTransactionId":null})");

    SamsungUpdateTransactionParameters samsung;
    samsung.PurchaseId = "s";
    _server.Answer({.Body = R"({"result":{"status":"OK"}})"});
    Answered(Make<Samsung::SamsungPaymentsApiService>(_gateway, _http)
                 ->UpdateTransactionAsync(std::make_shared<const SamsungUpdateTransactionParameters>(samsung), {}));
    EXPECT_EQ(Sent(),
              "POST /samsung-payments/public/transaction/update "
              "apiVersion=3.0&recovery=False&paymentMethodId=30&purchaseID=s");
}

TEST_F(PaymentsApiTests, ReadsWhatThePlayerHasSubscribedTo) {
    using namespace SubscriptionPaymentService;
    const auto client = Make<SubscriptionPaymentApiService>(_gateway, _http);
    _server.Answer({.Body = R"({"trialUsed":true})"});
    const auto none = Answered(client->GetSubscriptionsState("Google", {}));
    EXPECT_TRUE(none.IsTrialUsed && !none.CurrentSubscription && none.AvailableSubscriptionPlans.empty());
    EXPECT_EQ(none.MerchantType, "Google");
    EXPECT_EQ(Sent(), "GET /gate/subscriptions-service/public/subscriptions/state?merchantType=Google");

    _server.Answer({.Body = R"({"currentSubscription":{"expirationTsMillis":0,"merchantType":"Apple","productId":"vip",
        "renewalPeriod":"P1M"},"availableSubscriptionPlans":[{"id":"a","level":2,"products":[{"productId":"vip",
        "renewalPeriod":"P1W"}]},{"id":"b"}]})"});
    const auto some = Answered(client->GetSubscriptionsState("Google", {}));
    EXPECT_EQ(some.CurrentSubscription->ExpirationDateTime, UtcTime());
    EXPECT_EQ(some.CurrentSubscription->MerchantType, "Apple");
    EXPECT_EQ(some.AvailableSubscriptionPlans.at(0).Products.at(0).RenewalPeriod, std::chrono::days(7));
    EXPECT_TRUE(some.AvailableSubscriptionPlans.at(1).Products.empty());
}

TEST(IsoPeriodTests, PeriodsAreCountedInDays) {
    const std::pair<const char*, double> cases[] = {
        {"P1W", 7},    {"P4W", 28},    {"P1M", 30},      {"P3M", 90},  {"P12M", 365},
        {"P13M", 395}, {"P1Y", 365},   {"P1DT12H", 1.5}, {"-P2D", -2}, {"PT1.5S", 1.5 / 86400},
        {"", 0},       {"monthly", 0}, {"P", 0},         {"P1DT", 0},  {"P1W2D", 0},
        {"PXW", 0},    {"W", 0},       {"P1D1Y", 0},     {"P1.5D", 0}, {"P999999999Y", 0}};
    for (const auto& [period, days] : cases) {
        EXPECT_EQ(IsoPeriodConverter::PeriodToTimeSpan(period), Seconds(days * 86400)) << period;
    }
}

}  // namespace Halcy::Payments
