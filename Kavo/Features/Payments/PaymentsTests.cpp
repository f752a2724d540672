#include <gmock/gmock.h>

#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Core/UserState/IUserStateSync.h"
#include "Kavo/Features/Payments/IPurchaseRecoveryService.h"
#include "Kavo/Features/Payments/IPurchaseService.h"
#include "Kavo/Features/Payments/PaymentFlowProvider.h"
#include "Kavo/Features/Payments/PaymentsInstaller.h"
#include "Kavo/Features/Payments/ProductPriceService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/Halcy.PaymentFlow/GooglePlayPurchaseServiceFacade.h"

namespace Kavo::Features::Payments {

using namespace Halcy::PaymentFlow;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

namespace {

// Stands in for all payment channels. Purchases end as the test says.
struct TestPayments final : Object, IPaymentFlowFactory, IPaymentFlow, IPaymentFlowService {
    const std::vector<PaymentChannel>& EnabledChannels() const override { return Channels; }
    const std::vector<PaymentChannel>& RecoverableChannels() const override { return Channels; }
    Ref<IPaymentFlow> Create(PaymentChannel) override {
        Created++;
        // Each channel gets this same object, so Created tells how often the provider has asked
        // for a flow, not how many flows there are.
        return Self(this);
    }

    // The flow is its own service. The method is const but hands out a reference that can be
    // changed, hence the cast.
    Ref<IPaymentFlowService> Service() const override { return Self(const_cast<TestPayments*>(this)); }
    Task<bool> EnsureInitialized(CancellationToken token) override {
        // Opening the store takes a second of game time. Tests use it to act while the
        // initialization is still running, and many open the store beforehand to keep that second
        // out of their timing.
        co_await Delay(1, token);
        Throw();
        co_return true;
    }
    Task<bool> ForceFulfill(std::string) override { return ReadyTask(false); }
    Task<std::vector<PurchasableProduct>> GetProducts(std::vector<std::string> productNames,
                                                      CancellationToken token) override {
        // Noted before the delay and the error, so a request that fails is counted as well.
        Asked.push_back(productNames);
        co_await Delay(1, token);
        Throw();
        std::vector<PurchasableProduct> products;
        for (auto& name : productNames) {
            // A store leaves out products that it doesn't know. The name "unknown" plays that
            // part, so the answer can be shorter than the question.
            if (name != "unknown") {
                products.push_back({.ProductId = std::move(name),
                                    .FormattedPrice = "$4.99",
                                    .PriceAmount = Decimal(4.99),
                                    .PriceCurrencyCode = "USD"});
            }
        }
        co_return products;
    }

    Task<Ref<PurchaseResult>> PurchaseAsync(Ref<const ProductInfo> productInfo, CancellationToken) override {
        // Noted before the error, so Bought counts each attempt to pay, even a failed one. A test
        // that expects no second charge relies on that.
        Bought.push_back(*productInfo);
        Throw();
        co_return Result;
    }
    Task<Ref<PurchaseResult>> RecoverPurchaseAsync(RecoverablePurchase purchase, CancellationToken token) override {
        // Noted before the delay and the error too: Recovered lists attempts, not successes.
        Recovered.push_back(purchase.MobileProductName);
        if (RecoverySeconds > 0) {
            co_await Delay(RecoverySeconds, token);
        }
        Throw();
        // With Earlier set, a recovery finds another purchase than the one that PurchaseAsync
        // sells next. Otherwise both return the same ticket.
        co_return Earlier ? Earlier : Result;
    }
    Task<std::vector<RecoverablePurchase>> GetRecoverablePurchasesAsync(CancellationToken) override {
        // Error isn't thrown here, so a test can let the recovery of a purchase fail while the
        // list of unfinished ones still arrives.
        std::vector<RecoverablePurchase> purchases;
        for (const auto& name : Unfinished) {
            purchases.push_back({name});
        }
        return ReadyTask(std::move(purchases));
    }
    void Acknowledged(const Ref<PurchaseResult>& purchase) override {
        Acknowledgements++;
        // Only acknowledging Earlier closes the unfinished purchases. With any other result they
        // stay listed, so that a test can recover the same one repeatedly.
        if (purchase == Earlier) {
            Unfinished.clear();
        }
    }

    // An error that is set stays until the test resets it, and hits the opening of the store, the
    // product request, the purchase and the recovery alike. That is why tests open the store
    // before they call Fail, unless the opening itself shall fail.
    void Throw() const {
        if (Error) {
            std::rethrow_exception(Error);
        }
    }
    template <class TError>
    void Fail(TError error) {
        Error = std::make_exception_ptr(std::move(error));
    }
    // Sets what the server has booked for a purchase.
    void Book(std::int64_t ticket, std::vector<Halcy::Payments::TransactionBundleInfo> skus) {
        // A new object each time, not a changed one: a result that a test has kept in Earlier
        // retains its ticket, and Acknowledged can tell the two apart by their address.
        Result = std::make_shared<PurchaseResult>();
        Result->State = PurchaseState::PurchaseCompleted;
        Result->Purchase = std::make_shared<BasePurchase>();
        Result->Purchase->ProductId = "coins";
        Result->PaymentTransaction.emplace(
            TransactionInfo{ticket, Halcy::Payments::TransactionDetails{.SkuDetails = std::move(skus)}});
    }

    // Serves as both the enabled and the recoverable channels. Dtc is missing, which
    // EveryFailureIsAResult uses to ask for a channel that isn't there.
    std::vector<PaymentChannel> Channels = {PaymentChannel::Store};
    std::vector<std::string> Unfinished;
    Ref<PurchaseResult> Result;
    // What a recovery finds, if that isn't `Result`.
    Ref<PurchaseResult> Earlier;
    std::exception_ptr Error;
    double RecoverySeconds = 0;

    int Created = 0;
    int Acknowledgements = 0;
    std::vector<std::vector<std::string>> Asked;
    std::vector<ProductInfo> Bought;
    std::vector<std::string> Recovered;
};

// Stands in for the server's copy of what the player owns.
struct TestSync final : Object, IUserStateSync {
    explicit TestSync(Ref<IKeyValueStorage> storage) : Storage(std::move(storage)) { SetOnline(true); }
    bool HasRestoredInSession() const override { return false; }
    bool HasReachedServer() const override { return true; }
    Task<> SyncAsync(CancellationToken) override { return ReadyTask(); }
    Task<bool> TrySyncPartitionAsync(std::string partition, CancellationToken) override {
        Synced.push_back(partition);
        // The replacement happens before the answer is given, so what was just credited to this
        // partition is gone although the sync itself succeeds.
        if (partition == Replaced) {
            Storage->ReplacePartition(partition, {}, {1, 1000});
        }
        // Every sync waits for the same Answer. An unfinished one is a silent server, false is a
        // server that can't be reached, and true confirms the balances.
        return Answer.Task();
    }
    void SetOnline(bool isOnline) {
        // A completion source can be completed just once, so a new answer needs a new source.
        // Tests assign an empty one without completing it to make the server silent.
        Answer = {};
        Answer.TryComplete(isOnline);
    }
    const Ref<IKeyValueStorage> Storage;
    CompletionSource<bool> Answer;
    // The partition that the server replaces by a newer copy, from another device.
    std::string Replaced;
    std::vector<std::string> Synced;
};

// Expects to be told inside the storage transaction that books the purchase, so that what an
// observer stores is kept or discarded together with the goods. It notes the call before it
// throws, so Heard also shows the calls that failed.
struct Observer final : Object, IRecoveredPurchaseObserver {
    explicit Observer(Ref<IKeyValueStorage> storage) : Storage(std::move(storage)) {}
    void OnPurchaseRecovered(const std::string& productName, std::int64_t ticket) override {
        EXPECT_TRUE(Storage->IsInTransaction());
        Heard.push_back(productName + " " + std::to_string(ticket));
        if (IsForgetful) {
            throw InvalidOperationError("It doesn't remember.");
        }
    }
    const Ref<IKeyValueStorage> Storage;
    bool IsForgetful = false;
    std::vector<std::string> Heard;
};

}  // namespace

// Builds a new container for each test, with one purchase booked by default: ticket 7 for 500
// coins. The members that are resolved from _tree must stay declared below it, since members are
// initialized in the order of their declaration.
class PaymentsTests : public testing::Test {
protected:
    PaymentsTests() { _payments->Book(7, {{.SkuId = static_cast<int>(SkuId::Coins), .Quantity = 500}}); }

    // Hands out purchases by adding them to the balances.
    RewardsHandler Credit() {
        // Adds the goods blindly and doesn't look at the ticket. If the services called it twice
        // for one purchase, the balance would show it, for example 1000 coins instead of 500.
        return [this](const std::vector<SkuItemDataModel>& skus, std::int64_t) {
            for (const auto& sku : skus) {
                _balances->Increase(SkuExtensions::GetSkuId(sku), SkuExtensions::GetAmount(sku));
            }
            return true;
        };
    }
    PurchaseResultData Buy(PurchaseData data = {.ProductName = "coins", .PageAttributeId = 5}) {
        return Await(_tree.Resolve<IPurchaseService>()->PurchaseAsync(std::move(data), Credit(), _caller.Token()));
    }
    void Recover() { Await(_tree.Resolve<IPurchaseRecoveryService>()->RecoverAsync(Credit(), _caller.Token())); }
    template <class T>
    T Await(Task<T> task) {
        // Two seconds are enough to open the store and do one more thing that takes a second.
        // Value() then rethrows if the task has failed or was cancelled, which the tests with
        // EXPECT_THROW need.
        _tree.Game.Step(2);
        return Outcome<T>(task.State()).Value();
    }
    std::string Analytics() {
        // Looks just at the last event, so it describes the purchase or recovery that ended last.
        const auto events = _tree.Resolve<TestAnalytics>()->Take();
        return events.empty() ? "" : events.back();
    }
    int Coins() { return _balances->GetBalance(SkuId::Coins); }
    int Bombs() { return _balances->GetBalance(SkuId::PowerUpBomb); }

    TestTree _tree{[](ContainerBuilder& builder) {
        builder.Install<CoreInstaller>();
        builder.Register<TestAnalytics>(Lifetime::Singleton)
            .As<IAnalyticsSender, ITechAnalyticsSender, TestAnalytics>();
        builder.Register<TestSync>(Lifetime::Singleton).As<IUserStateSync, TestSync>();
        builder.Register<Observer>(Lifetime::Singleton).As<IRecoveredPurchaseObserver, Observer>();
        builder.Install<SkuSystem::SkuSystemInstaller>();
        builder.Install<PaymentsInstaller>();
        // Has to follow PaymentsInstaller: this later registration takes the place of the real
        // PaymentFlowFactory, and the rest of the payments code stays real.
        builder.Register<TestPayments>(Lifetime::Singleton).As<IPaymentFlowFactory, TestPayments>();
    }};
    const Ref<TestPayments> _payments = _tree.Resolve<TestPayments>();
    const Ref<TestSync> _sync = _tree.Resolve<TestSync>();
    const Ref<SkuSystem::IBalanceService> _balances = _tree.Resolve<SkuSystem::IBalanceService>();
    CancellationSource _caller;
    const Annalo::CapturedLog _log;
};

// The purchase is credited while the server is unreachable, so it isn't acknowledged and comes
// back through the recovery. That recovery finds ticket 7 already credited, adds nothing, and
// makes up for the acknowledgement.
TEST_F(PaymentsTests, APurchaseIsHandedOutOnceHoweverOftenItComes) {
    _sync->SetOnline(false);
    EXPECT_TRUE(Buy().IsSuccess());
    EXPECT_EQ(Coins(), 500);
    EXPECT_EQ(_payments->Acknowledgements, 0) << "The server lacks the coins.";
    EXPECT_THAT(Analytics(), HasSubstr(R"("Result":"success","DurationMs":)"));

    _sync->SetOnline(true);
    _payments->Unfinished = {"coins"};
    Recover();
    EXPECT_THAT(Analytics(),
                HasSubstr(R"("TransactionTicket":7,"PriceAmount":null,"CurrencyCode":null,"IsRecovered":true)"));
    EXPECT_EQ(Coins(), 500);
    EXPECT_EQ(_payments->Acknowledgements, 1);

    // Earlier isn't set, so the purchase is still listed as unfinished and is found again. In this
    // state it needs neither coins nor another acknowledgement.
    _payments->Result->State = PurchaseState::AlreadyAcknowledged;
    Recover();
    EXPECT_EQ(Coins(), 500);
    EXPECT_EQ(_payments->Acknowledgements, 1);
}

// While an earlier purchase of the same product is open, a new one has to wait until that is
// closed, and gives up without charging if it can't be closed in time. Tickets 7, 8 and 9 are
// paid, 500 coins each, which makes the 1500 coins and three purchases at the end.
TEST_F(PaymentsTests, TheSameIsSoldAgainOnceTheFirstPurchaseIsClosed) {
    const auto book = [this](std::int64_t ticket) {
        _payments->Book(ticket, {{.SkuId = static_cast<int>(SkuId::Coins), .Quantity = 500}});
    };
    // Buys once while the server is silent, so that the purchase stays open.
    const auto open = [&](std::int64_t ticket) {
        _sync->Answer = {};
        book(ticket);
        EXPECT_TRUE(Buy().IsSuccess());
        _payments->Unfinished = {"coins"};
        // The open purchase is kept as Earlier and the next ticket is booked as Result. After
        // open(7) a recovery finds 7, while paying would give 8.
        _payments->Earlier = _payments->Result;
        book(ticket + 1);
    };
    const auto buy = [this] {
        return _tree.Resolve<IPurchaseService>()->PurchaseAsync({.ProductName = "coins"}, Credit(), _caller.Token());
    };
    Recover();  // opens the store
    open(7);
    const auto second = buy();
    // Five seconds of silence are not yet enough to give up, and nothing more has been paid. The
    // answer then closes ticket 7, and the waiting purchase goes on to pay for ticket 8.
    _tree.Game.Step(5);
    EXPECT_FALSE(second.IsFinished());
    EXPECT_EQ(_payments->Bought.size(), 1u);
    _sync->Answer.TryComplete(true);
    _tree.Game.Step(1);
    EXPECT_TRUE(Outcome(second.State()).Value().IsSuccess());
    EXPECT_EQ(Coins(), 1000);
    EXPECT_THAT(Analytics(),
                HasSubstr(R"("TransactionTicket":8,"PriceAmount":null,"CurrencyCode":null,"IsRecovered":false)"));

    // The server stays silent, or fails even to tell what the first purchase was.
    open(9);
    for (const bool fails : {false, true}) {
        if (fails) {
            _payments->Fail(TransactionIncompleteException("m"));
        }
        const auto third = buy();
        // Within these 20 seconds the purchase stops waiting. The status is Failed and not
        // WillBeRecovered, because the player already has the goods of ticket 9 and the new
        // purchase was never paid.
        _tree.Game.Step(20);
        EXPECT_EQ(Outcome(third.State()).Value().Status, PurchaseResultStatus::Failed) << "Nothing was charged.";
    }
    _payments->Error = nullptr;
    const auto left = buy();
    // The player leaves while the purchase still waits for ticket 9 to be closed, so it ends as
    // cancelled and Bought doesn't grow.
    _tree.Game.Step(1);
    _caller.Cancel();
    EXPECT_EQ(Outcome(left.State()).Value().Status, PurchaseResultStatus::Cancelled);
    EXPECT_EQ(Coins(), 1500);
    EXPECT_EQ(_payments->Bought.size(), 3u);
    _sync->Answer.TryComplete(true);
}

// The player taps the price while the recovery is at work, and both wait for the store. The server may be silent
// afterwards, so that the earlier purchase stays open.
TEST_F(PaymentsTests, WhatArrivesAfterTheTapIsNotPaidAgain) {
    for (const bool isSilent : {true, false}) {
        SCOPED_TRACE(isSilent);
        _sync->SetOnline(true);
        if (isSilent) {
            _sync->Answer = {};
        }
        _payments->Book(isSilent ? 7 : 8, {{.SkuId = static_cast<int>(SkuId::Coins), .Quantity = 500}});
        _payments->Earlier = _payments->Result;
        _payments->Unfinished = {"coins"};
        _payments->RecoverySeconds = 1;
        const auto before = Coins();
        const auto recovery = _tree.Resolve<IPurchaseRecoveryService>()->RecoverAsync(Credit(), {});
        // The tap has to come before the recovery is through. In the first round the store is
        // still opening after 0.9 seconds; in the second it is open, and the recovery itself takes
        // one second.
        _tree.Game.Step(0.9);
        const auto purchase = _tree.Resolve<IPurchaseService>()->PurchaseAsync({.ProductName = "coins"}, Credit(), {});
        _tree.Game.Step(4);
        // The tap is answered with the recovered purchase: it succeeds and is marked as recovered,
        // 500 coins are added once, and nothing is paid.
        EXPECT_TRUE(Outcome(purchase.State()).Value().IsSuccess());
        EXPECT_THAT(Analytics(), HasSubstr(R"("IsRecovered":true)"));
        EXPECT_EQ(Coins(), before + 500);
        EXPECT_THAT(_payments->Bought, IsEmpty());
        // Ends the silence of the first round, which closes ticket 7 and empties Unfinished. In
        // the second round the answer was given before, and this does nothing.
        _sync->Answer.TryComplete(true);
    }
    // He has that one now, so the next tap buys another.
    _payments->Book(9, {{.SkuId = static_cast<int>(SkuId::Coins), .Quantity = 500}});
    EXPECT_TRUE(Buy().IsSuccess());
    EXPECT_EQ(Coins(), 1500);
    EXPECT_EQ(_payments->Bought.size(), 1u);
}

// Ticket 7 brings 500 coins, and the 30 tickets from 100 to 129 bring one coin each. When ticket 7
// comes back after them it must still be known as credited, so the sum stays 530. A memory for
// tickets that keeps too few of them would fail here.
TEST_F(PaymentsTests, AReceiptThatStaysOpenForLongIsNotPaidOutAgain) {
    const auto first = _payments->Result;
    Buy();
    for (int ticket = 100; ticket < 130; ticket++) {
        _payments->Book(ticket, {{.SkuId = static_cast<int>(SkuId::PowerUpBomb), .Quantity = 1},
                                 {.SkuId = static_cast<int>(SkuId::Coins), .Quantity = 1}});
        Buy();
    }
    _payments->Result = first;
    _payments->Unfinished = {"coins"};
    Recover();
    EXPECT_EQ(Coins(), 530);
}

TEST_F(PaymentsTests, ASilentServerKeepsNobodyFromWhatHeHasBought) {
    // Opening takes one of the two seconds that Buy waits. Done beforehand, it leaves both to the
    // purchase and its wait for the server.
    Recover();  // opens the store
    _sync->Answer = {};
    EXPECT_TRUE(Buy().IsSuccess()) << "Within two seconds.";
    EXPECT_EQ(_payments->Acknowledgements, 0);
    // The buyer may be gone when the server answers.
    _caller.Cancel();
    _sync->Answer.TryComplete(true);
    // No step of the game lies between the answer and this check: the acknowledgement follows
    // directly from the answer, and the buyer's cancelled token doesn't stop it.
    EXPECT_EQ(_payments->Acknowledgements, 1);
}

// Bombs and coins lie in different partitions, "bingo" and "wallet". The server's copy overwrites
// the first during the sync, so the bombs are lost and the purchase must stay unacknowledged. The
// recovery then credits the bombs again but not the coins, which had survived.
TEST_F(PaymentsTests, WhatTheServerReplacesIsCreditedAgain) {
    _payments->Book(7, {{.SkuId = static_cast<int>(SkuId::PowerUpBomb), .Quantity = 3},
                        {.SkuId = static_cast<int>(SkuId::Coins), .Quantity = std::int64_t{1} << 40}});
    _sync->Replaced = "bingo";
    Buy();
    EXPECT_THAT(_sync->Synced, ElementsAre("bingo", "wallet"));
    // The quantity of 2^40 doesn't fit into an int. The balance ends at the largest int instead of
    // wrapping around.
    EXPECT_EQ(Coins(), std::numeric_limits<int>::max());
    EXPECT_EQ(Bombs(), 0);
    EXPECT_EQ(_payments->Acknowledgements, 0);

    // A balance below what was credited, as if the coins had been spent. The recovery mustn't take
    // that for a loss and fill it up again.
    _balances->Set(SkuId::Coins, 10);
    _sync->Replaced = "";
    _payments->Unfinished = {"coins"};
    Recover();
    EXPECT_EQ(Coins(), 10) << "They were there.";
    EXPECT_EQ(Bombs(), 3);
    EXPECT_THAT(_tree.Resolve<Observer>()->Heard, IsEmpty()) << "It counts as bought already.";
    EXPECT_EQ(_payments->Acknowledgements, 1);
}

TEST_F(PaymentsTests, WhatIsNotHandedOutStaysPaid) {
    const auto buy = [&](RewardsHandler handle) {
        return Await(_tree.Resolve<IPurchaseService>()->PurchaseAsync({.ProductName = "coins"}, std::move(handle), {}));
    };
    const auto refused = buy([&](const auto& skus, std::int64_t ticket) {
        // The goods are added first and refused afterwards. The check for 0 coins below shows that
        // the refusal undoes what the handler has already written.
        Credit()(skus, ticket);
        return false;
    });
    EXPECT_EQ(refused.Error, "Handling rewards before acknowledge was failed");
    EXPECT_EQ(refused.Status, PurchaseResultStatus::WillBeRecovered) << "Else he hears that nothing was charged.";
    EXPECT_THAT(Analytics(), HasSubstr(R"("ErrorType":"RewardsHandlingFailed")"));
    buy([&](const auto& skus, std::int64_t ticket) -> bool {
        Credit()(skus, ticket);
        throw InvalidOperationError("No.");
    });
    // This handler reports success, though the transaction that it opened and left has discarded everything.
    const auto booked = _payments->Result;
    // Whether the ticket is 7 or 0, a handler's success doesn't count if its transaction was
    // discarded.
    for (const int ticket : {7, 0}) {
        _payments->Book(ticket, {{.SkuId = static_cast<int>(SkuId::Coins), .Quantity = 500}});
        const auto discarded = buy([&](const auto&, std::int64_t) {
            (void)_tree.Resolve<IKeyValueStorage>()->BeginTransaction();
            return true;
        });
        EXPECT_EQ(discarded.Status, PurchaseResultStatus::WillBeRecovered) << ticket;
    }
    _payments->Result = booked;
    EXPECT_EQ(Coins(), 0);
    EXPECT_EQ(_payments->Acknowledgements, 0);
    // None of the attempts before may have marked ticket 7 as credited. Otherwise this purchase
    // would bring nothing, and the player would have paid for it.
    EXPECT_TRUE(Buy().IsSuccess());
    EXPECT_EQ(Coins(), 500);
}

// PurchaseAsync reports failures by the status and error of its result instead of throwing. The
// status tells the player whether nothing was charged, the goods will still come, or support is
// needed, and it goes with how loudly the failure is logged.
TEST_F(PaymentsTests, EveryFailureIsAResult) {
    struct Case {
        std::exception_ptr Error;
        PurchaseResultStatus Status;
        const char* Type;
        const char* Log;
    };
    using enum PurchaseResultStatus;
    const auto make = [](auto error) { return std::make_exception_ptr(std::move(error)); };
    // The type alone doesn't always decide: PaymentTransactionFailedException is recoverable with
    // "PENDING" but a case for support with "REWARD_FAILED".
    const Case cases[] = {
        {make(BillingResponseFailedException("m", {.DebugMessage = "d"})), Failed, "BillingResponseFailedException",
         "ERROR|ErrorHandler|m ResponseCode: Ok DebugMessage: d"},
        {make(PurchasingUnavailableException("m")), Failed, "PurchasingUnavailableException", "ERROR|ErrorHandler|m"},
        {make(TransactionNotCreatedException("NO", 5)), Failed, "TransactionNotCreatedException",
         "ERROR|ErrorHandler|Transaction creation rejected"},
        {make(PurchaseFailedException("m", "r")), Failed, "PurchaseFailedException", "ERROR|ErrorHandler|m"},
        {make(PurchaseIsPendingException("coins", 7)), WillBeRecovered, "PurchaseIsPendingException",
         "INFO |PurchaseService|Purchase of 'coins' stays unfinished (PurchaseIsPendingException). Recovery will try "
         "again"},
        {make(TransactionIncompleteException("m")), WillBeRecovered, "TransactionIncompleteException",
         "INFO |PurchaseService|Purchase of 'coins' stays"},
        {make(PaymentTransactionFailedException("PENDING")), WillBeRecovered, "PaymentTransactionFailedException",
         "INFO |PurchaseService|Purchase of 'coins' stays"},
        {make(PaymentTransactionFailedException("REWARD_FAILED")), ContactSupport, "PaymentTransactionFailedException",
         "ERROR|ErrorHandler|Payment transaction failed."},
        {make(IoError("m")), Failed, "IOException", "ERROR|ErrorHandler|Error purchasing payment: m"},
        {make(OperationCanceled()), Cancelled, "OperationCanceledException",
         "WARN |ErrorHandler|Purchase was cancelled because of operation cancel"}};
    // Opens the store while there is no error yet. The errors below then strike in the purchase
    // and not in the initialization.
    Buy();
    for (const auto& [error, status, type, log] : cases) {
        _payments->Error = error;
        EXPECT_EQ(Buy().Status, status) << type;
        // The analytics know fewer outcomes than the status: WillBeRecovered and ContactSupport
        // are sent as "failed" too.
        EXPECT_THAT(Analytics(),
                    HasSubstr(Text::Format(R"("Result":"{0}")", status == Cancelled ? "canceled" : "failed")));
        EXPECT_THAT(_log.Lines(), Contains(StartsWith(log)));
    }
    _payments->Unfinished = {"coins"};
    // The same IoError gave Failed in the table. With an unfinished purchase of the product it
    // becomes WillBeRecovered.
    _payments->Fail(IoError("m"));
    EXPECT_EQ(Buy().Status, WillBeRecovered) << "It was paid before.";
    _payments->Unfinished.clear();
    EXPECT_EQ(Buy({.Currency = CurrencyType::RV}).Error, "RV currency is not supported yet.");
    EXPECT_EQ(Buy({.Method = PaymentMethod::Dtc}).Error, "Payment channel 'Dtc' is not available in this build.");
    _payments->Error = nullptr;
    _payments->Result->State = PurchaseState::CancelledByUser;
    EXPECT_EQ(Buy().Status, Cancelled);
    _caller.Cancel();
    EXPECT_EQ(Buy().Status, Cancelled);
}

TEST_F(PaymentsTests, TheServerKnowsWhatIsBoughtByItsPage) {
    Buy();
    EXPECT_EQ(_payments->Bought.back().PageAttributeId, 5);
    EXPECT_FALSE(_payments->Bought.back().CustomPurchaseParameters);
    Buy({.ProductName = "offer", .PageId = "p1"});
    // Refers into the last element of Bought, so no further purchase may be made while it is in
    // use: the vector could move its elements.
    const auto& custom = _payments->Bought.back().CustomPurchaseParameters;
    EXPECT_EQ(custom->PurchaseSource, "KAVO_EXTERNAL_PAGE");
    EXPECT_EQ(Json::Write(custom->PurchaseParameters), R"({"externalPageId":"p1"})");
}

// InvalidProductException for an unfinished purchase is expected when it was handed out in the
// meantime. Neither the recovery nor a purchase may log it as an error.
TEST_F(PaymentsTests, WhatIsHandedOutMeanwhileIsNoError) {
    Recover();  // opens the store
    _payments->Unfinished = {"coins"};
    _payments->Fail(InvalidProductException("m", "coins"));
    Recover();
    EXPECT_EQ(Buy().Status, PurchaseResultStatus::WillBeRecovered);
    EXPECT_THAT(_log.Lines(), Not(Contains(StartsWith("ERROR"))));
}

TEST_F(PaymentsTests, RecoveryTriesThemAll) {
    _payments->Unfinished = {"offer", "coins"};
    _tree.Resolve<Observer>()->IsForgetful = true;
    Recover();
    EXPECT_THAT(_payments->Recovered, ElementsAre("offer", "coins"));
    EXPECT_THAT(_tree.Resolve<Observer>()->Heard, ElementsAre("offer 7")) << "The second is the same purchase.";
    EXPECT_EQ(Coins(), 500);
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre(HasSubstr("It doesn't remember.")));

    _payments->Fail(PaymentTransactionFailedException("PENDING"));
    Recover();
    _payments->Fail(IoError("m"));
    Recover();
    // Three recoveries of two names each: a failure with the first doesn't keep the second from
    // being tried.
    EXPECT_EQ(_payments->Recovered.size(), 6u);
    EXPECT_THAT(_log.Lines(), Contains(StartsWith("WARN |ErrorHandler|Recovery of 'coins' stays unfinished")));
    EXPECT_THAT(_log.Lines(), Contains(StartsWith("ERROR|ErrorHandler|Failed to recover 'offer'")));
    // The server doesn't tell yet what was bought.
    _payments->Error = nullptr;
    const auto acknowledgements = _payments->Acknowledgements;
    // A ticket without goods can't be credited, so it mustn't be acknowledged and remains open for
    // a later recovery.
    _payments->Book(8, {});
    Recover();
    EXPECT_EQ(_payments->Acknowledgements, acknowledgements);
    _caller.Cancel();
    EXPECT_THROW(Recover(), OperationCanceled);
    // The fourth recovery has added two attempts. The cancelled one ends before it adds any.
    EXPECT_EQ(_payments->Recovered.size(), 8u);
}

// Two callers share one initialization. Cancelling the first ends its own waiting at once, while
// the second still gets the flow, and the factory was asked just once.
TEST_F(PaymentsTests, WhoLeavesStopsTheStoreForNobodyElse) {
    const auto provider = _tree.Resolve<IPaymentFlowProvider>();
    const auto leaving = provider->InitializeAsync(_caller.Token());
    auto staying = provider->GetPaymentFlowAsync(PaymentChannel::Store, {});
    _caller.Cancel();
    EXPECT_TRUE(Outcome(leaving.State()).IsCancelled());
    EXPECT_EQ(Await(std::move(staying)), _payments);
    EXPECT_EQ(_payments->Created, 1);
}

TEST_F(PaymentsTests, AStoreThatFailedIsTriedAgain) {
    const auto provider = _tree.Resolve<IPaymentFlowProvider>();
    _payments->Fail(IoError("away"));
    EXPECT_THROW(Await(provider->InitializeAsync({})), IoError);
    _payments->Error = nullptr;
    Await(provider->InitializeAsync({}));
    // The failed flow isn't reused: the second attempt asks the factory for a new one.
    EXPECT_EQ(_payments->Created, 2);
}

// Names are asked for once even if they are repeated, already cached or still being fetched for
// somebody else. So the second call asks just for "gems" and waits for "coins" from the first,
// though the first caller has left.
TEST_F(PaymentsTests, EachPriceIsAskedForOnce) {
    const auto prices = _tree.Resolve<IProductPriceService>();
    int fetched = 0;
    const auto counting = prices->ProductsFetched().Subscribe([&] { fetched++; });
    const auto leaving = prices->FetchProductsAsync({"coins", "coins", "unknown"}, _caller.Token());
    auto staying = prices->FetchProductsAsync({"coins", "gems"}, {});
    _caller.Cancel();
    EXPECT_TRUE(Outcome(leaving.State()).IsCancelled());
    Await(std::move(staying));
    EXPECT_THAT(_payments->Asked, ElementsAre(ElementsAre("coins", "unknown"), ElementsAre("gems")));
    EXPECT_EQ(prices->GetCachedPrice("coins")->FormattedPrice, "$4.99");
    EXPECT_FALSE(prices->GetCachedPrice("unknown"));
    // One event for each of the two requests that brought prices, not for each product.
    EXPECT_EQ(fetched, 2);

    _payments->Fail(IoError("away"));
    // "gems" is cached, but "unknown" never got a price and is asked for again. The failure is
    // logged and not thrown, so this Await succeeds.
    Await(prices->FetchProductsAsync({"unknown", "gems"}, {}));
    EXPECT_EQ(_payments->Asked.back(), std::vector<std::string>{"unknown"});
    EXPECT_THAT(_log.Lines(), Contains(StartsWith("WARN |ErrorHandler|Failed to fetch product prices")));
}

}  // namespace Kavo::Features::Payments
