/*
 * Buys through the real command in a TestShop and checks three things: what the player has, what
 * he gets to see, and that no overlay or presentation is left behind. The customer records what is
 * shown in Seen, and its Claiming and Paying hold a claim or a payment open until a test completes
 * them. TakeSeen also empties the record, so each check after it covers only what is new. Each
 * test starts with 100 coins.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Engine/UI/CanvasGroup.h"
#include "Kavo/Features/Payments/Testing/TestShop.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Payments {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;

class BuyProductTests : public testing::Test {
protected:
    BuyProductTests() { _balances->Set(SkuId::Coins, 100); }

    // Gives the player so many stars, as pending. Refuses if there are none to give.
    std::optional<std::string> Grant(int stars) {
        // Returning none is how a grant refuses; with a price already paid, the command must then
        // undo that too.
        if (stars == 0) {
            return std::nullopt;
        }
        // The content is registered first, as the claim finds it by its id.
        _shop.Resolve<SkuSystem::IRewardsRegistry>()->SetRewardContent(
            "stars", {{SkuExtensions::Create(SkuId::Stars, stars)}, "stars"});
        _shop.Resolve<SkuSystem::IRewardClaimService>()->ClaimAsPending("stars");
        return "stars";
    }
    Task<BuyProductResult> BuyForCoins(int price, int stars, CancellationToken token = {}) {
        return _command->ExecuteAsync(
            BuyProductRequest::ForBalance([this, price] { return _balances->TrySpend(SkuId::Coins, price); },
                                          {"Common", "common.ok"}, [this, stars] { return Grant(stars); }),
            std::move(token));
    }
    Task<BuyProductResult> BuyForMoney() {
        return _command->ExecuteAsync(BuyProductRequest::ForMoney({.ProductName = "pile"}, {"Common", "common.ok"},
                                                                  [this](const auto&, auto) { return Grant(3); }),
                                      {});
    }

    TestShop _shop{[](ContainerBuilder&) {}};
    TestCustomer& _customer = *_shop.Customer;
    // The comma opens the shop before the command is resolved. `_shop` has to be declared above,
    // because members are initialized in the order of their declaration.
    Ref<IBuyProductCommand> _command = (_shop.Open(), _shop.Resolve<IBuyProductCommand>());
    Ref<SkuSystem::IBalanceService> _balances = _shop.Resolve<SkuSystem::IBalanceService>();
};

TEST_F(BuyProductTests, FromTheBalancesAllOrNothing) {
    // 101 coins are more than the 100 there are, so TrySpend fails and no grant is tried.
    auto bought = BuyForCoins(101, 3);
    EXPECT_EQ(Settle(bought).Value().Status, BuyProductStatus::Refused);
    EXPECT_THAT(_customer.TakeSeen(), IsEmpty()) << "What to say is the caller's.";
    // Here the 80 coins are taken first, and then the grant of 0 stars refuses. The balance of 100
    // below shows that the price came back.
    bought = BuyForCoins(80, 0);
    EXPECT_EQ(Settle(bought).Value().Status, BuyProductStatus::Failed);
    EXPECT_THAT(_customer.TakeSeen(), ElementsAre("common.purchase-failed"));
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 100);

    bought = BuyForCoins(80, 3);
    // The claim is still open at this point, yet the payment is already stored: 100 - 80 = 20
    // coins, and 3 stars that are pending until the claim ends.
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 20);
    EXPECT_EQ(_shop.Pending(SkuId::Stars), 3);
    EXPECT_THAT(_customer.TakeSeen(), ElementsAre("home", "claims"));
    // Ends the claim as if the player had taken the reward; only then does the lobby go back to
    // where he was.
    _customer.Claiming.TryComplete(nullptr);
    EXPECT_THAT(_customer.TakeSeen(), ElementsAre("back"));
    EXPECT_TRUE(Settle(bought).Value().IsSuccess());
    EXPECT_EQ(_customer.Overlays, 0);
    EXPECT_FALSE(_shop.Resolve<IPresentationChain>()->HasPresentations());
}

TEST_F(BuyProductTests, WhatSomebodyWithinHasDiscardedIsNotBought) {
    const Annalo::CapturedLog log;
    // The grant begins a transaction within the command's own and drops it uncommitted at once.
    // The stars granted after that must not save the purchase: the outer commit fails, and the 80
    // coins and the 3 stars are both undone.
    const auto bought = _command->ExecuteAsync(
        BuyProductRequest::ForBalance([this] { return _balances->TrySpend(SkuId::Coins, 80); }, {"Common", "common.ok"},
                                      [this] {
                                          (void)_shop.Resolve<IKeyValueStorage>()->BeginTransaction();
                                          return Grant(3);
                                      }),
        {});
    EXPECT_EQ(Settle(bought).Value().Status, BuyProductStatus::Failed);
    EXPECT_THAT(_customer.TakeSeen(), ElementsAre("common.purchase-failed"));
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 100);
    EXPECT_EQ(_shop.Pending(SkuId::Stars), 0);
}

TEST_F(BuyProductTests, WhatDoesNotLandCanBeSpentAllTheSame) {
    // The lobby's pages may go before the purchase is cancelled.
    for (const bool hasPages : {true, false}) {
        _customer.HasPages = hasPages;
        CancellationSource leaving;
        // Two rounds at 40 coins each fit into the 100.
        const auto bought = BuyForCoins(40, 3, leaving.Token());
        EXPECT_EQ(_shop.Pending(SkuId::Stars), 3);
        // Cancels in the middle of the claim. The task ends as cancelled, but the pending stars
        // are confirmed on the way out, so they move to the balance.
        leaving.Cancel();
        EXPECT_EQ(bought.Status(), TaskStatus::Cancelled);
        EXPECT_EQ(_shop.Pending(SkuId::Stars), 0);
        EXPECT_EQ(_customer.Overlays, 0);
        EXPECT_FALSE(_shop.Resolve<IPresentationChain>()->HasPresentations());
    }
    // 3 stars from each of the two rounds.
    EXPECT_EQ(_shop.Balance(SkuId::Stars), 6);
    _customer.Claiming.TryComplete(nullptr);
}

TEST_F(BuyProductTests, ForMoneyThePlayerHearsHowItWent) {
    // Each case holds what the payment returns, the status expected of the command, and what the
    // player sees in order. A cancelled payment adds no notice after the payment itself.
    const std::tuple<PurchaseResultData, BuyProductStatus, std::vector<std::string>> cases[] = {
        {PurchaseResultData{PurchaseResultStatus::Cancelled}, BuyProductStatus::Cancelled, {"pays pile"}},
        {PurchaseResultData{PurchaseResultStatus::Failed, "No network."},
         BuyProductStatus::Failed,
         {"pays pile", "common.purchase-failed"}},
        {PurchaseResultData{PurchaseResultStatus::WillBeRecovered, "Later."},
         BuyProductStatus::WillBeRecovered,
         {"pays pile", "common.purchase-recovery-will-proceed.message"}},
        {PurchaseResultData{PurchaseResultStatus::ContactSupport, "Odd."},
         BuyProductStatus::ContactSupport,
         {"pays pile", "common.purchase-contact-support.message"}},
    };
    for (const auto& [payment, status, notice] : cases) {
        SCOPED_TRACE(Enums::Name(status));
        _customer.Payment = payment;
        // A fresh one for each case, because the one before has been completed and wouldn't hold
        // the payment open.
        _customer.Paying = {};
        const auto bought = BuyForMoney();
        EXPECT_EQ(_customer.Overlays, 1) << "Nobody taps the store meanwhile.";
        // Reads Seen without emptying it, so that the payment is still the first entry in the
        // comparison at the end of the case.
        EXPECT_THAT(_customer.Seen, ElementsAre("pays pile")) << "What arrives after the tap must not be sold again.";
        auto& game = _shop.Features.Game;
        // Gives the waiting sign a second to become fully visible while the payment is still open.
        game.Step(1);
        ASSERT_TRUE(game.World->Find("Waiting"));
        EXPECT_EQ(game.World->Find("Waiting")->Get<CanvasGroup>()->Alpha, 1) << "He sees that something goes on.";
        _customer.Paying.TryComplete();
        EXPECT_EQ(Settle(bought).Value().Status, status);
        EXPECT_EQ(_customer.Overlays, 0);
        // The sign must go with the overlay, whatever the status is.
        EXPECT_FALSE(game.World->Find("Waiting"));
        EXPECT_THAT(_customer.TakeSeen(), ElementsAreArray(notice));
    }
}

// The rewards can't be stored, so the purchase is reported as one that will be recovered and not
// as failed. Until then the player must have the stars neither as pending nor in his balance.
TEST_F(BuyProductTests, RewardsThatCouldNotBeStoredAreNotPending) {
    _customer.IsStorageFull = true;
    EXPECT_EQ(Settle(BuyForMoney()).Value().Status, BuyProductStatus::WillBeRecovered);
    EXPECT_EQ(_shop.Pending(SkuId::Stars), 0);
    EXPECT_EQ(_shop.Balance(SkuId::Stars), 0);
}

}  // namespace Kavo::Features::Payments
