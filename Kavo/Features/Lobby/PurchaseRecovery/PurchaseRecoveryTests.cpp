/*
 * Runs the real recovery controller against a fake purchase service and fake popups, and follows
 * balances, pending amounts and popups through one visit of the lobby. The test puts purchases
 * into Unfinished, steps the clock past the controller's pauses and closes popups through Closing.
 * Payment and popup are checked separately, because all the coins arrive at once while the popups
 * wait for each other.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/CoreInstaller.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Testing/TestAnalytics.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Features/Lobby/PurchaseRecovery/PurchaseRecoveryController.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"

namespace Kavo::Features::Lobby {

namespace {

struct Purchases final : Object, Payments::IPurchaseRecoveryService {
    explicit Purchases(Ref<IKeyValueStorage> storage) : _storage(std::move(storage)) {}
    Task<> RecoverAsync(Payments::RewardsHandler handleRewards, CancellationToken) override {
        // The list is emptied as it is read, so a later recovery does not deliver the same
        // purchases again.
        for (const auto& skus : std::exchange(Unfinished, {})) {
            auto transaction = _storage->BeginTransaction();
            EXPECT_TRUE(handleRewards(skus, 7));
            transaction.Commit();
        }
        // This transaction is never committed. Each recovery offers these 7000 coins, and they
        // must show up neither in the balance nor in a popup.
        auto discarded = _storage->BeginTransaction();
        EXPECT_TRUE(handleRewards({SkuExtensions::Create(SkuId::Coins, 7000)}, 8));
        return ReadyTask();
    }
    std::vector<std::vector<SkuItemDataModel>> Unfinished;

private:
    Ref<IKeyValueStorage> _storage;
};

struct Popups final : Object, IShowPopupControllerCommand {
    bool HasActivePopup() const override { return false; }
    Task<AnyResult> ShowRequestAsync(PopupRequest request, CancellationToken token) override {
        Shown.push_back(
            std::static_pointer_cast<RewardClaimPopup::RewardClaimPopupArguments>(request.Argument)->RewardId);
        co_await Attached(Closing.Task(), std::move(token));
        // A completed source would close the next popup at once, so each one that is closed leaves
        // a new source behind.
        Closing = {};
        co_return nullptr;
    }
    std::vector<std::string> Shown;
    CompletionSource<> Closing;
};

}  // namespace

// The first popup is closed by the player, the second by the lobby's end.
TEST(PurchaseRecoveryTests, PaidOnceAndShownOneAfterTheOther) {
    TestTree tree([](ContainerBuilder& builder) {
        builder.Install<CoreInstaller>();
        builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
        builder.Register<TestLogin>(Lifetime::Singleton).As<ILoginStateProvider, TestLogin>();
        builder.Register<Purchases>(Lifetime::Singleton).As<Payments::IPurchaseRecoveryService, Purchases>();
        builder.Register<Popups>(Lifetime::Singleton).As<IShowPopupControllerCommand, Popups>();
        builder.Install<SkuSystem::SkuSystemInstaller>();
    });
    const auto popups = tree.Resolve<Popups>();
    const auto coins = [&] { return tree.Resolve<SkuSystem::IBalanceService>()->GetBalance(SkuId::Coins); };
    const auto pending = [&] {
        return tree.Resolve<SkuSystem::IPendingBalanceService>()->GetPendingAmount(SkuId::Coins);
    };
    // The empty purchase in the middle must bring neither coins nor a popup: 500 + 30 = 530 coins
    // and two popups.
    tree.Resolve<Purchases>()->Unfinished = {
        {SkuExtensions::Create(SkuId::Coins, 500)}, {}, {SkuExtensions::Create(SkuId::Coins, 30)}};
    const auto before = coins();

    CancellationSource lobby;
    const auto recovery =
        tree.Root->ExecuteAndWaitResultAsync<PurchaseRecoveryController>(lobby.Token(), lobby.Token());
    // Nothing is paid yet, because the flow still waits for the login.
    EXPECT_EQ(coins(), before);
    tree.Resolve<TestLogin>()->Succeed("anna");
    EXPECT_EQ(coins(), before + 530);
    EXPECT_EQ(pending(), 530);
    EXPECT_EQ(popups->Shown.size(), 1);
    popups->Closing.TryComplete();
    tree.Game.Step(0.1);
    EXPECT_EQ(popups->Shown.size(), 2);
    EXPECT_NE(popups->Shown[0], popups->Shown[1]);
    popups->Closing.TryComplete();
    // Long enough for the pauses of 10 and 20 seconds, whose recoveries find nothing new to show.
    tree.Game.Step(60);
    EXPECT_EQ(popups->Shown.size(), 2);

    // Purchases that are completed only later are found during the same visit of the lobby.
    for (const int more : {30, 60}) {
        tree.Resolve<Purchases>()->Unfinished = {{SkuExtensions::Create(SkuId::Coins, 30)}};
        // The pause is 40 seconds in the first turn and 80 in the second, so 200 seconds reach the
        // next recovery in both.
        tree.Game.Step(200);
        EXPECT_EQ(coins(), before + 530 + more);
        popups->Closing.TryComplete();
    }
    // After a purchase that stays unfinished, the lobby looks again sooner.
    tree.Resolve<IEventBus>()->Publish(Payments::PurchaseUnfinishedEvent());
    // Without the event the pause would last 160 seconds. Now 11 seconds outlast the first short
    // pause of 10, and the 20 seconds below outlast the second.
    tree.Game.Step(11);
    tree.Resolve<Purchases>()->Unfinished = {{SkuExtensions::Create(SkuId::Coins, 30)}};
    tree.Game.Step(20);
    EXPECT_EQ(coins(), before + 620);
    EXPECT_EQ(popups->Shown.size(), 5);
    // Ends the visit while the fifth popup is open, so its reward is still in the controller's
    // list.
    lobby.Cancel();
    tree.Game.Step(0.1);
    EXPECT_TRUE(recovery.IsFinished());
    // Of the 620 coins paid, the controller confirms only the 30 of the cancelled popup, which
    // leaves 590.
    EXPECT_EQ(pending(), 590) << "Their popups have flown the others, in the game.";
}

}  // namespace Kavo::Features::Lobby
