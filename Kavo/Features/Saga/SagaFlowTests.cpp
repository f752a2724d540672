/*
 * Plays the building of islands from the lobby as a player would: a test sets map, stars and
 * progress, opens a popup, taps its buttons and lets the game's time run, then checks the screen,
 * the balances and the result of the popup's task. Time moves only through Step, so each wait has
 * to be long enough for the animations and loading before the next tap. The fixture starts in a
 * lobby with two islands, and several tests enter it again to load a changed progress. The later
 * tests break animations, assets or the timing on purpose and expect the player to end in a usable
 * lobby, with each island paid once.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Features/Saga/Animations/SagaAnimations.h"
#include "Kavo/Features/Saga/Controllers/BuySceneItemPopupController.h"
#include "Kavo/Features/Saga/Controllers/SagaScenesMapPopupController.h"
#include "Kavo/Features/Saga/Controllers/ShowSagaController.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"
#include "Kavo/Features/Saga/NeedStarsPopupController.h"
#include "Kavo/Features/Saga/SagaAssets.h"
#include "Kavo/Features/Saga/ShowBuySceneItemsController.h"
#include "Kavo/Features/Saga/Testing/TestSagaLobby.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Saga {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class SagaFlowTests : public testing::Test {
protected:
    SagaFlowTests() {
        // An item is written as its id, its price in stars and the ids it requires: the hut costs
        // 2 and needs the palm. The map has to be set before the lobby is entered.
        _lobby.SetMap(
            TestSaga::Map({Beach, Village},
                          {std::string(Beach) + ": Step_1_Palm 1, Step_1_Hut 2 Step_1_Palm, Step_2_Boat 2 Step_1_Palm",
                           std::string(Village) + ": Step_1_Pool 3"}));
        _lobby.Enter();
    }
    // The task is handed back unfinished, because it ends with the popup. A test keeps it to check
    // how the buying ended.
    Task<BuySceneItemResult> Open(ShowBuySceneItemsArguments options = {}) {
        auto result = _lobby.Popups.Root->ExecuteAndWaitResultAsync<ShowBuySceneItemsController>(options);
        _game.Step(2);
        return result;
    }
    // The rows of the list, from the top.
    std::vector<std::string> Rows() const {
        // The result is empty both for a list without rows and for no list at all, so an empty
        // result alone doesn't prove that the popup is open.
        std::vector<std::string> rows;
        if (const auto popup = _game.World->Find("_itemsList")) {
            for (const auto& row : popup->AllInChildren<BuySceneItemView>()) {
                rows.push_back(row->Owner().Name());
            }
        }
        return rows;
    }
    // The wait is long enough for the purchase and for the list to show its new rows, so Rows()
    // can be read right after it.
    void Buy(const std::string& item) {
        _game.Tap(item + "/Card/_itemBuyButton");
        _game.Step(8);
    }
    bool HasBackdrop() { return _lobby.Resolve<IPopupOverlayManager>()->IsOverlayVisible(); }

    static constexpr auto Beach = TestSagaLobby::Beach;
    static constexpr auto Village = TestSagaLobby::Village;
    TestSagaLobby _lobby;
    TestGame& _game = _lobby.Popups.Game;
};

TEST_F(SagaFlowTests, BuysOneThingAfterTheOther) {
    // Four stars pay for the palm (1) and the boat (2). The one that is left is too little for the
    // hut (2), which leads to the popup about missing stars.
    _lobby.SetStars(4);
    const auto result = Open();
    EXPECT_THAT(Rows(), ElementsAre("Step_1_Palm"));
    EXPECT_FALSE(_lobby.Shows("Palm"));
    const auto panelHeight = [this] { return _game.World->Find("_panel")->OwnTransform().Size().Y; };
    // Measured while the list has a single row, to be compared with its height once the palm has
    // made room for the hut and the boat.
    const auto low = panelHeight();
    Buy("Step_1_Palm");
    EXPECT_TRUE(_lobby.Shows("Palm"));
    EXPECT_FALSE(_lobby.Shows("Sprout"));
    EXPECT_THAT(Rows(), ElementsAre("Step_1_Hut", "Step_2_Boat"));
    EXPECT_GT(panelHeight(), low + 150) << "There is a row more.";
    EXPECT_EQ(_lobby.Balance(SkuId::Stars), 3);
    Buy("Step_2_Boat");
    EXPECT_THAT(Rows(), ElementsAre("Step_1_Hut"));
    // One star is missing.
    _game.Tap("Step_1_Hut/Card/_itemBuyButton");
    _game.Step(2);
    ASSERT_TRUE(_lobby.Shows("Popup_Saga_Need_Stars"));
    _game.Tap("Popup_Saga_Need_Stars/_closeButton");
    _game.Step(2);
    // The list still lies under the popup that was closed, so the backdrop must stay until the
    // list goes as well.
    EXPECT_TRUE(HasBackdrop());
    EXPECT_THAT(Rows(), ElementsAre("Step_1_Hut"));
    _game.Tap("_closeButton");
    _game.Step(2);
    EXPECT_EQ(Outcome(result.State()).Value(), BuySceneItemResult::Closed);
    EXPECT_FALSE(HasBackdrop());
}

TEST_F(SagaFlowTests, CoveredAtAnyTimeTheListIsWhole) {
    auto& progression = _lobby.Progression->GetOrAddSceneProgression(Beach);
    progression.PurchasedItems = {"Step_1_Palm"};
    // Each round covers the list at another moment of its opening: at once, after 0.3 seconds,
    // after 0.6 and so on.
    for (double moment = 0; moment < 3; moment += 0.3) {
        SCOPED_TRACE(moment);
        // Back to the palm alone, so that the hut and the boat are new to the player in every
        // round and not just in the first.
        progression.RevealedItemIds = {"Step_1_Palm"};
        const auto popup = _lobby.Popups.Show->ShowAsync<BuySceneItemPopupController>({{}, {"Step_1_Palm"}});
        _game.Step(moment);
        const auto cover = _lobby.Popups.Show->ShowAsync<NeedStarsPopupController>();
        _game.Step(1.5);
        _game.Tap("Popup_Saga_Need_Stars/_closeButton");
        _game.Step(4);
        EXPECT_THAT(Rows(), ElementsAre("Step_1_Hut", "Step_2_Boat"));
        for (const auto* row : {"Step_1_Hut/Card", "Step_2_Boat/Card"}) {
            const auto card = _game.World->Find(row);
            // An appearance that was cut short could leave a card half transparent or shrunken,
            // which the names of the rows wouldn't tell.
            EXPECT_EQ(card->Get<CanvasGroup>()->Alpha, 1);
            EXPECT_EQ(card->OwnTransform().LocalScale().X, 1);
        }
        _game.Tap("Panel/_closeButton");
        _game.Step(2);
        EXPECT_TRUE(popup.IsFinished());
    }
}

// The popup that was to cover this one may be called off.
TEST_F(SagaFlowTests, ThePopupComesBackWhileItIsLeaving) {
    const auto result = Open();
    const auto view = _game.World->Find("_itemsList")->FindInParents<BuySceneItemPopupView>();
    // Showing is asked for while the hiding still runs, once early and once later. The show must
    // finish and leave the rows visible, whatever the hiding had already done.
    for (const double seconds : {0.2, 0.6}) {
        const auto hidden = view->HideAsync();
        _game.Step(seconds);
        const auto shown = view->ShowAsync();
        _game.Step(2);
        EXPECT_TRUE(shown.IsFinished());
        EXPECT_TRUE(_lobby.Shows("Step_1_Palm"));
    }
}

TEST_F(SagaFlowTests, ATutorialWithNothingToBuyCanBeLeft) {
    _lobby.Ftue->ResetAll();
    // The palm requires the hut and the hut requires the palm, so neither can be bought and the
    // tutorial has no row to point at.
    _lobby.SetMap(
        TestSaga::Map({Beach}, {std::string(Beach) + ": Step_1_Palm 1 Step_1_Hut, Step_1_Hut 1 Step_1_Palm"}));
    const auto result = Open(ShowBuySceneItemsArguments::FtueFirstItemPurchase());
    EXPECT_THAT(Rows(), IsEmpty());
    _game.Tap("_closeButton");
    _game.Step(2);
    EXPECT_TRUE(result.IsFinished());
}

TEST_F(SagaFlowTests, NoTutorialBeginsOverAListThatIsClosing) {
    _lobby.Ftue->ResetAll();
    _lobby.SetStars(8);
    // Open() would wait for 2 seconds. Here the close button has to be tapped after 0.3, while the
    // list is still appearing.
    const auto result = _lobby.Popups.Root->ExecuteAndWaitResultAsync<ShowBuySceneItemsController>({});
    _game.Step(0.3);
    _game.Tap("Panel/_closeButton");
    // Two seconds are looked at in steps of 0.1, since a spotlight that came up and vanished in
    // between would escape a single check at the end.
    for (int i = 0; i < 20; i++) {
        _game.Step(0.1);
        ASSERT_FALSE(_lobby.Shows("_spotlightWidgetView"));
    }
    EXPECT_TRUE(result.IsFinished());
}

TEST_F(SagaFlowTests, WhatCantBeStoredIsNotBought) {
    _lobby.SetStars(5);
    const auto result = Open();
    {
        const Annalo::CapturedLog log;
        // The open transaction keeps the purchase from being written. It ends with this block,
        // which is why the same tap succeeds further down.
        const auto blocking = _lobby.Resolve<IDatabase>()->BeginTransaction();
        Buy("Step_1_Palm");
        (void)TestGame::TakeErrors();
    }
    EXPECT_FALSE(_lobby.Shows("Palm"));
    // A failed write must take back both halves of the purchase: the palm is not there and its
    // star is not gone.
    EXPECT_EQ(_lobby.Balance(SkuId::Stars), 5);
    EXPECT_THAT(Rows(), ElementsAre("Step_1_Palm"));
    Buy("Step_1_Palm");
    EXPECT_TRUE(_lobby.Shows("Palm"));
}

TEST_F(SagaFlowTests, AllThatIsLeftFinishesTheIslandAndTheNextOneFollows) {
    // The beach costs 1 + 2 + 2 = 5 stars. The 3 that remain are just the price of the village's
    // pool, which is bought at the end.
    _lobby.SetStars(8);
    const auto result = Open();
    // One tap buys the palm, the hut and the boat together, although the last two require the
    // first.
    _game.Tap("_completeSceneButton");
    _game.Step(14);
    ASSERT_TRUE(_lobby.Shows("SagaSceneCompletedPopup"));
    // Buying the last item doesn't pay yet. The coins come with the claim.
    EXPECT_EQ(_lobby.Balance(SkuId::Coins), 0);
    _game.Tap("ClaimButton");
    _game.Step(12);
    EXPECT_EQ(_lobby.Balance(SkuId::Coins), 100);
    EXPECT_EQ(_lobby.Progression->CurrentSceneId(), Village);
    EXPECT_TRUE(_lobby.Shows(Village));
    // The old island has to be gone from the world, not merely hidden behind the new one.
    EXPECT_FALSE(_game.World->Find(Beach));
    EXPECT_THAT(Rows(), ElementsAre("Step_1_Pool"));
    Buy("Step_1_Pool");
    _game.Step(4);
    _game.Tap("ClaimButton");
    _game.Step(6);
    // The list closed itself because no island is left, so the result differs from Closed, which
    // stands for the player's own tap.
    EXPECT_EQ(Outcome(result.State()).Value(), BuySceneItemResult::PurchaseItemsRequested) << "It was the last one.";
    EXPECT_EQ(_lobby.Balance(SkuId::Coins), 200);
    EXPECT_FALSE(HasBackdrop());
}

TEST_F(SagaFlowTests, BuildLeadsToWhatThereIs) {
    // Each call goes through the same entry. The bool in its result tells whether there was
    // something to show: the list and the map give true, an island without items gives false.
    const auto open = [this] {
        auto shown = _lobby.Popups.Root->ExecuteAndWaitResultAsync<ShowSagaController>();
        _game.Step(2);
        return shown;
    };
    const auto buy = open();
    EXPECT_THAT(Rows(), ElementsAre("Step_1_Palm"));
    _game.Tap("Panel/_closeButton");
    _game.Step(2);
    EXPECT_TRUE(Outcome<bool>(buy.State()).Value());

    // The next island's items aren't known yet.
    _lobby.SetMap(TestSaga::Map({Beach, "new"}, {}));
    _lobby.Progression->SetCurrentScene("new");
    EXPECT_FALSE(Outcome<bool>(open().State()).Value());

    _lobby.SetMap(TestSaga::Map({Beach}, {std::string(Beach) + ": Step_1_Palm 1"}));
    _lobby.Progression->SetCurrentScene(Beach);
    // The reward must be marked as claimed as well. Otherwise the island's end would still be due
    // and would come before the map.
    _lobby.Progression->GetOrAddSceneProgression(Beach) = {
        .Id = Beach, .PurchasedItems = {"Step_1_Palm"}, .IsRewardClaimed = true};
    const auto map = open();
    EXPECT_TRUE(_lobby.Shows("SagaScenesMapPopup/Header/_closeButton"));
    EXPECT_TRUE(_lobby.Shows("Content/ComingSoon"));
    _game.Tap("SagaScenesMapPopup/Header/_closeButton");
    _game.Step(2);
    EXPECT_TRUE(Outcome<bool>(map.State()).Value());
}

TEST_F(SagaFlowTests, AnIslandThatIsNewerThanTheGameCanBeBuilt) {
    const Annalo::CapturedLog log;
    _lobby.SetMap(TestSaga::Map({"new"}, {"new: fort 1"}));
    _lobby.Progression->SetCurrentScene("new");
    // The lobby reads the stored progress when it is entered, so the new island has to be saved
    // first. Without that the player would be back on the beach.
    _lobby.Resolve<SagaSaveCommand>()->Execute();
    _lobby.Enter();
    _lobby.SetStars(1);
    const auto result = Open();
    Buy("fort");
    _game.Step(4);
    _game.Tap("ClaimButton");
    _game.Step(6);
    EXPECT_TRUE(result.IsFinished());
    EXPECT_EQ(_lobby.Balance(SkuId::Coins), 100);
    // The game has no scene of its own for this id and shows a substitute, yet buying and the
    // reward work as on other islands.
    EXPECT_TRUE(_lobby.Shows("UnknownScene"));
}

// If the end of an island is still due while the player is in the lobby, it is made up for, and pays once.
TEST_F(SagaFlowTests, AMapThatGrowsLeadsFromAFinishedIslandToTheNewOne) {
    for (const bool wasPaid : {false, true}) {
        SCOPED_TRACE(wasPaid);
        const auto map = [](const std::vector<std::string>& ids) {
            // Only the beach has items. The village is on the map without any, and the player must
            // be led there all the same.
            return TestSaga::Map(ids, {std::string(Beach) + ": Step_1_Palm 1"});
        };
        _lobby.SetMap(map({Beach}));
        // Drops the progress of the round before, which had moved the player on to the village.
        _lobby.Resolve<SagaFeatureState>()->Restore(nullptr);
        _lobby.Enter();
        _lobby.Progression->GetOrAddSceneProgression(Beach) = {
            .Id = Beach, .PurchasedItems = {"Step_1_Palm"}, .IsRewardClaimed = wasPaid};
        // Both rounds share one lobby, so the reward is measured as a difference: 100 more if it
        // was still unpaid, nothing more if it was already claimed.
        const auto coins = _lobby.Balance(SkuId::Coins);
        // The map grows while the player is in the lobby. It isn't entered again, so the change
        // alone has to set off the move.
        _lobby.SetMap(map({Beach, Village}));
        _game.Step(5);
        if (!wasPaid) {
            _game.Tap("ClaimButton");
        }
        _game.Step(12);
        EXPECT_EQ(_lobby.Balance(SkuId::Coins), coins + (wasPaid ? 0 : 100));
        EXPECT_TRUE(_lobby.Shows(Village));
    }
}

TEST_F(SagaFlowTests, TheServersCopyOfTheProgressCounts) {
    const auto state = _lobby.Resolve<SagaFeatureState>();
    // The data is replaced before the change is raised, because the listeners read it when they
    // are told.
    const auto take = [&](const Ref<SagaProgressionDto>& copy) {
        state->SetData(copy);
        state->RaiseChanged();
        _game.Step(1);
    };
    take(std::make_shared<SagaProgressionDto>(
        SagaProgressionDto{Beach, {{.Id = Beach, .PurchasedItems = {"Step_1_Palm"}}}}));
    EXPECT_TRUE(_lobby.Shows("Palm"));
    // This copy has no entry for any island, just a current one, and that is enough to move the
    // player to the village.
    take(std::make_shared<SagaProgressionDto>(SagaProgressionDto{.CurrentSceneId = Village}));
    EXPECT_TRUE(_lobby.Shows(Village));
    // The server has no progress, so the player begins anew.
    take(nullptr);
    EXPECT_TRUE(_lobby.Shows(Beach));
    EXPECT_FALSE(_lobby.Shows("Palm"));
    // A new start may have no entry at all or an entry without purchases. Both count as having
    // bought nothing.
    EXPECT_TRUE(_lobby.Progression->SceneProgressions().empty() ||
                _lobby.Progression->CurrentScenePurchasedItemsCount() == 0);
}

TEST_F(SagaFlowTests, AnIslandThatIsNotKnownYetEndsTheBuying) {
    const Annalo::CapturedLog log;
    // The map names the second island but sends no items for it, so after the beach the player
    // moves there and finds nothing to buy.
    _lobby.SetMap(TestSaga::Map({Beach, "new"}, {std::string(Beach) + ": Step_1_Palm 1"}));
    _lobby.SetStars(1);
    const auto result = Open();
    Buy("Step_1_Palm");
    _game.Step(6);
    _game.Tap("ClaimButton");
    _game.Step(12);
    EXPECT_EQ(_lobby.Progression->CurrentSceneId(), "new");
    // The list ends by itself, with the same result as after the last island of the map.
    EXPECT_EQ(Outcome(result.State()).Value(), BuySceneItemResult::PurchaseItemsRequested);
    EXPECT_FALSE(HasBackdrop());
}

// The progress is replaced while a popup is open, because the player has played on another device.
TEST_F(SagaFlowTests, WhatIsOnTheScreenIsPaidOnlyWhileItHolds) {
    const auto state = _lobby.Resolve<SagaFeatureState>();
    const auto take = [&](SagaProgressionDto copy) {
        state->SetData(std::make_shared<SagaProgressionDto>(std::move(copy)));
        state->RaiseChanged();
        _game.Step(1);
    };
    _lobby.SetStars(5);
    const auto stale = Open();
    // The server's copy already has the palm, while the open list was made when it was still for
    // sale.
    take({Beach, {{.Id = Beach, .PurchasedItems = {"Step_1_Palm"}}}});
    Buy("Step_1_Palm");
    // The tap on the outdated row costs nothing: all 5 stars are there, and the list closes.
    EXPECT_EQ(_lobby.Balance(SkuId::Stars), 5);
    EXPECT_TRUE(stale.IsFinished());

    const auto last = Open();
    // The palm is built by now, so the hut and the boat take 2 + 2 = 4 of the 5 stars.
    _game.Tap("_completeSceneButton");
    _game.Step(14);
    ASSERT_TRUE(_lobby.Shows("SagaSceneCompletedPopup"));
    // The player is moved to the village while the popup for the finished beach waits for its
    // claim. The claim must then pay neither for the beach nor for the village.
    take({.CurrentSceneId = Village});
    _game.Tap("ClaimButton");
    _game.Step(12);
    EXPECT_EQ(_lobby.Balance(SkuId::Coins), 0) << "The village isn't built.";
    EXPECT_EQ(_lobby.Progression->CurrentSceneId(), Village);
    EXPECT_FALSE(_lobby.Resolve<SagaSceneCompletionChecker>()->IsCurrentSceneRewardClaimed());
}

TEST_F(SagaFlowTests, AFinishedIslandPaysWhateverBecomesOfTheMap) {
    // The lobby counts the player as busy, which keeps it from moving him to another island by
    // itself while the map changes.
    _lobby.Idle->SetIdle(false);
    const auto beach = std::string(Beach) + ": Step_1_Palm 1";
    // Once the finished island leaves the map altogether, and once it gets another item after its
    // end. In both cases the reward was earned before the change and has to be paid.
    for (const auto& changed : {TestSaga::Map({Village}, {}), TestSaga::Map({Beach}, {beach + ", Step_1_Hut 2"})}) {
        SCOPED_TRACE(changed.Map[0].SceneId);
        _lobby.SetMap(TestSaga::Map({Beach}, {beach}));
        _lobby.Resolve<SagaFeatureState>()->Restore(nullptr);
        _lobby.Enter();
        _lobby.SetStars(1);
        const auto coins = _lobby.Balance(SkuId::Coins);
        const auto result = Open();
        Buy("Step_1_Palm");
        _game.Step(4);
        // Set between the last purchase and the claim, the moment at which the reward could be
        // lost.
        _lobby.SetMap(changed);
        _game.Tap("ClaimButton");
        _game.Step(8);
        EXPECT_EQ(_lobby.Balance(SkuId::Coins), coins + 100);
        // Whether the list is still open after the claim depends on the changed map, for a new hut
        // gives it something to sell again. It is closed here so that the result can finish in
        // both rounds.
        if (_lobby.Shows("Panel/_closeButton")) {
            _game.Tap("Panel/_closeButton");
            _game.Step(2);
        }
        EXPECT_TRUE(result.IsFinished());
    }
}

TEST_F(SagaFlowTests, AnIslandMayLeaveTheMapWhileItLoads) {
    // No time passes between the order to go to the village and the empty map, so the island is
    // still loading when its data disappears.
    _lobby.Resolve<IEventBus>()->Publish(SagaNavigationEvent{Village});
    _lobby.Resolve<ISagaModel>()->Update({});
    _game.Step(2);
    EXPECT_TRUE(_lobby.Shows(Village));
}

// The player may go back to an earlier room, whose map is shorter.
TEST_F(SagaFlowTests, WhoseIslandHasLeftTheMapIsTakenToAnotherOneUntilItIsBack) {
    const auto village = std::string(Village) + ": Step_1_Pool 3";
    // The player has to live in the village before it is taken off the map, so this is saved and
    // the lobby is entered anew.
    _lobby.Progression->SetCurrentScene(Village);
    _lobby.Resolve<SagaSaveCommand>()->Execute();
    _lobby.Enter();
    _lobby.Idle->SetIdle(false);
    const auto result = Open();
    _game.Tap("_scenesButton");
    _game.Step(2);
    _lobby.SetMap(TestSaga::Map({Beach}, {}));
    _game.Step(1);
    EXPECT_TRUE(_lobby.Shows(Village)) << "Not behind what he is doing.";
    _game.Tap("SagaScenesMapPopup/Header/_closeButton");
    _game.Step(2);
    EXPECT_TRUE(Outcome(result.State()).IsCompleted()) << "There is nothing to buy any more.";
    // Being idle isn't enough to be moved: as long as a page covers the lobby, the island stays.
    _lobby.Idle->HasPage = true;
    _lobby.Idle->SetIdle(true);
    _game.Step(1);
    EXPECT_TRUE(_lobby.Shows(Village)) << "He is in the store.";
    _lobby.Idle->HasPage = false;
    // Idle is reported once more after the page has gone, and this time the player is taken to the
    // beach.
    _lobby.Idle->SetIdle(true);
    _game.Step(1);
    EXPECT_TRUE(_lobby.Shows(Beach));
    EXPECT_EQ(_lobby.Progression->CurrentSceneId(), Beach);
    // The village is back, and the player returns to it without doing anything, so his real island
    // was remembered while he was on the beach.
    _lobby.SetMap(TestSaga::Map({Beach, Village}, {village}));
    _game.Step(1);
    EXPECT_TRUE(_lobby.Shows(Village));
    EXPECT_EQ(_lobby.Progression->CurrentSceneId(), Village);
}

TEST_F(SagaFlowTests, TheMapTellsWhatIsBuiltAndWhatIsLocked) {
    const std::string last = "SagaScene_100_A_TamboBeach";
    _lobby.SetMap(TestSaga::Map({Beach, Village, last},
                                {std::string(Beach) + ": Step_1_Palm 1",
                                 std::string(Village) + ": Step_1_Pier 2, Step_1_Pool 3", last + ": Step_1_Tower 4"}));
    _lobby.Progression->GetOrAddSceneProgression(Beach).PurchasedItems = {"Step_1_Palm"};
    _lobby.Progression->SetCurrentScene(Village);
    // Builds one item of the current island, the village, which gives the 1/2 that its slider
    // shows below.
    _lobby.Build(1);
    const auto map = _lobby.Popups.Root->ExecuteAndWaitResultAsync<SagaScenesMapPopupController>();
    _game.Step(2);
    EXPECT_TRUE(_lobby.Shows("Content/" + std::string(Beach) + "/_completedView/_viewButton"));
    const auto current = "Content/" + std::string(Village) + "/_currentView/";
    EXPECT_EQ(_game.World->Find(current + "_progressSlider/_progressDescription")->Get<Label>()->Text, "1/2");

    const auto locked = "Content/" + last + "/_lockedView/";
    const auto description = _game.World->Find(locked + "_lockedDescription")->Get<Label>();
    // The tap on a locked island brings up a hint. It is fully visible after one second and has
    // faded after two.
    _game.Tap(locked + "_lockedButton");
    _game.Step(1);
    EXPECT_TRUE(_lobby.Shows(locked + "_lockedDescription"));
    EXPECT_EQ(description->Colour.A, 1);
    _game.Step(1);
    EXPECT_EQ(description->Colour.A, 0);

    _game.Tap(current + "_currentButton");
    _game.Step(2);
    EXPECT_EQ(Outcome(map.State()).Value(), SagaScenesMapCloseResult::ScenePressed);
}

// Makes animations of the game fail.
class Saboteur final : public Object {
public:
    explicit Saboteur(Ref<IAnimationMediator> animations) : _animations(std::move(animations)) {}
    void Created() override {
        _handlers.push_back(_animations->AddHandler(this, &Saboteur::Play<TransitionShowAnimation>));
        _handlers.push_back(_animations->AddHandler(this, &Saboteur::Play<TransitionHideAnimation>));
        _handlers.push_back(_animations->AddHandler(this, &Saboteur::Play<SceneCompleteAnimation>));
    }

    // Which of the next animations fails: 1 is the first.
    int Failing = 0;

private:
    template <class T>
    Task<> Play(T, CancellationToken) {
        // The counter goes down with each animation and hits zero once. With Failing = 2 the first
        // call makes it 1 and passes, the second makes it 0 and fails, and the later ones are
        // negative and pass. Starting from 0 it is negative at once, so nothing fails until a test
        // sets it.
        return --Failing == 0 ? FailedTask(std::make_exception_ptr(InvalidOperationError("Sabotage."))) : ReadyTask();
    }

    Ref<IAnimationMediator> _animations;
    std::vector<Subscription> _handlers;
};

// Four animations cover and uncover the screen: two on the way to the island, two on the way back. Each fails once.
TEST_F(SagaFlowTests, AVisitThatFailsLeadsBackToTheMap) {
    // With its three items bought the beach counts as completed, so the map offers a button to
    // view it, while the player lives in the village.
    _lobby.Progression->GetOrAddSceneProgression(Beach).PurchasedItems = {"Step_1_Palm", "Step_1_Hut", "Step_2_Boat"};
    _lobby.Progression->SetCurrentScene(Village);
    _lobby.Resolve<SagaSaveCommand>()->Execute();
    _lobby.Enter();
    const auto saboteur = Make<Saboteur>(_lobby.Resolve<IAnimationMediator>());
    // Goes to the beach and back and tells whether it was reached. Reached or not, the player must
    // end on the open map with the village behind it.
    const auto visit = [this] {
        _game.Tap("Content/" + std::string(Beach) + "/_completedView/_viewButton");
        _game.Step(4);
        const bool isThere = _lobby.Shows("ShowCompletedScenePopup");
        if (isThere) {
            // The server sends its copy of the progress, which is the same.
            _lobby.Resolve<SagaFeatureState>()->RaiseChanged();
            _game.Step(1);
            EXPECT_TRUE(_lobby.Shows(Beach));
            _game.Tap("ShowCompletedScenePopup/_closeButton");
            _game.Step(4);
        }
        EXPECT_TRUE(_lobby.Shows("SagaScenesMapPopup/Header/_closeButton"));
        EXPECT_TRUE(_lobby.Shows(Village));
        return isThere;
    };
    const auto map = _lobby.Popups.Root->ExecuteAndWaitResultAsync<SagaScenesMapPopupController>();
    _game.Step(2);
    for (int failing = 1; failing <= 4; failing++) {
        SCOPED_TRACE(failing);
        const Annalo::CapturedLog log;
        saboteur->Failing = failing;
        // The result is left aside here, since it depends on which animation fails: one on the way
        // there may keep the visit from happening, one on the way back doesn't.
        visit();
        EXPECT_THAT(log.Lines(), Contains(HasSubstr("Sabotage")));
        // The counter is below zero by now, so this visit is undisturbed. It proves that the
        // failed one left nothing behind that blocks the next.
        EXPECT_TRUE(visit());
    }
    {
        // Replaces the popup's asset by one that lacks the popup, so this time the loading fails
        // and not an animation.
        Assets::Add(SagaAssets::CompletedScenePopup, R"({ "There": {} })");
        const Annalo::CapturedLog log;
        EXPECT_FALSE(visit());
        EXPECT_THAT(log.Lines(), Contains(HasSubstr("ShowCompletedScenePopup")));
    }
    _game.Tap("SagaScenesMapPopup/Header/_closeButton");
    _game.Step(2);
    EXPECT_TRUE(map.IsFinished());
}

TEST_F(SagaFlowTests, BuildEndsAnIslandWhoseCeremonyFailed) {
    _lobby.SetStars(8);
    const auto saboteur = Make<Saboteur>(_lobby.Resolve<IAnimationMediator>());
    const auto result = Open();
    {
        const Annalo::CapturedLog log;
        // The first animation after the tap fails. The purchases are already made by then, and
        // just the reward remains open.
        saboteur->Failing = 1;
        _game.Tap("_completeSceneButton");
        _game.Step(14);
        EXPECT_TRUE(result.IsFinished());
        (void)TestGame::TakeErrors();
    }
    EXPECT_EQ(_lobby.Balance(SkuId::Coins), 0);
    // Nothing is left to buy on the beach, so Build has to notice the unpaid end and catch up on
    // it before it opens the village's list.
    const auto build = _lobby.Popups.Root->ExecuteAndWaitResultAsync<ShowSagaController>();
    _game.Step(4);
    ASSERT_TRUE(_lobby.Shows("SagaSceneCompletedPopup"));
    _game.Tap("ClaimButton");
    _game.Step(12);
    EXPECT_EQ(_lobby.Balance(SkuId::Coins), 100);
    EXPECT_TRUE(_lobby.Shows(Village));
    EXPECT_THAT(Rows(), ElementsAre("Step_1_Pool"));
}

TEST_F(SagaFlowTests, ALobbyWhoseRecoveryFailedFollowsTheServer) {
    Assets::Add(SagaAssets::SceneCompletedPopup, R"({ "There": {} })");
    // All three items of the beach are built without a claim, so entering the lobby must try to
    // show the completion popup, whose asset was just broken.
    _lobby.Build(3);
    {
        const Annalo::CapturedLog log;
        _lobby.Enter();
        _game.Step(10);
        EXPECT_THAT(log.Lines(), Contains(HasSubstr("could not be loaded")));
    }
    // The failed recovery must release the lobby, or the player would be shut out of it and the
    // server's progress below would not be followed.
    EXPECT_FALSE(_lobby.Resolve<Lobby::ILobbyGate>()->IsLocked());
    const auto state = _lobby.Resolve<SagaFeatureState>();
    state->SetData(std::make_shared<SagaProgressionDto>(SagaProgressionDto{.CurrentSceneId = Village}));
    state->RaiseChanged();
    _game.Step(1);
    EXPECT_TRUE(_lobby.Shows(Village));
}

TEST_F(SagaFlowTests, TheNextIslandIsThereAlsoWithoutTheMap) {
    // The map popup can't be loaded, but the move to the next island must not depend on it.
    Assets::Add(SagaAssets::ScenesMapPopup, R"({ "There": {} })");
    const Annalo::CapturedLog log;
    _lobby.Build(3);
    _lobby.Enter();
    _game.Step(4);
    _game.Tap("ClaimButton");
    _game.Step(6);
    EXPECT_EQ(_lobby.Progression->CurrentSceneId(), Village);
    EXPECT_TRUE(_lobby.Shows(Village));
}

// However the end of an island is interrupted, the next lobby completes it, and the island pays once.
TEST(SagaRecoveryTests, AnIslandPaysOnceWhateverComesBetween) {
    // The interruption comes after 0.1 seconds, 1.4, 2.7 and so on, and so falls before, into and
    // after the ceremony, the claim and the move.
    for (double moment = 0.1; moment < 12; moment += 1.3) {
        SCOPED_TRACE(moment);
        // A fresh lobby for each round, so the coins can be compared with a plain 100.
        TestSagaLobby lobby;
        auto& game = lobby.Popups.Game;
        lobby.SetMap(TestSaga::Map({TestSagaLobby::Beach, TestSagaLobby::Village},
                                   {std::string(TestSagaLobby::Beach) + ": Step_1_Palm 1",
                                    std::string(TestSagaLobby::Village) + ": Step_1_Pool 3"}));
        lobby.Enter();
        lobby.Build(1);
        // Lets time pass in steps of 0.2 and claims whenever the button is visible. It stops early
        // once the village is shown, as nothing is left to do then.
        const auto play = [&](double seconds) {
            for (double time = 0; time < seconds && !lobby.Shows(TestSagaLobby::Village); time += 0.2) {
                game.Step(0.2);
                if (lobby.Shows("ClaimButton")) {
                    game.Tap("ClaimButton");
                }
            }
        };
        lobby.Enter();
        play(moment);
        // Entering again in the middle is the interruption. The second lobby has to work out from
        // the progress what is still due.
        lobby.Enter();
        play(20);
        // Leaves time for a second payment to show up, and for locks and overlays to go.
        game.Step(6);
        EXPECT_EQ(lobby.Balance(SkuId::Coins), 100);
        EXPECT_EQ(lobby.Progression->CurrentSceneId(), TestSagaLobby::Village);
        EXPECT_TRUE(lobby.Shows(TestSagaLobby::Village));
        EXPECT_FALSE(lobby.Resolve<Lobby::ILobbyGate>()->IsLocked());
        EXPECT_FALSE(lobby.Resolve<IPopupOverlayManager>()->IsOverlayVisible());
        lobby.Leave();
    }
}

}  // namespace Kavo::Features::Saga
