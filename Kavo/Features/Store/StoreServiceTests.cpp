/*
 * Runs purchases through StoreService in a TestShop whose server, customer and balances the tests
 * control. Each test starts with 100 coins and three items: pack and bombs cost coins, pile costs
 * money. Buy starts a purchase and answers its claim, StatusOf settles it, and the balances and
 * purchase counts then show what it did. The last test leaves buying aside and follows what
 * decides whether the panel of power-ups is visible.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Kavo/Features/Payments/Testing/TestShop.h"
#include "Kavo/Features/Store/Service/StorePrices.h"
#include "Kavo/Features/Store/Service/StoreService.h"

namespace Kavo::Features::Store {

using Payments::BuyProductStatus;
using testing::ElementsAre;

class StoreServiceTests : public testing::Test {
protected:
    StoreServiceTests() {
        _shop.Features.Server->Say("store", R"({"eventId": "default", "startTimeSec": 1, "configuration": {"sections": {
            "offers": [
                {"id": "pack", "rewards": [{"skuId": 15430003, "skuData": {"amount": 5}}], "primeCurrency": 15430003,
                 "cost": {"type": "COINS", "priceValue": 10}, "maxPurchaseAmount": 2},
                {"id": "pile", "rewards": [{"skuId": 15430001, "skuData": {"amount": 900}}], "primeCurrency": 15430001,
                 "cost": {"type": "REAL_MONEY", "productName": "pile", "pageAttributeId": "12", "priceValue": 4.99}}
            ],
            "singles": [{"items": [
                {"id": "bombs", "rewards": [{"skuId": 15431016, "skuData": {"amount": 3}}],
                 "cost": {"type": "COINS", "priceValue": 70.9}}
            ]}]
        }}})");
        _shop.Open();
        _shop.Resolve<SkuSystem::IBalanceService>()->Set(SkuId::Coins, 100);
    }

    // Claiming is completed once the purchase has started, and then replaced so that the next
    // purchase has a claim of its own to wait for. A purchase that is still paying at that moment
    // meets the new Claiming later, so its test has to complete that one itself.
    Task<Payments::BuyProductResult> Buy(const std::string& itemId) {
        auto bought = _shop.Resolve<IStoreService>()->PurchaseAsync(itemId, {});
        _shop.Customer->Claiming.TryComplete(nullptr);
        _shop.Customer->Claiming = {};
        return bought;
    }
    BuyProductStatus StatusOf(const Task<Payments::BuyProductResult>& bought) { return Settle(bought).Value().Status; }
    int CountOf(const std::string& itemId) { return _shop.Resolve<IStoreService>()->GetPurchaseCount(itemId); }

    // Constructed before the constructor's body, which already uses it. StoreService is registered
    // under its own type too, because a test calls OnPurchaseRecovered on it directly.
    Payments::TestShop _shop{[](ContainerBuilder& builder) {
        builder.Register<StoreFeatureConfiguration>(Lifetime::Singleton)
            .As<StoreFeatureConfiguration, IFeatureConfiguration>();
        builder.Register<StoreFeatureState>(Lifetime::Singleton).As<StoreFeatureState, IFeatureState>();
        builder.Register<StoreService>(Lifetime::Singleton).As<IStoreService, StoreService>();
    }};
};

TEST_F(StoreServiceTests, CoinsBuyAsLongAsThereAreAny) {
    EXPECT_EQ(StatusOf(Buy("nothing")), BuyProductStatus::Refused);
    EXPECT_EQ(StatusOf(Buy("bombs")), BuyProductStatus::Success);
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 30) << "What is left of a coin is not charged.";
    EXPECT_EQ(_shop.Balance(SkuId::PowerUpBomb), 3);
    // After 100 - 70 the 30 coins left are too few for another 70, and a refused purchase must not
    // raise the count.
    EXPECT_EQ(StatusOf(Buy("bombs")), BuyProductStatus::Refused);
    EXPECT_EQ(CountOf("bombs"), 1);

    EXPECT_EQ(StatusOf(Buy("pack")), BuyProductStatus::Success);
    EXPECT_EQ(StatusOf(Buy("pack")), BuyProductStatus::Success);
    // Two packs took the 30 coins down to 10, which would still pay for a third, so it is the
    // limit of 2 that refuses here.
    EXPECT_EQ(StatusOf(Buy("pack")), BuyProductStatus::Refused) << "It was there twice.";
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 10);
    EXPECT_EQ(_shop.Balance(SkuId::Stars), 10);
    EXPECT_EQ(_shop.Pending(SkuId::Stars), 0);
}

TEST_F(StoreServiceTests, CoinsOnTheirWayToTheCounterCannotBeSpentYet) {
    _shop.Resolve<SkuSystem::IPendingBalanceService>()->Add("round",
                                                            {.Skus = {SkuExtensions::Create(SkuId::Coins, 31)}});
    // The 31 pending coins are part of the 100, so only 69 can be spent and the price of 70 is
    // refused. Confirming them frees all 100.
    EXPECT_EQ(StatusOf(Buy("bombs")), BuyProductStatus::Refused);
    _shop.Resolve<SkuSystem::IPendingBalanceService>()->ConfirmAll("round");
    EXPECT_EQ(StatusOf(Buy("bombs")), BuyProductStatus::Success);
}

TEST_F(StoreServiceTests, MoneyBuysWhatTheServerNames) {
    // A fresh Paying keeps the payment open, so that pack is tried while pile is still unfinished.
    _shop.Customer->Paying = {};
    const auto first = Buy("pile");
    EXPECT_EQ(StatusOf(Buy("pack")), BuyProductStatus::Refused) << "One thing at a time.";
    _shop.Customer->Paying.TryComplete();
    _shop.Customer->Claiming.TryComplete(nullptr);
    EXPECT_EQ(StatusOf(first), BuyProductStatus::Success);
    // 100 coins plus the 500 of the customer's purchase. The 900 in the configuration are not what
    // is credited.
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 600);
    EXPECT_EQ(CountOf("pile"), 1);

    _shop.Resolve<StoreService>()->OnPurchaseRecovered("pile", 78);
    EXPECT_EQ(CountOf("pile"), 2) << "He paid, and the game was closed.";

    _shop.Customer->Bought.clear();
    EXPECT_EQ(StatusOf(Buy("pile")), BuyProductStatus::WillBeRecovered)
        << "It stays open until there is something to give.";
    EXPECT_EQ(CountOf("pile"), 2);
    _shop.Customer->Bought = {SkuExtensions::Create(SkuId::Coins, 500)};
    // This time there are coins to give, but they can't be saved. Count, balance and pending
    // amount must all stay as they were.
    _shop.Customer->IsStorageFull = true;
    EXPECT_EQ(StatusOf(Buy("pile")), BuyProductStatus::WillBeRecovered);
    EXPECT_EQ(CountOf("pile"), 2) << "What could not be stored did not happen.";
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 600);
    EXPECT_EQ(_shop.Pending(SkuId::Coins), 0);
}

TEST_F(StoreServiceTests, ThePanelOfPowerUpsFollowsThePlayerBeforeTheList) {
    const auto store = _shop.Resolve<IStoreService>();
    std::vector<bool> told;
    const auto changed =
        store->PowerUpItemsVisibilityChanged().Subscribe([&](bool isVisible) { told.push_back(isVisible); });
    // The repeated true is not told again. The toggle hides the panel and starts the manual mode,
    // in which the list's false and true raise nothing. The last of them is remembered, though, so
    // the reset tells true, the third entry.
    store->InvokePowerUpOffersVisibilityChanged(true);
    store->InvokePowerUpOffersVisibilityChanged(true);
    store->TogglePowerUpItemsManually();
    store->InvokePowerUpOffersVisibilityChanged(false);
    store->InvokePowerUpOffersVisibilityChanged(true);
    EXPECT_FALSE(store->IsPowerUpItemsVisible());
    store->ResetPowerUpItemsManualMode();
    EXPECT_THAT(told, ElementsAre(true, false, true));
}

}  // namespace Kavo::Features::Store
