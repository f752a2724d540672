/*
 * Runs whole payment flows, made by PaymentFlowBuilder, against a local test server and a fake
 * billing client, and checks results, events, server calls and what the store still owns. The
 * server's answers are queued by path and used up in order, so a test queues them before the step
 * that makes the flow ask. A typical test calls Buy(), queues the answers to the proof, lets the
 * store answer, and ends with Await(), which moves the simulated clock through repeats and polls.
 * The trace events live in a shared instance, so the fixture remembers which ones it has seen.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Base/Testing/TestServer.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/Halcy.PaymentFlow/BeatwellExtension.h"
#include "Libraries/Halcy.PaymentFlow/FakePurchaseServiceFacade.h"
#include "Libraries/Halcy.PaymentFlow/OfferTransactionsFacadeDecorator.h"
#include "Libraries/Halcy.PaymentFlow/PaymentFlowBuilder.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"
#include "Libraries/Veltrano.Purchases/BillingClientRetryDecorator.h"
#include "Libraries/Veltrano.Purchases/Testing/TestAndroid.h"
#include "Libraries/Veltrano.Purchases/Testing/TestBillingClient.h"

namespace Halcy::PaymentFlow {

using Beatwell::Abstractions::BeatwellManager::Instance;
using GooglePlay::BillingResponseCode;
using GooglePlay::TestBillingClient;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// A payment flow whose store and server answer as the test tells them.
class PaymentFlowTests : public testing::Test {
protected:
    // The shared instance still holds the events of earlier tests. They are marked as seen, or
    // Take() would return them here. The answer for Uuid is for the flow's first initialization,
    // which asks who the player is.
    PaymentFlowTests() {
        const auto before = Instance().Events();
        _seen.insert(before.begin(), before.end());
        Answer(Uuid, R"({"uuid":"who"})");
    }
    // The flow uses the HTTP service, so it is disposed first.
    ~PaymentFlowTests() override {
        _flow->Dispose();
        _http->Dispose();
    }

    void Answer(const std::string& path, const std::string& body, int status = 200) {
        _server.Answer({.Status = status, .Body = body}, path);
    }
    // The transaction service's answer: a status such as "OK", and if a ticket is given, what was bought.
    static std::string Status(const std::string& status, int ticket = 0) {
        // Ticket 0 stands for an answer without transactionInfo. Status("OK", 7) tells of ticket 7
        // with 500 of SKU 5, and Status("OK") has nothing but the status.
        const auto info =
            ticket == 0
                ? ""
                : Text::Format(
                      R"(,"transactionInfo":{"transactionTicket":{0},"transactionDetails":{"skuDetails":[{"skuId":5,"quantity":500}]}})",
                      ticket);
        return R"({"result":{"status":")" + status + "\"" + info + "}}";
    }
    // The page attribute makes this pass the preconditions. There is no ticket, so each purchase
    // asks the server to create a transaction.
    static Ref<const ProductInfo> Coins() {
        auto info = std::make_shared<ProductInfo>();
        info->MobileProductName = "coins";
        info->PageAttributeId = 123;
        return info;
    }
    // Starts a purchase and waits until the store is asked.
    Task<Ref<PurchaseResult>> Buy(CancellationToken token = {}) {
        // Ticket 7 is also part of the State and Acknowledge paths, so the three must change
        // together.
        Answer(Create, R"({"result":{"status":"OK","transactionTicket":7}})");
        auto purchase = _service->PurchaseAsync(Coins(), std::move(token));
        // The clock stands still here. A purchase that is waiting for a delay comes back without
        // having reached the store.
        Workers::WaitUntilQuiet();
        return purchase;
    }
    // Lets the player cancel in the store, and returns the result.
    Ref<PurchaseResult> GiveUp(const Task<Ref<PurchaseResult>>& purchase) {
        // The flow cancels the transaction without being asked, so the answer must be there before
        // the store speaks.
        Answer(Cancel, "");
        _store->Answer({BillingResponseCode::UserCanceled, ""});
        auto result = Await(purchase).Value();
        EXPECT_EQ(result->State, PurchaseState::CancelledByUser);
        return result;
    }
    // Repeats and polls wait on the server's clock, which has to be moved by hand. It goes second
    // by second, because a later delay doesn't start until the earlier one has ended. After 100
    // simulated seconds the task is given up and comes back unfinished.
    template <class T>
    Outcome<T> Await(const Task<T>& task) {
        for (int i = 0; i < 100 && !Settle(task).IsCompleted() && !task.IsFinished(); i++) {
            _server.Clock->Advance(Seconds(1));
        }
        return Settle(task);
    }
    // The failure as "DynamicType : message".
    template <class T>
    std::string ErrorOf(const Task<T>& task) {
        return Describe(Await(task).Error());
    }
    // Taking the calls also removes them, so each use tells of the requests since the one before.
    std::vector<std::string> Asked() {
        std::vector<std::string> paths;
        for (const auto& call : _server.TakeCalls()) {
            paths.push_back(call->Path);
        }
        return paths;
    }
    // The trace events of this type since the last call.
    template <class TEvent>
    std::vector<Ref<const TEvent>> Take() {
        std::vector<Ref<const TEvent>> events;
        for (const auto& event : Instance().Events()) {
            // The type is tested first, so an event of another type isn't marked as seen and can
            // still be taken later.
            if (const auto own = std::dynamic_pointer_cast<const TEvent>(event); own && _seen.insert(own).second) {
                events.push_back(own);
            }
        }
        return events;
    }

    static constexpr auto Uuid = "/android-api/public/init/getUuid";
    static constexpr auto Create = "/transaction-service/public/transaction/create/v4";
    static constexpr auto Cancel = "/transaction-service/public/transaction/status/cancel";
    static constexpr auto Update = "/android-api/transaction/update";
    static constexpr auto State = "/transaction-service/public/transaction/7/status";
    static constexpr auto Subscriptions = "/subscriptions-service/public/subscriptions/state";
    static constexpr auto Acknowledge = "/transaction-service/public/transaction/7/client/acknowledge";

    // The members are initialized in this order, and the later ones use the earlier: the HTTP
    // service needs the clock, the builder needs the address and the service, and the flow needs
    // the builder and the store.
    TestServer _server;
    const Ref<IHttpService> _http = Veltrano::Http::HttpServiceBuilder(_server.Clock, _server.Clock).Build();
    const Ref<TestBillingClient> _store = Make<TestBillingClient>();
    std::string _session = "session";
    PaymentFlowBuilder _builder{
        .BaseUrl = _server.Address("/"),
        .AuthorizedHttpService = _http,
        .Delays = _server.Clock,
        .GetSessionToken = [this] { return ReadyTask(_session); },
        .CustomServiceConfiguration = {.CreateTransactionApiVersion = CreateTransactionApiVersion::V4}};
    const Ref<GooglePlayPaymentFlow> _flow = _builder.BuildGooglePlayPaymentFlow(nullptr, _store);
    const Ref<IPaymentFlowService> _service = _flow->Service();
    // The references keep the events alive, so the address of a seen event can't be used again by
    // a new one.
    std::set<Ref<const Beatwell::Abstractions::IBeatwellEvent>> _seen;
};

TEST_F(PaymentFlowTests, APurchaseIsProvedHandedOutAndFinished) {
    const auto purchase = Buy();
    EXPECT_EQ(_store->Launched.at(0).AccountIdentifiers.ObfuscatedAccountId, "who");
    // Being in process makes the flow poll the State path: the first poll finds no end, the second
    // one brings the details. This gives the two State calls expected below.
    Answer(Update, Status("IN_PROCESS"));
    Answer(State, Status("IN_PROCESS"));
    Answer(State, Status("OK", 7));
    _store->Pay();
    const auto result = Await(purchase).Value();
    EXPECT_EQ(result->State, PurchaseState::PurchaseCompleted);
    EXPECT_EQ(result->TransactionTicket(), 7);
    EXPECT_EQ(result->PaymentTransaction->Bundles.at(0).SkuId, 5);
    EXPECT_EQ(result->PaymentTransaction->Bundles.at(0).Quantity, 500);
    EXPECT_THAT(Asked(), ElementsAre(Uuid, Create, Update, State, State));
    EXPECT_EQ(_store->Owned.size(), 1u) << "The caller has yet to hand it out.";

    // The store and the server are told independently. The server's failure doesn't keep the store
    // from finishing the purchase, but it leaves the state as it was.
    Answer(Acknowledge, "", 500);
    _service->Acknowledged(result);
    Workers::WaitUntilQuiet();
    EXPECT_THAT(_store->Owned, IsEmpty());
    EXPECT_EQ(result->State, PurchaseState::PurchaseCompleted) << "The server hasn't heard.";
    Answer(Acknowledge, "");
    // The state was still PurchaseCompleted, so this asks the server again. The third call below
    // finds AlreadyAcknowledged and sends nothing, hence two requests in all.
    _service->Acknowledged(result);
    Workers::WaitUntilQuiet();
    EXPECT_EQ(result->State, PurchaseState::AlreadyAcknowledged);
    _service->Acknowledged(result);
    EXPECT_THAT(Asked(), ElementsAre(Acknowledge, Acknowledge));
}

// Goes through all ways to fail, and looks whether the transaction is cancelled.
TEST_F(PaymentFlowTests, WhatFailsSaysSoAndCancelsOnlyWhatWasNotPaid) {
    struct Case {
        const char* Name;
        std::function<void()> Answer;
        const char* Error;
        // Tells whether the Cancel path must be called exactly once; otherwise it mustn't be
        // called at all.
        bool IsCancelled = false;
    };
    // Makes the action of a case in which the player pays: first the server's answer to the proof
    // is queued, then the store reports the payment. The returned function is run later, so it
    // holds its own copies of the body and the status.
    const auto update = [&](std::string body, int status = 200) {
        return [this, body, status] {
            Answer(Update, body, status);
            _store->Pay();
        };
    };
    const Case cases[] = {
        {"The store refuses", [&] { _store->Answer({BillingResponseCode::Error, "no"}); },
         "PurchaseFailedException : Purchase on market failed : no", true},
        {"Nothing was bought", [&] { _store->Answer({}); },
         "PurchaseFailedException : Purchase on market failed : The purchase (coins) was not found in OK "
         "BillingResult.",
         true},
        {"Paid later",
         [&] {
             auto pending = TestBillingClient::Paid("coins");
             // Paid() gives a complete purchase, and this turns it into one whose money hasn't
             // arrived yet.
             pending.State = GooglePlay::PurchaseState::Pending;
             _store->Answer({}, {pending});
         },
         "PurchaseIsPendingException : Cannot complete transaction for Pending status purchases. Product name : "
         "'coins' ."},
        {"The server is broken", update("oops", 500),
         "TransactionIncompleteException : Failed to update transaction. Failed response. Status code: 500. Response : "
         "oops"},
        {"No network",
         [&] {
             _server.Answer({.IsCut = true}, Update);
             _store->Pay();
         },
         "TransactionIncompleteException : Failed to update transaction. Internet connection error."},
        {"No result", update("{}"),
         "TransactionIncompleteException : Failed to update transaction. Exception : Failed to parse result."},
        {"Refused", update(Status("RECEIPT_VALIDATION_FAILED")),
         "PaymentTransactionFailedException : Payment transaction failed. TransactionStatus : "
         "RECEIPT_VALIDATION_FAILED"},
        {"Pending, twice",
         [&] {
             // The first PENDING isn't taken as final and the update is sent again, so two answers
             // are needed. The second one comes from update() below.
             Answer(Update, Status("PENDING"));
             update(Status("PENDING"))();
         },
         "PaymentTransactionFailedException : Payment transaction failed. TransactionStatus : PENDING"},
        {"Another one's word is missing",
         [&] {
             // The update says OK for the flow's own ticket, so the flow still asks for
             // confirmation, and it is that request which fails.
             Answer(State, "", 503);
             update(Status("OK", 7))();
         },
         "TransactionIncompleteException : Transaction incomplete. Failed response. Status code: 503. Response : "},
    };
    for (const auto& [name, answer, error, isCancelled] : cases) {
        SCOPED_TRACE(name);
        const auto purchase = Buy();
        if (isCancelled) {
            Answer(Cancel, "");
        }
        answer();
        EXPECT_THAT(ErrorOf(purchase), testing::StartsWith(error));
        // Asked() also clears the list, so the next case counts its own calls alone.
        EXPECT_EQ(std::ranges::count(Asked(), Cancel), isCancelled ? 1 : 0);
        // A paid purchase stays with the store after a failure. Left there, it would make the next
        // Buy() fail because of the recovery list.
        _store->Owned.clear();
    }
}

// The details may list SKUs or, in the older form, bundles keyed by their id. Both end up as the
// same pairs of id and quantity.
TEST(PaymentTransactionTests, TellsWhatWasBoughtInEitherForm) {
    const auto bundles = [](const std::string& details) {
        std::string text;
        const PaymentTransaction transaction(
            Json::Read<TransactionInfo>(R"({"transactionTicket":7,"transactionDetails":)" + details + "}"));
        EXPECT_EQ(transaction.TransactionTicket, 7);
        for (const auto& bundle : transaction.Bundles) {
            text += Text::Format("{0} x {1} ", bundle.SkuId, bundle.Quantity);
        }
        return text;
    };
    const std::string older = R"("bundleDetails":{"3":{"quantity":2},"4":{"quantity":1}})";
    // With both forms present, the SKU list wins and the bundles are ignored. In the next line the
    // list is empty, so bundles 3 and 4 are read instead.
    EXPECT_EQ(bundles(R"({"skuDetails":[{"skuId":15430001,"quantity":500}],)" + older + "}"), "15430001 x 500 ");
    EXPECT_EQ(bundles(R"({"skuDetails":[],)" + older + "}"), "3 x 2 4 x 1 ");
    // Missing details give no bundles, but the ticket is read all the same.
    EXPECT_EQ(bundles("null"), "");
    EXPECT_TRUE(PaymentTransaction(std::nullopt).Bundles.empty());
}

// Tells apart a server that answers without a ticket, one that fails, and one whose refusal is
// worth a repeat.
TEST_F(PaymentFlowTests, NoTransactionNoPurchase) {
    const auto purchase = [&](const std::string& body, int status = 200) {
        Answer(Create, body, status);
        return ErrorOf(_service->PurchaseAsync(Coins(), {}));
    };
    EXPECT_THAT(
        purchase(R"({"result":{"status":"TRANSACTION_REJECTED"}})"),
        testing::StartsWith("TransactionNotCreatedException : Transaction creation rejected by server. Status : "
                            "TRANSACTION_REJECTED"));
    EXPECT_THAT(purchase("", 404), testing::StartsWith("TransactionCreationFailedException : Failed to create "
                                                       "transaction. Failed response. Status code: 404. Response : "));
    // This status may change a moment later, so the call is repeated.
    Answer(Create, R"({"result":{"status":"PURCHASE_UNAVAILABLE"}})");
    // Buy() queues its OK behind the unavailable answer. The repeat waits for a delay, so the
    // store isn't reached until the clock moves on below.
    const auto second = Buy();
    _server.Clock->Advance(Seconds(0.2));
    EXPECT_EQ(_store->Launched.size(), 1u);
    // The two failures above are counted, and the answer that was repeated isn't one of them.
    EXPECT_EQ(Take<PaymentTransactionCreationFailedEvent>().size(), 2u);
    // A purchase that the player cancelled has nothing to acknowledge, so its result is refused.
    EXPECT_THROW(_service->Acknowledged(GiveUp(second)), ArgumentError);
}

TEST_F(PaymentFlowTests, OneAtATime) {
    const auto first = Buy();
    EXPECT_THAT(ErrorOf(_service->PurchaseAsync(Coins(), {})), HasSubstr("A purchase is already in progress."));
    // Ends the first purchase, so that the next one is admitted.
    GiveUp(first);

    // A second purchase is refused even while the first one only tells the store who buys.
    _session = "another session";
    // The answer is held back until the test gives it, so the second purchase is still being
    // checked when the third one comes.
    const auto uuid = _server.AnswerLater(Uuid);
    const auto second = _service->PurchaseAsync(Coins(), {});
    EXPECT_THAT(ErrorOf(_service->PurchaseAsync(Coins(), {})), HasSubstr("A purchase is already in progress."));
    uuid->TryComplete({.Status = 500});
    EXPECT_THAT(ErrorOf(second), HasSubstr("Failed to refresh user specific data. Try again."));

    EXPECT_THAT(ErrorOf(_service->PurchaseAsync(std::make_shared<ProductInfo>(), {})),
                HasSubstr("Invalid productInfo"));
    // Two purchases came while another was in progress, one failed to initialize, and one had an
    // empty product: four failures before any transaction was created for them.
    EXPECT_EQ(Take<ProductPurchasePreconditionsFailedEvent>().size(), 4u);
}

// The store pays from within its launch call, so the answer arrives before that call has returned.
// It must not get lost.
TEST_F(PaymentFlowTests, TheStoreMayAnswerBeforeItsSheetIsUp) {
    Answer(Update, Status("ALREADY_PROVIDED"));
    _store->OnLaunch = [&] { _store->Pay(); };
    const auto result = Await(Buy()).Value();
    EXPECT_EQ(result->State, PurchaseState::PurchaseCompleted);
    // The server's answer had no details, so it was final without a poll, and the ticket reads 0
    // and not the 7 of the request.
    EXPECT_EQ(result->TransactionTicket(), 0);
}

// While the sheet is open, an older purchase may be paid that was to be paid later.
TEST_F(PaymentFlowTests, OnlyItsOwnAnswerEndsAPurchase) {
    int updates = 0;
    const auto updated = _flow->PurchasesUpdated().Subscribe([&] { updates++; });
    const auto purchase = Buy();
    // The store reports success, but for another product. The waiting purchase must neither take
    // it for its own nor fail because of it.
    _store->Answer({}, {TestBillingClient::Paid("gems")});
    Workers::WaitUntilQuiet();
    EXPECT_FALSE(purchase.IsFinished());
    // The foreign purchase is announced to the subscribers, who can then start a recovery.
    EXPECT_EQ(updates, 1);
    Answer(Update, Status("ALREADY_PROVIDED"));
    _store->Pay();
    EXPECT_EQ(Await(purchase).Value()->State, PurchaseState::PurchaseCompleted);
    EXPECT_THAT(Asked(), Not(Contains(Cancel)));
}

// The store refuses a second connection while the first is being made.
TEST_F(PaymentFlowTests, AConnectionThatIsTriedAgainIsShared) {
    const auto flow = _builder.BuildGooglePlayPaymentFlow(
        nullptr, Make<GooglePlay::BillingClientRetryDecorator>(_store, 2, 500, _server.Clock));
    // The first attempt to connect fails, and the decorator waits on the clock before it tries
    // again.
    _store->Codes = {BillingResponseCode::ServiceUnavailable};
    const auto first = flow->GetProducts({"coins"}, {});
    Workers::WaitUntilQuiet();
    // This request comes during that wait and has to join the connection under way instead of
    // starting one.
    const auto second = flow->GetProducts({"coins"}, {});
    EXPECT_EQ(Await(first).Value().size(), 1u);
    EXPECT_EQ(Await(second).Value().size(), 1u);
    // One failed attempt and one repeat, both for the first request. A third would mean that the
    // second request connected by itself.
    EXPECT_EQ(std::ranges::count(_store->Calls, "connect"), 2);
    // The fixture disposes its own flow and knows nothing of this one.
    flow->Dispose();
}

// The caller cancels while the store's sheet is open and the player pays afterwards. The
// transaction must stay open, a new purchase must be refused, and a recovery must bring the
// product.
TEST_F(PaymentFlowTests, WhoGivesUpLeavesThePurchaseToTheRecovery) {
    CancellationSource caller;
    const auto abandoned = Buy(caller.Token());
    caller.Cancel();
    EXPECT_TRUE(Await(abandoned).IsCancelled());
    // The name shows that the cancellation was noticed while waiting for the store, which is after
    // the transaction had been created.
    EXPECT_EQ(Take<PurchaseCancelledByCallerEvent>().at(0)->operation_name, "PurchaseOnMarket");
    _store->Pay();
    EXPECT_THAT(Asked(), Not(Contains(Cancel)));

    // The refusal below writes an error to the log, and this captures it.
    const Annalo::CapturedLog log;
    EXPECT_THAT(ErrorOf(_service->PurchaseAsync(Coins(), {})),
                HasSubstr("You cannot buy a product from the recovery list."));
    // The recovery learns ticket 7 from this answer and then asks the State path about it, so both
    // answers need the details.
    Answer(Update, Status("OK", 7));
    Answer(State, Status("OK", 7));
    EXPECT_EQ(Await(_service->RecoverPurchaseAsync({"coins"}, {})).Value()->State, PurchaseState::PurchaseCompleted);
}

TEST_F(PaymentFlowTests, APurchaseGoesOnWhenItIsFoundPaid) {
    const auto purchase = Buy();
    // The player has paid, but the store's answer got lost.
    _store->Owned = {TestBillingClient::Paid("coins")};
    Answer(Update, Status("OK"));
    // Listing the unfinished purchases finds the one that is being waited for and completes it. OK
    // without details then ends the transaction without a poll.
    EXPECT_EQ(Await(_service->GetRecoverablePurchasesAsync({})).Value().size(), 1u);
    EXPECT_EQ(Await(purchase).Value()->State, PurchaseState::PurchaseCompleted);
}

TEST_F(PaymentFlowTests, InterruptedPurchasesAreRecovered) {
    // The store owns nothing yet, so there is no purchase to recover.
    EXPECT_THAT(ErrorOf(_service->RecoverPurchaseAsync({"coins"}, {})),
                HasSubstr("Purchase to recover was not found."));
    _store->Owned = {TestBillingClient::Paid("coins")};
    // Drops the earlier requests, so that the first call looked at below is the recovery's update.
    _server.TakeCalls();

    // The recovery sends no ticket, and the server finds the transaction by itself.
    Answer(Update, Status("IN_PROCESS", 7));
    Answer(State, Status("OK", 7));
    const auto result = Await(_service->RecoverPurchaseAsync({"coins"}, {})).Value();
    EXPECT_EQ(result->State, PurchaseState::PurchaseCompleted);
    EXPECT_EQ(result->TransactionTicket(), 7);
    const auto calls = _server.TakeCalls();
    EXPECT_THAT(calls.at(0)->Body, HasSubstr("recovery=True"));
    EXPECT_THAT(calls.at(0)->Body, Not(HasSubstr("transactionTicket")));
    EXPECT_EQ(_store->Owned.size(), 1u);

    // As in a purchase, the first PENDING leads to a repeat and the second one is final.
    Answer(Update, Status("PENDING"));
    Answer(Update, Status("PENDING"));
    EXPECT_THAT(ErrorOf(_service->RecoverPurchaseAsync({"coins"}, {})), HasSubstr("TransactionStatus : PENDING"));
    // For a purchase this answer would do. A recovery sent no ticket, so without details it can't
    // tell which transaction was meant, and it fails.
    Answer(Update, Status("OK"));
    EXPECT_TRUE(Await(_service->RecoverPurchaseAsync({"coins"}, {})).IsFailed()) << "Nobody knows what it was.";
    // The failed recoveries leave the purchase with the store, so it can be tried again.
    EXPECT_EQ(_store->Owned.size(), 1u);

    // The player has got his product already, and only the store doesn't know yet.
    Answer(Update, Status("ACKNOWLEDGED_BY_USER", 7));
    Answer(State, Status("ACKNOWLEDGED_BY_USER", 7));
    EXPECT_EQ(Await(_service->RecoverPurchaseAsync({"coins"}, {})).Value()->State, PurchaseState::AlreadyAcknowledged);
    // The recovery finishes the store's purchase in the background and returns before that is
    // done.
    Workers::WaitUntilQuiet();
    EXPECT_THAT(_store->Owned, IsEmpty());
    // Of all recoveries in this test, the last one alone finished the purchase in the store. The
    // successful first one left that to Acknowledged(), which isn't called here.
    EXPECT_EQ(Take<ProductPurchaseFulfilledEvent>().size(), 1u);
}

TEST_F(PaymentFlowTests, APurchaseThatARecoveryHasHandedOutMeanwhileIsDone) {
    const auto purchase = Buy();
    // The flow has to poll, and by then the player has acknowledged the transaction by way of a
    // recovery. That counts as success, but in a state for which Acknowledged() does nothing.
    Answer(Update, Status("IN_PROCESS"));
    Answer(State, Status("ACKNOWLEDGED_BY_USER", 7));
    _store->Pay();
    EXPECT_EQ(Await(purchase).Value()->State, PurchaseState::AlreadyAcknowledged);
}

TEST_F(PaymentFlowTests, AServerThatNeverComesToAnEndIsGivenUp) {
    const auto purchase = Buy();
    Answer(Update, Status("IN_PROCESS"));
    // These are enough answers for the polls until the time limit. It is the limit that ends the
    // wait and not an error of the server, and it lies within the 100 seconds that Await() allows.
    for (int i = 0; i < 13; i++) {
        Answer(State, Status("IN_PROCESS"));
    }
    _store->Pay();
    EXPECT_THAT(ErrorOf(purchase),
                HasSubstr("Transaction incomplete. Exception : Total time waiting for transaction to "
                          "complete exceeded configured maximum."));
}

// The player's id is fetched once and kept for the session. A new session asks again, and a
// failure isn't kept.
TEST_F(PaymentFlowTests, TheStoreLearnsWhoBuysOnceASession) {
    const auto products = [&] { return Settle(_flow->EnsureInitialized({})); };
    products().Rethrow();
    products().Rethrow();
    // Two initializations have led to one request.
    EXPECT_THAT(Asked(), ElementsAre(Uuid));
    _session = "the next";
    // The new session needs a new id, and the failure to get it makes the store unavailable for
    // this call. The next call asks again and succeeds.
    Answer(Uuid, "", 500);
    EXPECT_TRUE(As<PurchasingUnavailableException>(products().Error()));
    Answer(Uuid, R"({"uuid":"who else"})");
    products().Rethrow();
    const auto purchase = Buy();
    // The purchase uses the id of the present session and not the one fetched first.
    EXPECT_EQ(_store->Launched.at(0).AccountIdentifiers.ObfuscatedAccountId, "who else");
    GiveUp(purchase);
    EXPECT_EQ(Take<GooglePlayPaymentsUserDataRefreshFailedEvent>().size(), 1u);
}

TEST_F(PaymentFlowTests, TellsWhatTheStoreSells) {
    _store->Products.push_back(TestBillingClient::OneTimeProduct("odd"));
    // A price of zero is reported as suspicious, yet the product is still returned, as the count
    // of two shows. The unknown product is reported as missing and doesn't fail the request.
    _store->Products.back().OneTimePurchaseOffer->PriceAmountMicros = 0;
    const auto products = Settle(_flow->GetProducts({"coins", "odd", "unknown"}, {})).Value();
    ASSERT_EQ(products.size(), 2u);
    EXPECT_EQ(products[0].PriceAmount, Decimal(4.99));
    EXPECT_THAT(Take<MissingProductsInLoadRequestEvent>().at(0)->missing_products, ElementsAre("unknown"));
    EXPECT_EQ(Take<SuspiciousProductLoadedEvent>().at(0)->product.ProductId, "odd");

    _store->Codes = {BillingResponseCode::BillingUnavailable};
    EXPECT_THAT(Describe(Settle(_flow->GetProducts({"coins"}, {})).Error()),
                testing::StartsWith("BillingResponseFailedException : QueryProductDetailsAsync failed for inapp. "
                                    "ResponseCode: BillingUnavailable DebugMessage: The test says so."));
    _store->Owned = {TestBillingClient::Paid("coins")};
    // ForceFulfill() answers false for a product that the store doesn't own, and leaves the others
    // alone.
    EXPECT_FALSE(Settle(_flow->ForceFulfill("gems")).Value());
    EXPECT_TRUE(Settle(_flow->ForceFulfill("coins")).Value());
    EXPECT_THAT(_store->Owned, IsEmpty());

    int updates = 0;
    const auto updated = _flow->PurchasesUpdated().Subscribe([&] { updates++; });
    // Nobody is buying, so this counts as an update from outside. The error after it carries no
    // purchase and isn't announced.
    _store->Answer({}, {TestBillingClient::Paid("coins")});
    _store->Answer({BillingResponseCode::Error, ""});
    EXPECT_EQ(updates, 1);
}

// A flow that is given a store leaves the builder's own client open. Without a given store it uses
// that client and closes it when disposed.
TEST_F(PaymentFlowTests, ClosesOnlyAStoreOfItsOwn) {
    auto builder = _builder;
    builder.GoogleBillingClient = Make<GooglePlay::GoogleBillingClient>(Make<Veltrano::Purchases::TestAndroid>());
    const auto phone = builder.GoogleBillingClient->BillingClient({});
    builder.BuildGooglePlayPaymentFlow(nullptr, _store)->Dispose();
    EXPECT_NE(phone->ConnectionState(), GooglePlay::ConnectionState::Closed);
    builder.BuildGooglePlayPaymentFlow(nullptr, nullptr)->Dispose();
    EXPECT_EQ(phone->ConnectionState(), GooglePlay::ConnectionState::Closed);
    // The fixture's builder has no billing client to fall back on, so a flow without a store can't
    // be built.
    EXPECT_THROW(_builder.BuildGooglePlayPaymentFlow(nullptr, nullptr), ArgumentError);
}

// Purchases in the maker's own currency have no store.
TEST_F(PaymentFlowTests, WithoutAStoreTheServerSettles) {
    // The default configuration creates transactions on a path without the v4 suffix, hence the
    // path of its own below.
    auto builder = _builder;
    builder.CustomServiceConfiguration = {};
    const auto flow = builder.BuildIpsPaymentFlow();
    const auto service = flow->Service();
    const std::string create = "/transaction-service/public/transaction/create";
    const std::string settle = "/ips-api/public/v2/transaction/update";
    const auto buy = [&](const std::string& body, int status) {
        Answer(create, R"({"result":{"status":"OK","transactionTicket":7}})");
        Answer(settle, body, status);
        return Await(service->PurchaseAsync(Coins(), {}));
    };
    // After a server error it isn't known whether the purchase was settled, so it stays
    // recoverable.
    EXPECT_TRUE(buy("", 500).IsFailed());
    EXPECT_EQ(Await(service->GetRecoverablePurchasesAsync({})).Value().size(), 1u);
    Answer(settle, Status("OK", 7));
    Answer(State, Status("OK", 7));
    Answer(Acknowledge, "");
    // This finishes the recovered purchase. Otherwise the next one of the same product would be
    // refused because of the recovery list.
    service->Acknowledged(Await(service->RecoverPurchaseAsync({"coins"}, {})).Value());
    Workers::WaitUntilQuiet();
    // A purchase that the server refuses can't be recovered.
    EXPECT_TRUE(buy("", 400).IsFailed());
    // That this purchase is admitted shows that the refused one before it wasn't kept for
    // recovery.
    auto result = buy(Status("ALREADY_PROVIDED"), 200).Value();
    EXPECT_EQ(result->State, PurchaseState::PurchaseCompleted);
    // The fixture's flow expects a purchase of its own store's type, and this result holds one of
    // another type.
    EXPECT_THROW(_service->Acknowledged(result), ArgumentError) << "That is another store's.";
    EXPECT_TRUE(Settle(flow->GetProducts({"coins"}, {})).Value().empty());

    // A later failure of another kind doesn't undo the refusal.
    const auto refused = std::make_shared<IpsPurchase>();
    const auto transactions =
        Make<IpsTransactionsFacade>(_server.Address(), _http, _server.Clock, CustomServiceConfiguration());
    // The 400 marks the purchase as failed. The 500 that follows would leave a new purchase
    // recoverable, but must not clear the mark of this one.
    for (const int status : {400, 500}) {
        Answer(settle, "", status);
        EXPECT_TRUE(Await(transactions->UpdateTransactionAsync(refused, 7, {})).IsFailed());
        EXPECT_TRUE(refused->Failed);
    }

    _server.TakeCalls();
    Answer(Subscriptions, "{}");
    Await(flow->SubscriptionStateDataProvider()->GetSubscriptionState({})).Rethrow();
    EXPECT_EQ(_server.TakeCalls().at(0)->QueryValue("merchantType"), "InternalVeltranoCurrencyMerchant");
    EXPECT_EQ(_flow->MerchantType(), "Google");

    auto custom = std::make_shared<ProductInfo>();
    // Custom parameters pass the preconditions even with page attribute 0. It is the creation of
    // the transaction in this configuration that refuses them.
    custom->CustomPurchaseParameters.emplace();
    EXPECT_THAT(ErrorOf(service->PurchaseAsync(custom, {})), HasSubstr("v3 CreateTransaction supports only"));
}

TEST_F(PaymentFlowTests, PersonalOffersOpenTheirOwnTransactions) {
    auto builder = _builder;
    builder.SupportOffers = true;
    const auto flow = builder.BuildIpsPaymentFlow();
    const std::string offers = "/OffersService/public/v3/purchase";
    auto offer = std::make_shared<OfferProductInfo>();
    // The space and the slash show whether the id is escaped in the query and comes back whole.
    offer->OfferId = "a b/c";
    offer->PageAttributeId = 77;
    // The service answers without a ticket, which the flow treats like a rejected transaction.
    Answer(offers, "null");
    EXPECT_THAT(ErrorOf(flow->Service()->PurchaseAsync(offer, {})), HasSubstr("TRANSACTION_REJECTED"));
    offer->TransactionSourceTypeId = 3;
    // The ticket is 4294967296 + 7. Kept in 32 bits it would shrink to 7, so the check of the last
    // call proves that it keeps its full width. The status 201 has to count as success, too.
    Answer(offers, "4294967303", 201);
    Answer("/ips-api/public/v2/transaction/update", Status("ALREADY_PROVIDED"));
    Await(flow->Service()->PurchaseAsync(offer, {})).Rethrow();
    const auto calls = _server.TakeCalls();
    // The first offer had no source type, so the query must hold these two values and nothing
    // else.
    EXPECT_EQ(calls.at(0)->Query,
              (std::vector<std::pair<std::string, std::string>>{{"offerId", "a b/c"}, {"attributeId", "77"}}));
    EXPECT_EQ(calls.at(1)->QueryValue("transactionSourceTypeId"), "3");
    EXPECT_EQ(calls.at(2)->QueryValue("transactionTicket"), "4294967303");
}

namespace {

// Offers the same paid phase in three ways: as a sale, as the plain plan without an offer id, and
// after a free week. The tests tell by the offer token which one was chosen, and they rely on the
// sale being first and the trial last.
GooglePlay::ProductDetails Subscription(const std::string& id, const std::string& period) {
    const GooglePlay::PricingPhase paid{
        .BillingPeriod = period, .FormattedPrice = "$1", .PriceAmountMicros = 1'000'000};
    const GooglePlay::PricingPhase free{.BillingPeriod = "P1W"};
    return {.ProductType = GooglePlay::SubscriptionProduct,
            .ProductId = id,
            .SubscriptionOfferDetailsList = {
                {.OfferId = "sale", .OfferToken = id + " sale", .PricingPhases = {paid}},
                {.OfferToken = id + " plan", .PricingPhases = {paid}},
                {.OfferId = "trial", .OfferToken = id + " trial", .PricingPhases = {free, paid}}}};
}

}  // namespace

TEST_F(PaymentFlowTests, OneSubscriptionTakesThePlaceOfAnother) {
    using enum GooglePlay::ReplacementMode;
    // Level is the plan's level in the subscription state that the server reports, and Mode is
    // what the store must be told when the new plan replaces the old one.
    struct Case {
        const char* OldPeriod;
        int OldLevel;
        const char* NewPeriod;
        int NewLevel;
        GooglePlay::ReplacementMode Mode;
    };
    auto builder = _builder;
    builder.SupportSubscriptions = true;
    // At equal levels, going from a month to a year charges the full price. With equal periods,
    // going from level 2 to 1 charges the prorated price. The other five cases, in which period
    // and level both differ or the new period isn't longer, prorate the time.
    for (const auto& [oldPeriod, oldLevel, newPeriod, newLevel, mode] : {Case{"P1M", 1, "P1Y", 1, ChargeFullPrice},
                                                                         {"P1Y", 1, "P1M", 1, WithTimeProration},
                                                                         {"P1M", 1, "P1M", 1, WithTimeProration},
                                                                         {"P1M", 2, "P1M", 1, ChargeProratedPrice},
                                                                         {"P1Y", 2, "P1M", 1, WithTimeProration},
                                                                         {"P1Y", 1, "P1M", 2, WithTimeProration},
                                                                         {"P1M", 1, "P1Y", -1, WithTimeProration}}) {
        SCOPED_TRACE(Text::Format("{0} {1} to {2} {3}", oldPeriod, oldLevel, newPeriod, newLevel));
        _store->Products = {Subscription("old", oldPeriod), Subscription("new", newPeriod)};
        _store->Owned = {TestBillingClient::Paid("old")};
        // An acknowledged subscription is a running one and not an unfinished purchase, so it can
        // be replaced.
        _store->Owned[0].IsAcknowledged = true;
        Answer(Uuid, "{}");
        Answer(Create, R"({"result":{"status":"OK","transactionTicket":7}})");
        Answer(Subscriptions,
               Text::Format(R"({"availableSubscriptionPlans":[{"level":{0},"products":[{"productId":"old"}]},
                                              {"level":{1},"products":[{"productId":"new"}]}]})",
                            oldLevel, newLevel));
        // The subscription state is kept for a session, so each case needs a flow of its own to
        // see its own levels.
        const auto flow = builder.BuildGooglePlayPaymentFlow(nullptr, _store);
        auto info = std::make_shared<ProductInfo>(*Coins());
        info->MobileProductName = "new";
        const auto purchase = flow->Service()->PurchaseAsync(info, {});
        Workers::WaitUntilQuiet();
        const auto& launched = _store->Launched.back();
        // Of the three offers, the one that begins with the free week is chosen by default.
        EXPECT_EQ(launched.OfferToken, "new trial");
        EXPECT_EQ(launched.SubscriptionUpdateParameters->OldPurchaseToken, "token of old");
        EXPECT_EQ(launched.SubscriptionUpdateParameters->SubscriptionReplacementMode, mode);

        // A subscription is acknowledged in the store, not consumed.
        Answer(Update, Status("ALREADY_PROVIDED"));
        // The answer above has no details, so the result's ticket is 0, and the acknowledgement
        // goes to that path.
        Answer("/transaction-service/public/transaction/0/client/acknowledge", "");
        _store->Pay();
        flow->Service()->Acknowledged(Await(purchase).Value());
        Workers::WaitUntilQuiet();
        EXPECT_EQ(_store->Calls.back(), "acknowledge token of new");
        flow->Dispose();
    }
    // A flow without subscriptions doesn't list them.
    _store->Products[0].ProductId = "coins";
    // The product is found missing when the store is asked, after the transaction was created, so
    // the flow cancels the transaction.
    Answer(Cancel, "");
    EXPECT_THAT(ErrorOf(Buy()), HasSubstr("Can't find requested product to purchase: coins"));
}

TEST_F(PaymentFlowTests, TheCallerMayDecideHowSubscriptionsAreReplaced) {
    struct Strategy final : Object, ISubscriptionPurchaseStrategy {
        std::optional<GooglePlay::SubscriptionOfferDetails> GetPreferredSubscriptionOffer(
            const GooglePlay::ProductDetails& productDetails) override {
            // Takes the first offer, the sale, where the default would take the trial. The token
            // that arrives in GetReplacementMode() thus shows whose choice was used.
            return productDetails.SubscriptionOfferDetailsList.front();
        }
        Task<GooglePlay::ReplacementMode> GetReplacementMode(
            GooglePlay::Purchase currentPurchase, std::optional<GooglePlay::ProductDetails> currentProductDetails,
            GooglePlay::ProductDetails newProductDetails, std::optional<GooglePlay::SubscriptionOfferDetails> newOffer,
            CancellationToken) override {
            Asked = {currentPurchase.PurchaseToken, currentProductDetails ? "known" : "unknown",
                     newProductDetails.ProductId, newOffer->OfferToken};
            // None of the default cases in the test above gives this mode, so finding it at the
            // store proves that the strategy was followed.
            return ReadyTask(GooglePlay::ReplacementMode::Deferred);
        }
        std::vector<std::string> Asked;
    };
    const auto strategy = Make<Strategy>();
    // Passing a strategy is enough to have subscriptions handled; the builder's
    // SupportSubscriptions isn't set here.
    const auto flow = _builder.BuildGooglePlayPaymentFlow(strategy, _store);
    _store->Products = {Subscription("coins", "P1M"), Subscription("old", "P1M")};
    _store->Owned = {TestBillingClient::Paid("old")};
    _store->Owned[0].IsAcknowledged = true;
    Answer(Create, R"({"result":{"status":"OK","transactionTicket":7}})");
    const auto purchase = flow->Service()->PurchaseAsync(Coins(), {});
    Workers::WaitUntilQuiet();
    // The strategy is given the purchase to be replaced, its product details, the new product, and
    // the offer that it has preferred itself.
    EXPECT_THAT(strategy->Asked, ElementsAre("token of old", "known", "coins", "coins sale"));
    EXPECT_EQ(_store->Launched.at(0).SubscriptionUpdateParameters->SubscriptionReplacementMode,
              GooglePlay::ReplacementMode::Deferred);
    GiveUp(purchase);
    flow->Dispose();
}

TEST_F(PaymentFlowTests, TheSubscriptionsAreAskedForOnceASession) {
    const auto provider = Make<SubscriptionStateDataProvider>(
        Make<Payments::SubscriptionPaymentService::SubscriptionPaymentApiService>(_server.Address(), _http), "Google",
        _builder.GetSessionToken);
    const auto ask = [&] { return Settle(provider->GetSubscriptionState({})).IsCompleted(); };
    // The answer is held back, so both calls below are waiting at the same time and have to share
    // one request.
    const auto first = _server.AnswerLater(Subscriptions);
    const auto early = provider->GetSubscriptionState({});
    const auto late = provider->GetSubscriptionState({});
    first->TryComplete({.Body = R"({"trialUsed":true})"});
    EXPECT_TRUE(Settle(early).Value().IsTrialUsed && Settle(late).Value().IsTrialUsed);
    EXPECT_TRUE(ask());
    _session = "the next";
    // A failure is passed on but not kept: the next call asks the server again, and its success
    // then serves the one after it.
    Answer(Subscriptions, "", 500);
    EXPECT_FALSE(ask());
    Answer(Subscriptions, "{}");
    EXPECT_TRUE(ask());
    EXPECT_TRUE(ask());
    // One request for the two early calls, one that failed in the new session, and one that
    // succeeded. The other two calls were answered from what was kept.
    EXPECT_EQ(Asked().size(), 3u);
}

}  // namespace Halcy::PaymentFlow
