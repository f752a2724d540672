/*
 * Tests the offers section with its real view, the real store service and a test shop around them.
 * Each test opens the section with offers made for it, steps the game's time and looks at the
 * cards that are left. Time is what drives most of it: offers get their end relative to the
 * server's clock, and the steps carry the section past it.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Canvas.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Core/TimerService/ServerTime.h"
#include "Kavo/Features/Payments/Testing/TestShop.h"
#include "Kavo/Features/Store/Controllers/StoreOffersSectionController.h"
#include "Kavo/Features/Store/Service/StoreService.h"

namespace Kavo::Features::Store {

using testing::ElementsAre;
using testing::IsEmpty;

class StoreOffersSectionTests : public testing::Test {
protected:
    // Fixed texts, so that no card depends on fetched prices.
    struct Prices final : Object, IStorePriceFormatter {
        Event<>& LabelsChanged() override { return Changed; }
        std::string FormatPrice(const StoreCostDataModel&) const override { return "$1"; }
        std::string FormatOldPrice(const StoreCostDataModel&) const override { return ""; }
        Event<> Changed;
    };

    StoreOffersSectionTests() {
        _canvas->Add<Canvas>();
        _shop.Open();
    }
    ~StoreOffersSectionTests() override { Close(); }

    // An offer that ends so many seconds from now, by the server's clock.
    static StoreOfferItemDataModel Offer(const std::string& id, int seconds) {
        StoreOfferItemDataModel offer{{.Id = id, .Rewards = {SkuExtensions::Create(SkuId::Coins, 5)}}};
        offer.EndTimeSec = ServerTime::UnixSeconds() + seconds;
        offer.LayoutType = StoreOfferLayoutType::Carousel;
        return offer;
    }
    // Closes the section before, so a test can open several in a row. The short step at the end
    // gives the new section time to run before anything is checked.
    void Open(const std::vector<StoreOfferItemDataModel>& offers) {
        Close();
        _view =
            Instantiate(Assets::Load<Template<StoreOffersSectionView>>("Art/popups/kavo-ui-popup-store/OffersSection"),
                        _canvas.Get());
        _section = _shop.Features.Scope->Create<StoreOffersSectionController>();
        _section->SetView(_view);
        _section->Initialize(offers);
        _shop.Features.Game.Step(0.1);
    }
    void Close() {
        // The exchange makes a second call do nothing, which the destructor relies on when a test
        // never opened a section. The controller goes before the view it works on.
        if (const auto section = std::exchange(_section, nullptr)) {
            section->Dispose();
            Destroy(&_view->Owner());
        }
    }
    std::vector<std::string> Cards() const {
        std::vector<std::string> ids;
        std::ranges::transform(_view->Owner().AllInChildren<StoreOfferCardView>(), std::back_inserter(ids),
                               [](const auto& card) { return card->ItemId(); });
        return ids;
    }

    Payments::TestShop _shop{[](ContainerBuilder& builder) {
        builder.Register<StoreFeatureConfiguration>(Lifetime::Singleton)
            .As<StoreFeatureConfiguration, IFeatureConfiguration>();
        builder.Register<StoreFeatureState>(Lifetime::Singleton).As<StoreFeatureState, IFeatureState>();
        builder.Register<StoreService>(Lifetime::Singleton).As<IStoreService>();
        builder.Register<StorePurchaseRequests>(Lifetime::Singleton);
        builder.Register<Prices>(Lifetime::Singleton).As<IStorePriceFormatter>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
    }};
    const Handle<SceneObject> _canvas = SceneObject::Create("Canvas");
    Handle<StoreOffersSectionView> _view;
    Ref<StoreOffersSectionController> _section;
};

TEST_F(StoreOffersSectionTests, OffersEndByTheServersClock) {
    for (const auto hours : {-3, 6}) {
        SCOPED_TRACE(hours);
        // Moves the server's clock away from the device's in both directions. If the section went
        // by the device's clock, it would drop "soon" at once when the server is behind, and keep
        // "over" when the server is ahead.
        ServerTime::Observe(ServerTime::UtcNow() + std::chrono::hours(hours), TimeSpan::zero());
        Open({Offer("over", -60 * 60), Offer("soon", 5)});
        EXPECT_THAT(Cards(), ElementsAre("soon"));
        // 0.1 seconds passed in Open, so this makes 7.1, beyond the 5 that "soon" had.
        _shop.Features.Game.Step(7);
        EXPECT_THAT(Cards(), IsEmpty());
    }
}

TEST_F(StoreOffersSectionTests, TheCarouselStaysWithACardThatIsThere) {
    Open({Offer("a", 8), Offer("b", 12), Offer("c", 4), Offer("d", 8)});
    const auto carousel = _view->Owner().FindInChildren<CarouselScrollView>();
    // Index 2 is "c", the card that ends first, after 4 seconds.
    carousel->SetActiveIndex(2, false);
    // Now 6.1 seconds are over: "c" is gone, and "d" has moved up to index 2.
    _shop.Features.Game.Step(6);
    EXPECT_THAT(Cards(), ElementsAre("a", "b", "d"));
    EXPECT_EQ(carousel->ActiveIndex(), 2) << "The next one takes its place.";
    // At 10.1 seconds "a" and "d" have both passed their 8, so index 2 no longer exists and the
    // carousel has to fall back to the only card.
    _shop.Features.Game.Step(4);
    EXPECT_THAT(Cards(), ElementsAre("b")) << "Both were over at once.";
    EXPECT_EQ(carousel->ActiveIndex(), 0);
    // At 14.1 seconds "b" has passed its 12 as well, and an empty carousel is hidden.
    _shop.Features.Game.Step(4);
    EXPECT_FALSE(carousel->Owner().IsActiveInHierarchy());
}

TEST_F(StoreOffersSectionTests, WhatIsSoldOutCannotBeTapped) {
    auto offer = Offer("pack", 60);
    offer.MaxPurchaseAmount = 1;
    Open({offer});
    const auto button = _view->Owner().Find("_buyButton")->Get<Button>();
    EXPECT_TRUE(button->Interactable);
    // Stands in for a purchase: the count is written first and the event raised after it, in the
    // order the service keeps, because the card looks at the count when it hears the event.
    _shop.Resolve<StoreFeatureState>()->Data()->PurchaseCountByItemId["pack"] = 1;
    _shop.Resolve<IStoreService>()->ItemPurchased().Raise("pack");
    EXPECT_FALSE(button->Interactable);
    // A card that sells out while the store is open stays and only loses its button; opening the
    // section again leaves it out.
    Open({offer});
    EXPECT_THAT(Cards(), IsEmpty());
}

}  // namespace Kavo::Features::Store
