/*
 * Plays the store and the offer popups through the screen: the tests tap objects, let game time
 * pass and then compare balances, open popups and visible pages. The helpers of the fixture both
 * tap and wait, so a test reads as a list of what the player does, and the seconds they use up
 * count wherever an end time is near. A purchase for money takes three steps in this order: buy,
 * answer the sheet of the app store, collect the reward. The expected amounts build on each other
 * within a test, because the balance carries over from one purchase to the next.
 */
#include <gmock/gmock.h>

#include "App/Testing/OfferGift.h"
#include "Kavo/Core/Controllers/IAppIdleState.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/TimerService/ServerTime.h"
#include "Kavo/Features/Monetization/Views/OfferEntryView.h"
#include "Kavo/Features/Monetization/Widget/OfferNavButton.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/Store/Service/IStoreService.h"
#include "Kavo/Features/Store/StoreFeature.h"
#include "Kavo/Features/Store/Views/StorePopupView.h"
#include "Kavo/Features/Store/Views/StoreTabsView.h"
#include "Kavo/Features/UI/DisconnectPopupController.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using namespace Kavo::Features;
using Kavo::Core::SkuId;

// Buys by taps, against the real back end and the stand-in for the app store.
class StoreTests : public testing::Test {
protected:
    StoreTests() { _game.Step(2); }

    template <class T>
    std::vector<Handle<T>> All() const {
        return _app.All<T>();
    }
    int Balance(SkuId skuId) const { return _app.Resolve<SkuSystem::IBalanceService>()->GetBalance(skuId); }
    // False both for an object that doesn't exist and for one that is there but hidden. Where a
    // test must know that something is gone, it asks Find instead.
    bool IsShown(const char* path) const {
        const auto object = _game.World->Find(path);
        return object && object->IsActiveInHierarchy();
    }

    void OpenStore() {
        _app.Tap("_bottomPanelView/_storeTab");
        _game.Step(1);
    }
    // Closes the store that was opened over the popup before a round.
    void CloseStore() {
        _game.Tap(All<Store::StorePopupView>().at(0)->Owner().Find("_closeButton"));
        _game.Step(1);
    }
    // The tests use index 1 for the coins and 2 for the power-ups. An index without a tab throws.
    void OpenSection(std::size_t index) {
        _game.Tap(All<Store::StoreTabView>().at(index));
        _game.Step(1);
    }
    // Looks only among the cards that exist now, so the right section has to be open first. FAIL
    // leaves this helper but not the test, which goes on with its next line.
    void Buy(const std::string& itemId) {
        for (const auto& card : All<Store::StoreCardView>()) {
            if (card->ItemId() == itemId) {
                _game.Tap(card->Owner().Find("_buyButton"));
                _game.Step(2);
                return;
            }
        }
        FAIL() << "There is no " << itemId;
    }
    void AnswerAppStore(const char* button) {
        _game.Tap(std::string("StoreSheet/Panel/") + button);
        _game.Step(3);
    }
    // Collects the reward and waits until it has flown to its counter.
    void Collect() {
        _game.Tap("ClaimButton");
        _game.Step(5);
    }
    // Waits until something is handed over, but no longer than that. Returns how many popups do so.
    std::size_t ClaimsWithin(int seconds) {
        // Looks before it waits: if a claim is open already, no time passes. A result of 0 means
        // that nothing came up during the whole span.
        for (int i = 0; i < seconds && OpenClaims(_app) == 0; i++) {
            _game.Step(1);
        }
        return OpenClaims(_app);
    }
    void ReadNotice(const char* message) {
        // The text is compared before the tap, while the popup is still there to be read.
        EXPECT_EQ(_game.World->Find("kavo-ui-generic-error-popup/_messageText")->Get<Label>()->Text,
                  Localization::Text("Common", message));
        _game.Tap("_actionButton");
        _game.Step(1);
    }

    // Each test here that opens an offer calls this with room 4 first.
    void SetRoom(int number) {
        EXPECT_TRUE(RunCommand(*_app.Commands, "setRoom", "{\"room\":" + std::to_string(number) + "}"));
        _game.Step(2);
    }
    void OpenOffer(const char* eventId) {
        // Only asks for the offer. Whether it opens is up to the game, and some tests call this to
        // show that it doesn't.
        _app.Resolve<IEventBus>()->Publish(Monetization::TriggerOfferEvent{eventId});
        _game.Step(1);
    }
    // Finds the entry by its id, not by its place in the list. It doesn't wait for a reward, so it
    // also serves for entries that give nothing or that lead to the sheet of the app store.
    void Take(int entryId) {
        const auto entries = All<Monetization::OfferEntryView>();
        const auto entry = std::ranges::find_if(entries, [&](const auto& each) { return each->EntryId == entryId; });
        ASSERT_NE(entry, entries.end());
        _game.Tap((*entry)->Owner().Find("Price"));
        _game.Step(2);
    }
    // Takes the free entries of the offer, after its first entry was paid for.
    void TakeWhatIsFreeNow() {
        // Each reward is collected before the next entry is tapped. Together the three bring 10000
        // coins, from 80000 to 90000, and after the last one the offer has to be gone.
        for (const int entry : {1, 2, 3}) {
            Take(entry);
            Collect();
        }
        EXPECT_EQ(_app.Coins(), 90000);
        EXPECT_EQ(Balance(SkuId::PowerUpBomb), 430);
        EXPECT_FALSE(_game.World->Find("one-plus-three"));
    }

    // Declared before _game, which is bound to a part of it; members are initialised in the order
    // of their declaration.
    TestApp _app{TestPlayer::Regular, "", {"store", "ovra_offer"}};
    TestGame& _game = _app.Game;
};

TEST_F(StoreTests, ThePlayerBuysForCoinsAndForMoney) {
    OpenStore();
    OpenSection(2);
    Buy("power-up-bomb");
    Collect();
    EXPECT_EQ(_app.Coins(), 17000);
    EXPECT_EQ(Balance(SkuId::PowerUpBomb), 430);

    // Closing the sheet costs nothing and leaves the product for sale: the balance stays at 17000,
    // and the second try adds 10000.
    OpenSection(1);
    Buy("coins-1");
    AnswerAppStore("_closeButton");
    EXPECT_EQ(Balance(SkuId::Coins), 17000);
    Buy("coins-1");
    AnswerAppStore("_buyButton");
    Collect();
    EXPECT_EQ(_app.Coins(), 27000);
    OpenSection(1);
    Buy("coins-2");
    // Paying later ends with a notice and no coins yet, so the balance is still 27000 at this
    // point.
    AnswerAppStore("_payLaterButton");
    ReadNotice("common.purchase-recovery-will-proceed.message");
    EXPECT_EQ(Balance(SkuId::Coins), 27000);

    // Leaves the player too poor for the item that he could buy above. The refusal must not touch
    // the 10 coins.
    _app.Resolve<SkuSystem::IBalanceService>()->Set(SkuId::Coins, 10);
    OpenSection(2);
    Buy("power-up-bomb");
    ReadNotice("common.purchase-failed");
    EXPECT_EQ(Balance(SkuId::Coins), 10);
}

TEST_F(StoreTests, AnOfferGoesWhenItIsSoldOutOrItsTimeIsOver) {
    // Reads the cards anew with each call, in the order in which they are found. ElementsAre
    // therefore checks the order as well as the ids.
    const auto offers = [this] {
        std::vector<std::string> ids;
        std::ranges::transform(All<Store::StoreOfferCardView>(), std::back_inserter(ids),
                               [](const auto& card) { return card->ItemId(); });
        return ids;
    };
    OpenStore();
    EXPECT_THAT(offers(), testing::ElementsAre("starter-pack", "coin-rush", "power-pack"));
    Buy("starter-pack");
    AnswerAppStore("_buyButton");
    Collect();
    EXPECT_THAT(offers(), testing::ElementsAre("coin-rush", "power-pack"));
    EXPECT_EQ(Balance(SkuId::Coins), 120000);

    const auto configuration = _app.Resolve<Store::StoreFeatureConfiguration>();
    // Works on a copy of the active data and applies it as a whole. The starter pack is sold but
    // still has index 0 in the configuration, so 1 and 2 are the two offers left on the page.
    auto config = *configuration->GetActiveEntry()->Data;
    config.Sections->Offers[1].EndTimeSec = Kavo::Core::ServerTime::UnixSeconds() + 4;
    config.Sections->Offers[2].EndTimeSec = Kavo::Core::ServerTime::UnixSeconds() + 4;
    configuration->ApplyLocal(std::move(config));
    // After 2 of the 4 seconds both offers must still be there; 4 more seconds make 6, which is
    // past their end.
    _game.Step(2);
    EXPECT_THAT(offers(), testing::ElementsAre("coin-rush", "power-pack"));
    _game.Step(4);
    EXPECT_THAT(offers(), testing::IsEmpty());
}

// The popup before a round waits, hidden, until the store is closed.
TEST_F(StoreTests, BeforeARoundTheCoinsOpenItToo) {
    _app.OpenRoundPopup();
    _game.Tap(std::string(TestApp::RoundPopup) + "/_coinsBalanceWidget/ScaleTarget/_plusButton");
    _game.Step(1);
    OpenSection(2);
    Buy("power-up-candy");
    Collect();
    // The power-up costs 2500 of the 20000 coins that the player starts with.
    EXPECT_EQ(Balance(SkuId::Coins), 17500);
    EXPECT_FALSE(IsShown(TestApp::RoundPopup));
    CloseStore();
    // The popup was only hidden and shows again, while the store has to be gone altogether, which
    // is why the next line asks Find.
    EXPECT_TRUE(IsShown(TestApp::RoundPopup));
    EXPECT_FALSE(_game.World->Find("kavo-ui-popup-store"));
}

// The lobby keeps its store, unseen, while another one is open over the popup before a round.
TEST_F(StoreTests, ThePanelOfPowerUpsBelongsToTheStoreThatIsSeen) {
    const auto store = _app.Resolve<Store::IStoreService>();
    OpenStore();
    OpenSection(2);
    EXPECT_TRUE(store->IsPowerUpItemsVisible());
    // Covers the store with another popup and takes it away again. The store then stands at its
    // top, where no power-ups are in sight, and the service has to follow.
    const auto cover = _app.Resolve<Kavo::Core::IShowPopupControllerCommand>()
                           ->ShowAsync<Kavo::Features::UI::DisconnectPopupController>();
    _game.Step(1);
    _game.Tap("_gotItButton");
    _game.Step(1);
    EXPECT_TRUE(cover.IsFinished());
    EXPECT_FALSE(store->IsPowerUpItemsVisible()) << "The list begins at its top.";
    _app.Tap("_bottomPanelView/_homeTab");
    _game.Step(1);

    _app.OpenRoundPopup();
    _game.Tap(std::string(TestApp::RoundPopup) + "/_coinsBalanceWidget/ScaleTarget/_plusButton");
    _game.Step(1);
    OpenSection(2);
    // Tells of a change while the store of the lobby exists too. The answer must still come from
    // the store in front, which stands at its power-ups.
    _app.Resolve<Store::StoreFeatureState>()->RaiseChanged();
    _game.Step(1);
    EXPECT_TRUE(store->IsPowerUpItemsVisible());
}

TEST_F(StoreTests, AFinishedOfferStaysAway) {
    SetRoom(4);
    OpenOffer("treasure");
    Take(0);
    Collect();
    EXPECT_EQ(Balance(SkuId::PowerUpSingleDaub), 620);
    Take(1);
    Collect();
    // The second entry costs 2500 coins, unlike the first, which is free.
    EXPECT_EQ(Balance(SkuId::Coins), 17500);
    _game.Tap("treasure/_closeButton");
    _game.Step(1);

    OpenOffer("treasure");
    // The offer remembers what was taken before it was closed. This tap hands over nothing, so no
    // Collect follows.
    Take(0);
    EXPECT_EQ(Balance(SkuId::PowerUpSingleDaub), 620) << "It was given already.";
    Take(2);
    AnswerAppStore("_buyButton");
    Collect();
    // 17500 coins and the 40000 of the paid entry. With that the last entry is taken, so the offer
    // closes by itself and can't be opened again.
    EXPECT_EQ(_app.Coins(), 57500);
    EXPECT_FALSE(_game.World->Find("treasure"));
    OpenOffer("treasure");
    EXPECT_FALSE(_game.World->Find("treasure"));

    // One single frame that lasts two days, instead of stepping through them. The seconds after it
    // give the game time to react to the new date.
    _game.StepFrame(2 * 24 * 60 * 60);
    _game.Step(5);
    OpenOffer("treasure");
    Take(0);
    Collect();
    // The free entry gives 20 again, from 620 to 640.
    EXPECT_EQ(Balance(SkuId::PowerUpSingleDaub), 640) << "This is its next run.";
}

// The lobby comes back behind the reward, and has a gift to offer.
TEST_F(StoreTests, WhatWasBoughtIsCollectedAlone) {
    SetRoom(4);
    OpenOffer("treasure");
    // The gift is made while the offer is open. Each count of 1 in the loop is thus the purchase
    // alone, and the 0 after Collect shows that the gift doesn't push in between two purchases.
    OfferGift(_app);
    for (const int entry : {0, 1}) {
        Take(entry);
        EXPECT_EQ(OpenClaims(_app), 1u);
        Collect();
        EXPECT_EQ(OpenClaims(_app), 0u);
        EXPECT_TRUE(IsShown("treasure"));
    }
    _game.Tap("treasure/_closeButton");
    _game.Step(2);
    // Only now, with the offer closed, does the gift come up.
    EXPECT_EQ(OpenClaims(_app), 1u);
    Collect();
    EXPECT_EQ(OpenClaims(_app), 0u);
    EXPECT_EQ(_app.Coins(), Balance(SkuId::Coins));
}

// The player stays in the store and buys the same product twice. The lobby's gift waits until he is back.
TEST_F(StoreTests, WhatIsPaidLaterArrivesInTheStore) {
    OpenStore();
    for (const int coins : {30000, 40000}) {
        OpenSection(1);
        Buy("coins-1");
        AnswerAppStore("_payLaterButton");
        ReadNotice("common.purchase-recovery-will-proceed.message");
        OfferGift(_app);
        EXPECT_EQ(ClaimsWithin(60), 1u);
        // The purchase adds 10000 and each gift 5, which are booked before they are collected. The
        // first pass expects 30000 + 5 * 1 = 30005, the second 40000 + 5 * 2 = 40010.
        EXPECT_EQ(Balance(SkuId::Coins), coins + 5 * (coins / 10000 - 2));
        Collect();
        EXPECT_TRUE(IsShown("kavo-ui-popup-store"));
    }
    // Both gifts are still waiting, and they must go on waiting for as long as the store is open.
    EXPECT_EQ(ClaimsWithin(20), 0u);
    _app.Tap("_bottomPanelView/_homeTab");
    EXPECT_EQ(ClaimsWithin(3), 1u);
    // The two gifts come one after the other, so one claim is open at a time and it takes two
    // rounds of collecting.
    Collect();
    Collect();
    EXPECT_EQ(_app.Coins(), Balance(SkuId::Coins));
}

// The player taps the store's tab while the lobby comes up, so the lobby can't play back the round yet.
TEST_F(StoreTests, WhatIsPaidLaterRightAfterARoundArrivesToo) {
    using namespace Kavo::Core;
    const auto pending = _app.Resolve<SkuSystem::IPendingBalanceService>();
    // What a round has brought is put down as pending before the lobby is asked for, as it would
    // be at the end of a round.
    pending->Add(SkuSystem::RewardIds::RoundCompletionReward, {{SkuExtensions::Create(SkuId::Coins, 15000)}});
    _app.Resolve<IEventBus>()->Publish(
        ScreenNavigationEvent{LobbyScreenNavigationArgs{LobbyScreenState::AfterFinishRound}});
    // Comes straight after the event, with no step between, to catch the lobby while it is still
    // coming up.
    _app.TapTabOfNextLobby("_storeTab");
    _game.Step(3);
    EXPECT_EQ(pending->GetPendingAmount(SkuId::Coins), 0) << "He couldn't spend what the round has brought.";
    OpenSection(1);
    Buy("coins-1");
    AnswerAppStore("_payLaterButton");
    ReadNotice("common.purchase-recovery-will-proceed.message");
    EXPECT_EQ(ClaimsWithin(60), 1u);
    Collect();
    EXPECT_TRUE(IsShown("kavo-ui-popup-store"));
    // The pending 15000 don't come on top: the balance is the 20000 of the start and the 10000
    // just bought.
    EXPECT_EQ(Balance(SkuId::Coins), 30000);
    _app.Tap("_bottomPanelView/_homeTab");
    _game.Step(3);
    EXPECT_TRUE(_app.Resolve<IAppIdleState>()->IsIdle());
    EXPECT_EQ(_app.Coins(), 30000);
}

// The lobby stands behind the store, and has a gift to offer.
TEST_F(StoreTests, WhatTheLobbyHasToOfferWaitsUntilThePlayerIsBackFromTheStore) {
    const auto idle = _app.Resolve<Kavo::Core::IAppIdleState>();
    SetRoom(4);
    OpenStore();
    OpenOffer("treasure");
    OfferGift(_app);
    _game.Tap("treasure/_closeButton");
    _game.Step(2);
    EXPECT_EQ(OpenClaims(_app), 0u);
    // The app must count as idle although a gift is waiting, because a purchase that is paid later
    // is handed over only then.
    EXPECT_TRUE(idle->IsIdle()) << "Else no purchase would arrive there.";

    _app.Tap("_bottomPanelView/_homeTab");
    _game.Step(2);
    EXPECT_EQ(OpenClaims(_app), 1u);
    // The open claim makes the app busy, and collecting it frees the app again.
    EXPECT_FALSE(idle->IsIdle());
    Collect();
    EXPECT_TRUE(idle->IsIdle());
}

// The server may be silent, the app store's sheet open, or the reward not collected yet.
TEST_F(StoreTests, WhoIsTakenAwayFromAPurchaseComesToALobbyThatWorks) {
    // All three passes run in the same game, so whatever one of them leaves behind would disturb
    // the next.
    for (const auto* moment : {"silent", "sheet", "reward"}) {
        SCOPED_TRACE(moment);
        // One side has to be a std::string. Comparing two const char pointers would compare
        // addresses, not text.
        if (moment == std::string("silent")) {
            _app.Backend.Server->Fail({.path = "/transaction-service", .seconds = -1});
        }
        OpenStore();
        OpenSection(1);
        Buy("coins-1");
        if (moment == std::string("reward")) {
            AnswerAppStore("_buyButton");
            EXPECT_EQ(OpenClaims(_app), 1u);
        }
        // Takes the player to a new lobby in the middle of the purchase, without closing anything
        // first.
        _app.Resolve<IEventBus>()->Publish(Kavo::Core::ScreenNavigationEvent{Kavo::Core::LobbyScreenNavigationArgs{}});
        _game.Step(5);
        // The answer comes late, when the store that asked for it has been left. It must not hold
        // up the new lobby.
        if (moment == std::string("sheet")) {
            AnswerAppStore("_closeButton");
        }
        EXPECT_TRUE(_app.Resolve<Kavo::Core::IAppIdleState>()->IsIdle());
        EXPECT_EQ(_app.Coins(), Balance(SkuId::Coins));
    }
    // Of the three purchases only the last was paid: 20000 + 10000. Its reward counts although it
    // was never collected by a tap.
    EXPECT_EQ(_app.Coins(), 30000);
}

// Offers open one after the other. One that the player has seen or finished while it waited doesn't open.
TEST_F(StoreTests, OffersComeUpAfterARound) {
    SetRoom(4);
    const auto returnToLobby = [this] {
        _app.Resolve<IEventBus>()->Publish(Kavo::Core::FeatureTriggerEvent{Kavo::Core::FeatureTrigger::BackToLobby});
        _game.Step(1);
    };
    const auto close = [this](const std::string& offer) {
        _game.Tap(offer + "/_closeButton");
        _game.Step(2);
    };
    // The return to the lobby happens while the gift is open, so the treasure has to wait behind
    // it. Then the player opens and closes the treasure himself, which must take it off the
    // waiting list.
    OpenOffer("gift");
    returnToLobby();
    OpenOffer("treasure");
    close("treasure");
    close("gift");
    EXPECT_FALSE(IsShown("treasure")) << "He has just seen it.";

    const auto configuration = _app.Resolve<Monetization::OvraOfferFeatureConfiguration>();
    Kavo::Core::FeatureConfigurationEntryData gift = *configuration->GetEntry("gift");
    // With the triggers of the treasure, the gift also answers a return to the lobby. That lets it
    // wait for its turn while it is already open.
    gift.Triggers = configuration->GetEntry("treasure")->Triggers;
    configuration->ApplyConfiguration(gift);
    OpenOffer("gift");
    // Two returns put each offer in line twice. The gift is then used up and must not come again,
    // and the treasure may open once only.
    returnToLobby();
    returnToLobby();
    _game.Tap("gift/Content/Price");
    _game.Step(2);
    Collect();
    EXPECT_TRUE(IsShown("treasure"));
    close("treasure");
    EXPECT_FALSE(IsShown("gift"));
    EXPECT_FALSE(IsShown("treasure")) << "It waited twice.";
    returnToLobby();
    _game.Step(1);
    EXPECT_FALSE(IsShown("treasure")) << "Not after every round.";
}

TEST_F(StoreTests, AnOfferWithoutALayoutHoldsUpNothing) {
    SetRoom(4);
    const auto configuration = _app.Resolve<Monetization::OvraOfferFeatureConfiguration>();
    Kavo::Core::FeatureConfigurationEntryData odd = *configuration->GetEntry("gift");
    // The data behind an entry is shared and const, so it is copied, changed and put into the
    // entry as a new object. Other holders of the old data don't see the change.
    auto data = *configuration->GetEntry("gift")->Data;
    data.ManifestId = "of-next-year";
    odd.Data = std::make_shared<const Kavo::Core::OvraClientConfigurationDataModel>(std::move(data));
    configuration->ApplyConfiguration(odd);
    // Catches the log from here on, so it has to exist before the offer is asked for.
    const Annalo::CapturedLog log;
    OpenOffer("gift");
    EXPECT_THAT(log.Lines(), testing::Contains(testing::HasSubstr("has no offer popup view")));
    // The offer that couldn't be shown must not keep its place in line, or this one would never
    // open.
    OpenOffer("treasure");
    EXPECT_TRUE(IsShown("treasure"));
}

TEST_F(StoreTests, WhoBuysOneGetsTheOthersForNothing) {
    SetRoom(4);
    _game.StepFrame(24 * 60 * 60);  // this offer runs every other day
    _game.Step(5);
    OpenOffer("one-plus-three");
    // Tapped before the first entry is paid for, this one gives nothing. The sheet answered below
    // belongs to entry 0.
    Take(1);
    Take(0);
    AnswerAppStore("_buyButton");
    Collect();
    // The paid entry brings 60000 coins on top of the 20000 of the start.
    EXPECT_EQ(_app.Coins(), 80000);
    TakeWhatIsFreeNow();
}

TEST_F(StoreTests, WhoHasBoughtOverAPageStillGetsHome) {
    SetRoom(4);
    OpenStore();
    OpenOffer("treasure");
    Take(0);
    Collect();
    _game.Tap("treasure/_closeButton");
    _game.Step(2);
    // The offer lay over the store. Closing it has to lead back to the store, and the tabs must
    // work again after a purchase made on top.
    EXPECT_TRUE(IsShown("kavo-ui-popup-store"));
    _app.Tap("_bottomPanelView/_homeTab");
    _game.Step(1);
    EXPECT_FALSE(IsShown("kavo-ui-popup-store"));
}

TEST_F(StoreTests, WhatIsPaidForStaysWhenTheTimeIsOver) {
    SetRoom(4);
    _game.StepFrame(24 * 60 * 60);
    _game.Step(5);
    const auto configuration = _app.Resolve<Monetization::OvraOfferFeatureConfiguration>();
    Kavo::Core::FeatureConfigurationEntryData ending = *configuration->GetEntry("one-plus-three");
    // The time runs out while the sheet is open: opening the offer takes 1 second, the tap 2 and
    // the wait 10, so the answer comes 13 seconds on, 3 after the end. The free entries must still
    // be there for a player who has paid.
    ending.EndTimeSec = Kavo::Core::ServerTime::UnixSeconds() + 10;
    configuration->ApplyConfiguration(ending);
    OpenOffer("one-plus-three");
    Take(0);
    _game.Step(10);
    AnswerAppStore("_buyButton");
    Collect();
    TakeWhatIsFreeNow();
}

TEST_F(StoreTests, TenVisitsLeaveNothingBehind) {
    SetRoom(4);
    const auto visit = [this] {
        _app.OpenRoundPopup();
        _game.Tap(std::string(TestApp::RoundPopup) + "/_coinsBalanceWidget/ScaleTarget/_plusButton");
        _game.Step(1);
        CloseStore();
        _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
        _game.Step(1);
        OpenOffer("treasure");
        _game.Tap("treasure/_closeButton");
        _game.Step(1);
        OpenStore();
        _app.Tap("_bottomPanelView/_homeTab");
        _game.Step(1);
        // Counts objects and coroutines together, so a forgotten wait shows up as well as a
        // forgotten popup.
        return std::pair(Object::LiveCount(), LiveCoroutines());
    };
    // The first visit may create things that rightly stay, so the second one sets the measure.
    // Nine more follow; one object left behind by each would make the count differ by nine.
    visit();
    const auto after = visit();
    for (int i = 0; i < 8; i++) {
        visit();
    }
    EXPECT_EQ(visit(), after);
}

// Popups take a moment to close. A player who taps on meanwhile gets everything that he taps, one thing after the
// other.
TEST_F(StoreTests, QuickFingersGetEverything) {
    SetRoom(4);
    OpenOffer("treasure");
    // The list is taken once, before the first tap, since the set of entries may change while they
    // are being bought.
    const auto entries = All<Monetization::OfferEntryView>();
    for (const auto& entry : entries) {
        _game.Tap(entry->Owner().Find("Price"));
        // A single frame between the taps is too short for a popup to open or close, so the later
        // taps fall into the handling of the earlier ones.
        _game.StepFrame();
    }
    _game.Step(2);
    AnswerAppStore("_buyButton");
    // One reward for each entry, shown in turn. In sum that is 20000 - 2500 + 40000 = 57500 coins.
    for (std::size_t i = 0; i < entries.size(); i++) {
        Collect();
    }
    EXPECT_EQ(_app.Coins(), 57500);
    EXPECT_EQ(Balance(SkuId::PowerUpSingleDaub), 620);
    EXPECT_FALSE(_game.World->Find("treasure"));
    // Opens another popup to show that nothing from the quick taps still blocks the way.
    _app.OpenRoundPopup();
    EXPECT_TRUE(IsShown(TestApp::RoundPopup));
}

TEST_F(StoreTests, AnOfferThatIsClosingSellsNothing) {
    SetRoom(4);
    OpenOffer("treasure");
    // Looked up while the offer is open, so that the tap after closing still has its target.
    const auto chest = All<Monetization::OfferEntryView>().back()->Owner().Find("Price");
    _game.Tap("treasure/_closeButton");
    // After one frame the popup is still on its way out, which is the moment to be tested.
    _game.StepFrame();
    _game.Tap(chest);
    _game.Step(2);
    EXPECT_FALSE(_game.World->Find("StoreSheet")) << "He would pay, and hear no more of it.";
}

}  // namespace App
