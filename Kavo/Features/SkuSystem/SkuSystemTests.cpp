/*
 * Checks the economy through its interfaces, with the core and the economy installed in one
 * container and analytics replaced by a recorder. The fixture writes each balance event down as a
 * short text such as "Coins 0>10". Told() hands over the texts and empties the list, so an
 * expectation covers only what has happened since the last call, and the order of the lines in a
 * test matters. A test that needs more installers calls Start() again, which replaces the scope.
 */
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"

#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/Scopes/ScopeFactory.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"
#include "Kavo/Features/Wallet/WalletService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::SkuSystem {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The economy on the real store.
class SkuSystemTests : public testing::Test {
protected:
    SkuSystemTests() { Start(); }
    ~SkuSystemTests() override { _scope->Dispose(); }

    // The old scope ends before the new one is built, so a second call acts like a restart of the
    // app: what was stored before is found again.
    void Start(const Installer& more = {}) {
        if (_scope) {
            _scope->Dispose();
        }
        ContainerBuilder builder;
        builder.Install<CoreInstaller>();
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
        builder.Install<SkuSystemInstaller>();
        // Additions are installed last, after the core and the economy. By default there are none.
        if (more) {
            more(builder);
        }
        _scope = builder.Build();
        _storage = _scope->Resolve<IKeyValueStorage>();
        _balances = _scope->Resolve<IBalanceService>();
        _context = _scope->Resolve<IBalanceContext>();
        // The subscriptions begin after the scope is built, so changes made while it is being
        // built are not told.
        _changed = _balances->BalanceChanged().Subscribe([this](SkuId skuId, int before, int after) {
            _told.push_back(Text::Format("{0} {1}>{2}", skuId, before, after));
        });
        _notEnough = _balances->NotEnoughBalance().Subscribe(
            [this](SkuId skuId) { _told.push_back("too few " + Enums::Name(skuId)); });
    }
    // The exchange leaves an empty list behind, so no event is seen by two expectations.
    std::vector<std::string> Told() { return std::exchange(_told, {}); }
    std::vector<std::string> Analytics() { return _scope->Resolve<TestAnalytics>()->Take(); }
    template <class T>
    Ref<T> Resolve() {
        return _scope->Resolve<T>();
    }

    // The destructor of the fixture disposes the scope while the game and the log still exist.
    TestGame _game;
    const Annalo::CapturedLog _log;
    Ref<Resolver> _scope;
    Ref<IKeyValueStorage> _storage;
    Ref<IBalanceService> _balances;
    Ref<IBalanceContext> _context;

private:
    // Declared before the subscriptions, whose callbacks write to it, and therefore destroyed
    // after them.
    std::vector<std::string> _told;
    Subscription _changed;
    Subscription _notEnough;
};

TEST_F(SkuSystemTests, SpendsWhatThereIsAndNoMore) {
    _balances->Set(SkuId::Coins, 10);
    // Nothing can be spent with zero or a negative amount, and neither raises an event. An
    // increase by zero is silent too, while a negative one is an error of the caller.
    EXPECT_FALSE(_balances->TrySpend(SkuId::Coins, 0) || _balances->TrySpend(SkuId::Coins, -1));
    _balances->Increase(SkuId::Coins, 0);
    EXPECT_THROW(_balances->Increase(SkuId::Coins, -1), ArgumentError);
    EXPECT_THAT(Told(), ElementsAre("Coins 0>10"));
    // Both calls have to refuse, so the || runs the two of them, and each tells once that there
    // are too few.
    EXPECT_FALSE(_balances->TrySpend(SkuId::Coins, 11) || _balances->EnsureEnoughBalance(SkuId::Coins, 11));
    EXPECT_THAT(Told(), ElementsAre("too few Coins", "too few Coins"));
    EXPECT_TRUE(_balances->TrySpend(SkuId::Coins, 10));
    EXPECT_THAT(Told(), ElementsAre("Coins 10>0"));
    // An empty balance is stored as 0 and not removed.
    EXPECT_EQ(_storage->TryGetJson("wallet/coins_balance"), "0");

    // The sum would be 4,000,000,000, which an int can't hold. The balance stops at the largest
    // int, 2,147,483,647, and doesn't wrap around to a negative one.
    _balances->Set(SkuId::Stars, 2'000'000'000);
    _balances->Increase(SkuId::Stars, 2'000'000'000);
    EXPECT_EQ(_balances->GetBalance(SkuId::Stars), std::numeric_limits<int>::max());
}

TEST_F(SkuSystemTests, ChangesAreToldWithTheirReasonOnceTheyAreStored) {
    // The open transaction holds the event back until the commit.
    auto transaction = _storage->BeginTransaction();
    {
        // The context ends with this block, before the commit, and the movement still carries its
        // source and action. The reason therefore has to be taken when the balance changes, not
        // when the change is told. The last two arguments become the id "round_3".
        auto context = _context->CreateContext("Hourly Rewards", BalanceMovementConsts::ActionClaimRewards, "round", 3);
        _balances->Increase(SkuId::Stars, 5);
    }
    EXPECT_THAT(Told(), IsEmpty());
    transaction.Commit();
    EXPECT_THAT(Told(), ElementsAre("Stars 0>5"));
    EXPECT_THAT(Analytics(),
                ElementsAre(R"(BALANCE_MOVEMENT {"SkuId":15430003,"Source":"Hourly Rewards","Action":"Claim Rewards",)"
                            R"("SourceId":"round_3","BalanceBefore":0,"BalanceAfter":5})"));
    {
        // This transaction is never committed, so its 100 stars are dropped without an event. The
        // next one says 5>6, not 105>106.
        auto discarded = _storage->BeginTransaction();
        _balances->Increase(SkuId::Stars, 100);
    }
    EXPECT_EQ(_balances->GetBalance(SkuId::Stars), 5);
    // No context is open here. The change still goes through, but it leaves a line in the log and
    // no movement in the analytics.
    _balances->Increase(SkuId::Stars, 1);
    EXPECT_THAT(Told(), ElementsAre("Stars 5>6"));
    EXPECT_THAT(Analytics(), IsEmpty());
    EXPECT_THAT(_log.Lines(), Contains(HasSubstr("wasn't covered by context")));
}

TEST_F(SkuSystemTests, ContextsEndInAnyOrder) {
    // Gives the source of the current context, or "none" when no context is open.
    auto source = [&] {
        const auto scope = _context->TryGetCurrent();
        return scope ? scope->Source : "none";
    };
    auto outer = _context->CreateContext("outer", "Use");
    auto inner = _context->CreateContext("inner", "Use");
    EXPECT_EQ(_context->TryGetCurrent()->SourceId, std::nullopt);
    // The outer context ends first, and the inner one must stay current. A plain stack that drops
    // its top would fail here.
    outer.Reset();
    EXPECT_EQ(source(), "inner");
    inner.Reset();
    EXPECT_EQ(source(), "none");
}

TEST_F(SkuSystemTests, FollowsTheStateThatTheServerSends) {
    _balances->Set(SkuId::Coins, 1000);
    _balances->Set(SkuId::Stars, 3);
    // Throws away the events of the setup, so that only the change from the server is left to
    // check.
    Told();
    // Only the coins are in this partition. The listeners hear the step from the local balance to
    // the new one, and nothing about the stars.
    _storage->ReplacePartition("wallet", {{"coins_balance", "900"}}, {1, 1});
    EXPECT_THAT(Told(), ElementsAre("Coins 1000>900"));
}

TEST_F(SkuSystemTests, TokensGoWithTheirEvent) {
    auto registry = Resolve<SkuRegistry>();
    // Without a registration the balance can be read, as 0, but not increased.
    EXPECT_EQ(_balances->GetBalance(SkuId::MomentumToken), 0);
    EXPECT_THROW(_balances->Increase(SkuId::MomentumToken, 1), ArgumentError);
    // The token is registered for as long as this handle lives, and a second registration during
    // that time throws, even for another partition.
    auto momentum = registry->RegisterSku(SkuId::MomentumToken, "momentum");
    EXPECT_THROW((void)registry->RegisterSku(SkuId::MomentumToken, "another"), InvalidOperationError);
    _balances->Increase(SkuId::MomentumToken, 12);
    Told();

    auto rewards = Resolve<IRewardsRegistry>();
    rewards->SetRewardContent(
        "r", SkuExtensions::ToCollection({{SkuId::MomentumToken, 30}, {SkuId::Coins, 100}, {SkuId::Stars, 5}}, "r"));
    // The content is read anew each time because it depends on the event. While that runs, the 30
    // tokens are in it. Afterwards they become 1 coin, which is merged with the 100 coins into one
    // entry of 101, and the 5 stars stay.
    auto content = [&] { return Json::Write(rewards->GetRewardContent("r").Skus); };
    EXPECT_THAT(content(), HasSubstr(R"("amount":30)"));
    // A change without a context would add a line to the log, so the number of lines shows whether
    // the loss of the tokens was taken for one.
    const auto logged = _log.Lines().size();
    momentum.Reset();
    EXPECT_THAT(Told(), ElementsAre("MomentumToken 12>0"));
    EXPECT_EQ(_log.Lines().size(), logged) << "Nobody has moved them.";
    // A coin replaces the tokens.
    EXPECT_EQ(content(), R"([{"skuId":15430001,"skuData":{"amount":101}},{"skuId":15430003,"skuData":{"amount":5}}])");
    EXPECT_THAT(_log.Lines(), Contains(HasSubstr("r : MomentumToken is not active - fallback to Coins: 1")));
    EXPECT_THROW(rewards->GetRewardContent("unknown"), ArgumentError);
}

// An item without an owner once cost the player the whole reward, and the caller his transaction.
TEST_F(SkuSystemTests, AnItemWithoutAnOwnerCostsOnlyItself) {
    auto transaction = _storage->BeginTransaction();
    // A write of the caller in the same transaction, which must survive the item that fails.
    _storage->Set("quests/done", true);
    // The item that can't be claimed stands in the middle, so the stars after it show that the
    // claim goes on.
    Resolve<IRewardClaimService>()->Claim(
        SkuExtensions::ToCollection({{SkuId::Coins, 7}, {SkuId::InviteFriendsBottle, 1}, {SkuId::Stars, 2}}, "r"));
    transaction.Commit();
    EXPECT_EQ(_storage->TryGet<bool>("quests/done"), true);
    EXPECT_THAT(Told(), ElementsAre("Coins 0>7", "Stars 0>2"));
    EXPECT_THAT(_log.Lines(), Contains(HasSubstr("Failed to claim reward")));
}

TEST_F(SkuSystemTests, RewardsArePendingUntilTheyAreSeen) {
    auto pending = Resolve<IPendingBalanceService>();
    std::vector<std::string> changes;
    auto changed = pending->PendingChanged().Subscribe([&](SkuId skuId) { changes.push_back(Enums::Name(skuId)); });
    // The same item twice, and an amount of zero, to see how both are counted.
    SkuCollectionDto reward{.Skus = {SkuExtensions::Create(SkuId::Coins, 100), SkuExtensions::Create(SkuId::Coins, 50),
                                     SkuExtensions::Create(SkuId::Stars, 0)}};
    pending->Add("", reward);
    pending->Add("hourly", reward);
    pending->Add("daily", reward);
    // The "hourly" and "daily" rewards raise one event for each of their two coin entries and none
    // for the zero stars. Together they hold 2 * 150 = 300 coins.
    EXPECT_THAT(std::exchange(changes, {}), ElementsAre("Coins", "Coins", "Coins", "Coins"));
    EXPECT_EQ(pending->GetPendingAmount(SkuId::Coins), 300);

    // Only 150 coins are pending here. Asking for 200 is refused as a whole, not cut down to 150,
    // and no event is raised.
    pending->Confirm("hourly", SkuId::Coins, 200);
    pending->Confirm("hourly", SkuId::Stars, 1);
    pending->Confirm("unknown", SkuId::Coins, 1);
    EXPECT_THAT(changes, IsEmpty()) << "So much isn't pending.";
    // 150 - 50 leaves 100 coins in a single entry, and the zero stars don't appear.
    pending->Confirm("hourly", SkuId::Coins, 50);
    EXPECT_EQ(Json::Write(*pending->GetPendingReward("hourly")),
              R"({"skus":[{"skuId":15430001,"skuData":{"amount":100}}],"reward_id":"hourly"})");
    // Confirming the last of it removes the reward itself, not just its amount.
    pending->Confirm("hourly", SkuId::Coins, 100);
    EXPECT_FALSE(pending->GetPendingReward("hourly"));
    // "hourly" is gone already and is passed over. "daily" raises one event for its coins,
    // although they were added as two entries, which makes three with the two confirmations above.
    pending->ConfirmAll(std::vector<std::string>{"hourly", "daily"});
    EXPECT_EQ(pending->GetPendingAmount(SkuId::Coins), 0);
    EXPECT_THAT(changes, ElementsAre("Coins", "Coins", "Coins"));
}

TEST_F(SkuSystemTests, ACounterLeavesOutWhatHasNotArrived) {
    const auto canvas = SceneObject::Create("Canvas");
    const auto counter =
        Instantiate(Assets::Load<Template<BalancePanelWidgetView>>("Defaults/BalancePanelWidgetView"), canvas.Get());
    const auto panel = Resolve<ISkuWidgetsFactory>()->CreateBalancePanel(counter);
    const auto pending = Resolve<IPendingBalanceService>();
    // Steps the game before it reads the label, so that the panel has had time to show the new
    // value.
    auto shown = [&] {
        _game.Step(0.3);
        return counter->Owner().Find("_balanceText")->FindInChildren<Label>()->Text;
    };
    _balances->Set(SkuId::Coins, 1000);
    // The balance of 1000 includes the gift, so the counter shows 1000 - 150 = 850.
    pending->Add("gift", {{SkuExtensions::Create(SkuId::Coins, 150)}, {}});
    EXPECT_EQ(shown(), "850");
    // This leaves a balance of 100 with 150 still pending. The difference is -50, and the counter
    // stops at 0. Once the gift is confirmed, it shows the whole 100.
    _balances->TrySpend(SkuId::Coins, 900);
    EXPECT_EQ(shown(), "0") << "What is on its way can be spent already.";
    pending->ConfirmAll("gift");
    EXPECT_EQ(shown(), "100");
    panel->Dispose();
}

TEST_F(SkuSystemTests, AmountsAreSpreadOverWhatFlies) {
    // Each batch gets 10 / 3 = 3, and the remainder of 1 goes to the first.
    EXPECT_THAT(SplitIntoBatches(10, 3), ElementsAre(4, 3, 3));
    // With less than one for each batch, the last ones get 0, but the number of batches stays as
    // asked.
    EXPECT_THAT(SplitIntoBatches(2, 3), ElementsAre(1, 1, 0));
    // Without an amount or without batches the list is empty, so there are no batches of zero.
    EXPECT_THAT(SplitIntoBatches(0, 3), IsEmpty());
    EXPECT_THAT(SplitIntoBatches(5, 0), IsEmpty());
}

TEST_F(SkuSystemTests, NewPlayersGetSomethingToBeginWithOnce) {
    const Installer wallet = [](ContainerBuilder& builder) { builder.Install<Wallet::WalletInstaller>(); };
    // The first start with the wallet pays out and reports ten movements. The other two find the
    // balances in the store and must neither add to them nor report anything.
    for (int start = 0; start < 3; start++) {
        Start(wallet);
        EXPECT_EQ(_balances->GetBalance(SkuId::Coins), 20000);
        EXPECT_EQ(_balances->GetBalance(SkuId::PowerUpSuperCharger), 400);
        EXPECT_THAT(Analytics(), testing::SizeIs(start == 0 ? 10 : 0));
    }
    // The balances and the flag were stored in one transaction.
    EXPECT_EQ(_storage->GetTransactions("wallet").size(), 1u);
    EXPECT_EQ(_storage->TryGetJson("wallet/state"), R"({"is_initial_balance_set":true})");
    EXPECT_THAT(Told(), IsEmpty()) << "The end of the scope takes nothing away.";
}

}  // namespace Kavo::Features::SkuSystem
