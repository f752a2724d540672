/*
 * Runs purchases through the whole game against a test back end and a simulated app store, and
 * checks that the player gets what was paid for exactly once. The fixture starts the game in its
 * constructor. Tests call End() and Start() to act out a restart, while the back end and the
 * phone's files stay as they are. A purchase begins with Buy(), is answered on the store's sheet
 * or by a simulation mode, and is driven to its end by ResultOf(). Bought() then reads the
 * balances, and HasReceipt() tells whether the store still waits for the game.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "App/Testing/RunCommand.h"
#include "App/Testing/TestApp.h"
#include "Backend/Feature.h"
#include "Base/Files.h"
#include "Engine/Host/Device.h"
#include "Engine/Preferences.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Monetization/OvraOfferFeature.h"
#include "Kavo/Features/Payments/IPurchaseRecoveryService.h"
#include "Kavo/Features/Payments/IPurchaseService.h"
#include "Kavo/Features/Payments/PurchaseSimulationSwitch.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/Halcy.Payments/OtherStoresApiServices.h"
#include "Libraries/Halcy.Payments/SubscriptionPaymentApiService.h"
#include "Libraries/Halcy.Payments/TransactionsApiService.h"
#include "Libraries/Halcy.PersonalOffers/PersonalOffersClient.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace App {

using namespace Kavo::Features::Payments;
using Kavo::Features::SkuSystem::IBalanceService;

namespace {

// Buy() asks for the first item by its product name and its page 4711. The item's amounts, 500 and
// 3, are the divisors in Bought(), so they have to change together. The second item uses the other
// forms of the configuration: a list of cost options, and rewards nested under "skus".
// EveryClientFindsItsService buys it by its page "offer".
const Backend::Feature shop("payments_test", {{.Configuration = R"({"items": [
    {"cost": {"productName": "kavo.coins_500.499", "pageAttributeId": "4711"},
     "rewards": [{"skuId": 15430001, "skuData": {"amount": 500}}, {"skuId": 15431016, "skuData": {"amount": 3}}]},
    {"costOptions": [{"realMoneyCostObject": {"mobileProductName": "kavo.offer.199", "externalPageId": "offer"}}],
     "rewards": {"skus": [{"skuId": 15430003, "skuData": {"amount": 7}}]}}]})"}});

}  // namespace

// Buys in the whole program, from the real back end.
class PaymentsAppTests : public testing::Test {
protected:
    PaymentsAppTests() { Start(); }
    ~PaymentsAppTests() override { End(); }

    // Builds a new root on the same back end and command holder, then steps the game so that the
    // startup can run. After End() this is the next launch of the same installation.
    void Start() {
        _root = Make<RootLifetimeScope>(_backend.Server->Url(), _commands);
        _game.Step(3);
    }
    void End() {
        // Emptying _root first makes a second call do nothing. The destructor relies on this when
        // a test has already ended the game.
        if (const auto root = std::exchange(_root, nullptr)) {
            TestApp::End(_game, _backend, *root, _coroutines);
        }
    }
    template <class T>
    Ref<T> Resolve() const {
        return _commands->Current()->Resolve<T>();
    }
    void Simulate(PurchaseSimulationMode mode) { Resolve<PurchaseSimulationSwitch>()->Mode = mode; }

    // Adds what was bought to the balances, without the popups that features show.
    RewardsHandler Credit() const {
        // The handler holds the balance service itself and not the fixture. It belongs to the
        // scope that was current when Credit() was called, so ask for a new handler after a
        // restart.
        return [balances = Resolve<IBalanceService>()](const std::vector<SkuItemDataModel>& skus, std::int64_t) {
            for (const auto& sku : skus) {
                balances->Increase(SkuExtensions::GetSkuId(sku), SkuExtensions::GetAmount(sku));
            }
            return true;
        };
    }
    // Starts the purchase and steps a single frame, so the returned task is usually still running.
    // The caller goes on with Answer() or ResultOf().
    Task<PurchaseResultData> Buy() {
        auto purchase = Resolve<IPurchaseService>()->PurchaseAsync(
            {.ProductName = "kavo.coins_500.499", .PageAttributeId = 4711}, Credit(), {});
        _game.StepFrame();
        return purchase;
    }
    PurchaseResultStatus ResultOf(const Task<PurchaseResultData>& purchase) {
        // Gives up after 1000 frames of 0.1, which is 100 in game time, so a purchase that hangs
        // can't hang the test.
        for (int frame = 0; frame < 1000 && !purchase.IsFinished(); frame++) {
            _game.StepFrame(0.1);
        }
        return Outcome(purchase.State()).Value().Status;
    }
    void Answer(const char* button) {
        // The sheet needs a moment to open before its button can be tapped.
        _game.Step(0.5);
        _game.Tap(std::string("StoreSheet/Panel/") + button);
    }
    // Returns how many times the player has got the product, counted by its coins and by its bombs.
    std::pair<int, int> Bought() const {
        const auto balances = Resolve<IBalanceService>();
        // Takes 20000 coins and 400 bombs as the start. With 21000 coins and 406 bombs the result
        // is {2, 2}. The division drops remainders, so 20499 coins still count as 0 purchases.
        return {(balances->GetBalance(SkuId::Coins) - 20000) / 500,
                (balances->GetBalance(SkuId::PowerUpBomb) - 400) / 3};
    }
    // Both numbers have to agree, so a purchase that brought its coins but not its bombs, {1, 0},
    // fails the comparison.
    static constexpr std::pair<int, int> Times(int count) { return {count, count}; }
    // Whether the app store keeps a receipt that the game hasn't finished yet.
    static bool HasReceipt() {
        const auto receipts = Device().DataFolder() / "store-receipts.json";
        // A missing file and an empty list both mean that no receipt is open.
        return Files::Exists(receipts) && Files::Read(receipts) != "[]";
    }

    TestGame _game;
    const TestBackend _backend;
    // Counted after the game and the back end exist but before the first root does. End() passes
    // it on as the number to compare with, so the order of these fields matters.
    const std::size_t _coroutines = LiveCoroutines();
    // Fields are initialized before the constructor's body calls Start(), so the welcome round and
    // the terms are settled before the first launch. The holder outlives each root and gives
    // Resolve() the scope of the current one.
    const Ref<Kavo::Cheats::CommandScopeHolder> _commands = [] {
        SkipWelcomeRound();
        AcceptTerms();
        return Make<Kavo::Cheats::CommandScopeHolder>();
    }();
    Ref<RootLifetimeScope> _root;
};

TEST_F(PaymentsAppTests, ThePlayerPaysOnTheStoresSheet) {
    const Annalo::CapturedLog log;
    // The store's file may be damaged.
    Files::Write(Device().DataFolder() / "store-receipts.json", "[{");
    auto purchase = Buy();
    Answer("_closeButton");
    EXPECT_EQ(ResultOf(purchase), PurchaseResultStatus::Cancelled);
    purchase = Buy();
    Answer("_buyButton");
    EXPECT_EQ(ResultOf(purchase), PurchaseResultStatus::Success);
    EXPECT_EQ(Bought(), Times(1));
    EXPECT_FALSE(HasReceipt());

    purchase = Buy();
    Answer("_payLaterButton");
    EXPECT_EQ(ResultOf(purchase), PurchaseResultStatus::WillBeRecovered);
    EXPECT_EQ(ResultOf(Buy()), PurchaseResultStatus::WillBeRecovered) << "It is on its way.";
    // This restart comes before the payment has arrived, so the count stays at 1. After the longer
    // wait and another start it is 2, and the receipt is finished.
    End();
    Start();
    EXPECT_EQ(Bought(), Times(1));
    _game.Step(30);
    End();
    Start();
    EXPECT_EQ(Bought(), Times(2));
    EXPECT_FALSE(HasReceipt());

    Simulate(PurchaseSimulationMode::Fail);
    EXPECT_EQ(ResultOf(Buy()), PurchaseResultStatus::Failed);
    // The app may end while the store's sheet is open.
    Simulate(PurchaseSimulationMode::Real);
    purchase = Buy();
    _game.Step(0.5);
    EXPECT_FALSE(purchase.IsFinished());
    // Ending the game has to finish the waiting purchase too, or its task would stay suspended
    // with nobody left to answer it.
    End();
    EXPECT_TRUE(purchase.IsFinished());
}

// Only when the payment has arrived does the offer count as taken, which opens its free entries.
TEST_F(PaymentsAppTests, AnOfferPaidLaterIsTaken) {
    // The constructor has already started a game without these features. It is ended first, so
    // that the next start finds them handed out.
    End();
    _backend.Server->HandOut({"ovra_offer", "room"});
    Start();
    EXPECT_TRUE(RunCommand(*_commands, "setRoom", R"({"room": 4})"));
    _game.Step(3);
    const auto purchase = Resolve<IPurchaseService>()->PurchaseAsync(
        {.ProductName = "kavo.one_plus_three.499", .PageId = "one-plus-three"}, Credit(), {});
    Answer("_payLaterButton");
    EXPECT_EQ(ResultOf(purchase), PurchaseResultStatus::WillBeRecovered);
    // Resolves the state at each call, so both checks below see the current one.
    const auto isTaken = [this] {
        return Resolve<Kavo::Features::Monetization::OvraOfferFeatureState>()->IsClaimed("one-plus-three", "main");
    };
    EXPECT_FALSE(isTaken());
    // Unlike in the test before, there is no restart here: the running game itself has to notice
    // the payment.
    _game.Step(80);
    EXPECT_TRUE(isTaken()) << "It arrives by itself, also for who has no coins to play for.";
    // Measured from the 20000 that Bought() takes as the start, this is 60000 more.
    EXPECT_EQ(Resolve<IBalanceService>()->GetBalance(SkuId::Coins), 80000);
}

// Copies the files of the phone and of the back end in each frame from the payment on. The game then starts from each
// copy, as after the app was killed in that frame.
TEST_F(PaymentsAppTests, KilledAtAnyMomentThePlayerHasWhatHePaidForOnce) {
    const TestFolder copies;
    const auto phone = Device().DataFolder();
    // Reads each file only once, because the back end may replace it meanwhile.
    const auto copy = [](const Files::Path& from, const Files::Path& to) {
        // Clears the target, so that no file of a later moment survives when an earlier state is
        // put back.
        Files::DeleteFolder(to);
        for (const auto& entry : std::filesystem::recursive_directory_iterator(from)) {
            std::ifstream file(entry.path(), std::ios::binary);
            // Skips files ending in ".new", and files that vanished between the listing and the
            // opening, which leave the stream in a failed state. Folders need no copy of their
            // own, because they are created for the files in them.
            if (entry.is_directory() || entry.path().extension() == ".new" || !file) {
                continue;
            }
            const auto copied = to / std::filesystem::relative(entry.path(), from);
            std::filesystem::create_directories(copied.parent_path());
            std::ofstream(copied, std::ios::binary)
                << std::string(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
        }
    };
    Simulate(PurchaseSimulationMode::Succeed);
    // The back end answers that the transaction is still in process, so the copies include moments
    // when the payment is made but not yet confirmed.
    _backend.Server->Fail(
        {.path = "/android-api/transaction/update", .change = Json::Parse(R"({"result":{"status":"IN_PROCESS"}})")});
    const auto purchase = Buy();
    // Tests keep preferences in memory, so the files don't have them.
    std::vector<Preferences> settings;
    int moments = 0;
    // Copying begins with the first frame that has a receipt and then goes on without a gap, so
    // the frame in which the receipt disappears is included. If it appears in frame 10 and is gone
    // in frame 20, with the purchase finished, there are 11 moments.
    for (int frame = 0; frame < 600 && (!purchase.IsFinished() || HasReceipt()); frame++) {
        _game.StepFrame();
        if (HasReceipt() || moments > 0) {
            copy(phone, copies.Path / ("phone" + std::to_string(moments)));
            copy(_backend.Folder.Path, copies.Path / ("backend" + std::to_string(moments)));
            // The index in this list equals the number in the folder names, which is how the loop
            // below puts the three parts of a moment together again.
            settings.push_back(Preferences::Current());
            moments++;
        }
    }
    // Without enough moments the loop below would pass while checking little or nothing.
    ASSERT_GT(moments, 3);
    for (int moment = 0; moment < moments; moment++) {
        SCOPED_TRACE(moment);
        // The running game has to end before its files are replaced, or it could write its own
        // state over the copy.
        End();
        copy(copies.Path / ("phone" + std::to_string(moment)), phone);
        copy(copies.Path / ("backend" + std::to_string(moment)), _backend.Folder.Path);
        Preferences::Current() = settings[moment];
        Start();
        EXPECT_EQ(Bought(), Times(1));
        EXPECT_FALSE(HasReceipt());
    }
}

TEST_F(PaymentsAppTests, WithAnyServiceFailingNothingIsLostOrGivenTwice) {
    const Annalo::CapturedLog log;
    Simulate(PurchaseSimulationMode::Succeed);
    // Counts over all 25 combinations of path and failure, which share one game and its balances.
    // A reward that is lost or given twice therefore also shows in the later rounds.
    int bought = 0;
    const auto noResult = Json::Parse(R"({"result":null})");
    for (const auto* path : {"/android-api/transaction/update", "/transaction-service/public/transaction/create",
                             "/transaction-service", "/kavo-user-state", "/android-api"}) {
        // The kinds of failure are an error status, a connection that is cut, silence, a reply
        // without a result, and an error that lasts for many calls. Silence is the one with
        // negative seconds, and BreakSilence() ends it.
        for (const auto& failure : {Backend::Failure{.path = path, .status = 500},
                                    {.path = path, .cut = true},
                                    {.path = path, .calls = 1000, .seconds = -1},
                                    {.path = path, .change = noResult},
                                    {.path = path, .calls = 100, .status = 503}}) {
            SCOPED_TRACE(Json::Write(failure));
            _backend.Server->Fail(failure);
            const auto result = ResultOf(Buy());
            // The failures are removed before the silence is broken, so that whatever the game
            // sends next meets a working server.
            _backend.Server->ForgetFailures();
            _backend.Server->BreakSilence();
            // Has to be read before the recovery, which finishes the receipt. If creating the
            // transaction fails, there may be neither a receipt nor a success; then nothing was
            // paid and the balances must not move.
            const auto isPaid = HasReceipt() || result == PurchaseResultStatus::Success;
            EXPECT_NE(result, PurchaseResultStatus::ContactSupport);
            bought += isPaid ? 1 : 0;
            const auto recovery = Resolve<IPurchaseRecoveryService>()->RecoverAsync(Credit(), {});
            for (int frame = 0; frame < 100; frame++) {
                _game.StepFrame(0.1);
            }
            EXPECT_TRUE(recovery.IsFinished());
            EXPECT_EQ(Bought(), Times(bought));
            EXPECT_FALSE(HasReceipt());
        }
    }
    EXPECT_EQ(ResultOf(Buy()), PurchaseResultStatus::Success);
}

TEST_F(PaymentsAppTests, TheSameIsSoldAgainWithinSeconds) {
    const Annalo::CapturedLog log;
    Simulate(PurchaseSimulationMode::Succeed);
    // With the progress service silent, the first purchase still succeeds and credits the player,
    // but its receipt stays open. A second one of the same product then fails, and the count stays
    // at 1.
    _backend.Server->Fail({.path = "/kavo-user-state", .calls = 1000, .seconds = -1});
    EXPECT_EQ(ResultOf(Buy()), PurchaseResultStatus::Success);
    EXPECT_TRUE(HasReceipt());
    EXPECT_EQ(ResultOf(Buy()), PurchaseResultStatus::Failed) << "The server is silent.";
    EXPECT_EQ(Bought(), Times(1));
    // This purchase starts while the server is still silent. It must wait for the answer instead
    // of failing at once, and the same task succeeds when the silence ends.
    const auto again = Buy();
    _game.Step(1);
    _backend.Server->ForgetFailures();
    _backend.Server->BreakSilence();
    EXPECT_EQ(ResultOf(again), PurchaseResultStatus::Success);
    EXPECT_EQ(Bought(), Times(2));
}

// The phone's app store returns the receipts of all accounts, whoever plays.
TEST_F(PaymentsAppTests, WhatAnotherAccountHasPaidStaysItsOwn) {
    const Annalo::CapturedLog log;
    Simulate(PurchaseSimulationMode::Succeed);
    // The refused updates leave a paid receipt behind, which the test needs as its material.
    _backend.Server->Fail({.path = "/android-api/transaction/update", .calls = 100, .status = 400});
    EXPECT_EQ(ResultOf(Buy()), PurchaseResultStatus::WillBeRecovered);
    _backend.Server->ForgetFailures();
    End();
    const auto path = Device().DataFolder() / "store-receipts.json";
    const auto own = Files::Read(path);
    auto receipts = Json::Parse(own);
    // Changes the owner while the game is ended, so the next start finds a receipt that belongs to
    // somebody else.
    receipts.as_array().at(0).as_object()["obfuscatedAccountId"] = "another";
    Files::Write(path, Json::Write(receipts));
    Start();
    EXPECT_EQ(Bought(), Times(0));
    Simulate(PurchaseSimulationMode::Succeed);
    EXPECT_EQ(ResultOf(Buy()), PurchaseResultStatus::Success) << "It keeps nobody from buying the same.";
    EXPECT_EQ(Bought(), Times(1));
    // The receipt still open here is the other account's: the player's own purchase has just
    // succeeded.
    EXPECT_TRUE(HasReceipt());
    End();
    // Puts the original receipt back in place of the changed one. It now belongs to the player
    // again, so the next start credits it and the count goes from 1 to 2.
    Files::Write(path, own);
    Start();
    EXPECT_EQ(Bought(), Times(2));
    EXPECT_FALSE(HasReceipt());
}

TEST_F(PaymentsAppTests, WhoTapsAPriceAfterAFailedLoginIsLoggedInAtOnce) {
    const Annalo::CapturedLog log;
    End();
    _backend.Server->Fail({.path = "/login-service", .calls = 1000, .status = 400, .code = "new"});
    Start();
    // Stops the test here if the login did not fail, because the purchase below would then prove
    // nothing about logging in again.
    ASSERT_EQ(Resolve<Kavo::Core::ILoginStateProvider>()->State(), Kavo::Core::LoginState::Failed);
    // The server works again, but the game isn't restarted, so the purchase itself has to bring
    // about the login.
    _backend.Server->ForgetFailures();
    Simulate(PurchaseSimulationMode::Succeed);
    EXPECT_EQ(ResultOf(Buy()), PurchaseResultStatus::Success);
}

// The test also calls services that the game doesn't use.
TEST_F(PaymentsAppTests, EveryClientFindsItsService) {
    using namespace Halcy::Payments;
    // Taken from the running game, so the clients send their calls with the authorization of its
    // player.
    const auto http = Resolve<UserService::AuthorizedHttpServiceDecorator>();
    const auto url = _backend.Server->Url();
    const auto await = [&](auto task) {
        _game.Step(0.1);
        return Outcome(task.State()).Value();
    };
    const auto transactions = Make<TransactionsApiService>(url, http);
    // Each update gets a transaction of its own. The call to value() throws if the reply has no
    // ticket.
    const auto create = [&] {
        return await(transactions->CreateTransactionAsync(4711, std::nullopt, std::nullopt, {}))
            .TransactionTicket.value();
    };
    const std::vector<Ref<IUpdateTransactionApiService>> receipts = {
        Make<FakeUpdateTransactionApiService>(url, http), Make<Ios::IosPaymentsApiService>(url, http),
        Make<Amazon::AmazonPaymentsApiService>(url, http), Make<Samsung::SamsungPaymentsApiService>(url, http),
        Make<EPayments::EPaymentsApiService>(url, http)};
    // All five clients share one interface, so the same parameters serve for each. The quantity of
    // 500 is the first reward of page 4711 in the configuration above.
    for (const auto& client : receipts) {
        const auto receipt = std::make_shared<FakeUpdateTransactionParameters>();
        receipt->TransactionTicket = create();
        const auto status = await(client->UpdateTransactionAsync(receipt, {}));
        EXPECT_EQ(status.Status, TransactionStatus::Ok);
        EXPECT_EQ(status.TransactionInfo->TransactionDetails->SkuDetails.at(0).Quantity, 500);
    }
    EXPECT_EQ(await(Make<InternalPurchaseApiService>(url, http)->UpdateTransactionAsync(create(), {})).Status,
              TransactionStatus::Ok);
    const auto windows = Make<Windows::WindowsPaymentsApiService>(url, http);
    EXPECT_EQ(await(windows->UpdateTransactionAsync({.TransactionTicket = create()}, {})).Status,
              TransactionStatus::Ok);
    EXPECT_FALSE(await(windows->GetAccessTokenAsync({})).AccessToken.empty());
    EXPECT_TRUE(await(windows->GetUserSubscriptionAsync({})).StoreProductIds.empty());
    EXPECT_FALSE(await(Make<Ios::IosPaymentsApiService>(url, http)->GetUuidAsync({})).empty());
    EXPECT_FALSE(await(Make<EPayments::EPaymentsApiService>(url, http)->GetKvarnTokenAsync({})).AuthToken.empty());
    EXPECT_TRUE(
        await(Make<Amazon::AmazonPaymentsApiService>(url, http)->GetUserSubscriptionAsync({})).ReceiptIds.empty());
    EXPECT_FALSE(
        await(Make<SubscriptionPaymentService::SubscriptionPaymentApiService>(url, http)->GetSubscriptionsState(
                  "Google", {}))
            .IsTrialUsed);
    const auto offers = Make<Halcy::PersonalOffers::PersonalOffersClient>(url, http);
    // The configuration has a page named "offer" but none named "another", so the second purchase
    // is turned down with false and not with an error.
    EXPECT_TRUE(await(offers->PurchaseAsync("offer", 1, std::nullopt, std::nullopt, {})));
    EXPECT_FALSE(await(offers->PurchaseAsync("another", 1, std::nullopt, std::nullopt, {})));
}

}  // namespace App
