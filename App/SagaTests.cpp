#include <gmock/gmock.h>

#include "App/Testing/OfferGift.h"
#include "App/Testing/PlayerFixture.h"
#include "App/Testing/TakePictures.h"
#include "Base/Files.h"
#include "Engine/Scene/Layers.h"
#include "Kavo/Core/Controllers/IAppIdleState.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/UI/ContainerProvider.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Room/Views/RoomTargetView.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"
#include "Kavo/Features/Saga/Views/SagaButtonView.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using namespace Kavo;
using Kavo::Features::Room::PlayButtonView;
using Kavo::Features::Saga::SagaButtonView;
using Kavo::Features::SkuSystem::IBalanceService;

// Builds islands by taps, from the lobby.
class SagaTests : public PlayerFixture {
protected:
    explicit SagaTests(TestPlayer player = TestPlayer::Regular) : PlayerFixture(player, {"saga"}) {}

    void Picture(const std::string& name) { TakePictures(_game, name); }
    bool WaitFor(const std::string& path, double seconds = 20) {
        return StepUntil([&] { return IsShown(path); }, seconds);
    }
    void TapWhenShown(const std::string& path) {
        ASSERT_TRUE(WaitFor(path)) << path;
        _game.Step(1);
        _game.Tap(path);
    }
    void Enter() {
        _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
        _game.Step(4);
    }
    std::size_t Components() const {
        const auto places = _app.Resolve<UIPlaceholder>();
        return places->ScreensContainer->AllInChildren<Component>(true).size() +
               places->PopupsContainer->AllInChildren<Component>(true).size() +
               _app.Resolve<IContainerProvider>()->Saga()->AllInChildren<Component>(true).size();
    }
    // Taps a button of the lobby wherever it is, because tutorials move it into the spotlight.
    template <class TButton>
    void TapInLobby() {
        _game.Tap(All<TButton>().at(0)->ButtonTransform());
        _game.Step(2);
    }
    void TapBuild() { TapInLobby<SagaButtonView>(); }
    void Buy(const std::string& item) {
        _game.Tap(item + "/Card/_itemBuyButton");
        _game.Step(3);
        Picture(item);
        _game.Step(6);
    }
    void BuyAll() {
        _game.Tap("_completeSceneButton");
        _game.Step(20);
        CollectReward();
    }
    // Closes the popup where things are bought, or the one that is named.
    void Close(const std::string& popup = "Panel") {
        _game.Tap(popup + "/_closeButton");
        _game.Step(3);
    }
    // Collects the reward that follows the last thing on an island.
    void CollectReward() {
        ASSERT_TRUE(WaitFor("SagaSceneCompletedPopup/_clickOrTimeoutPrompt"));
        _game.Step(1);
        Picture("reward");
        _game.Tap("SagaSceneCompletedPopup/_clickOrTimeoutPrompt");
        _game.Step(12);
    }
    std::string Island() const { return _app.Resolve<Features::Saga::ISagaProgressionModel>()->CurrentSceneId(); }
    int Balance(SkuId skuId) const { return _app.Resolve<IBalanceService>()->GetBalance(skuId); }
    void SetStars(int stars) { _app.Resolve<IBalanceService>()->Set(SkuId::Stars, stars); }
    bool IsIdle() const { return _app.Resolve<IAppIdleState>()->IsIdle(); }
};

// If something takes the player away while an island is being finished, the next lobby goes on with that.
TEST_F(SagaTests, AnIslandIsFinishedOnceWhateverComesBetween) {
    for (const double moment : {1.0, 4.0, 8.0}) {
        SCOPED_TRACE(moment);
        const auto coins = Balance(SkuId::Coins);
        SetStars(42);
        TapBuild();
        _game.Tap("_completeSceneButton");
        _game.Step(moment);
        Enter();
        StepUntil(
            [&] {
                if (IsShown("SagaSceneCompletedPopup/_clickOrTimeoutPrompt")) {
                    _game.Tap("SagaSceneCompletedPopup/_clickOrTimeoutPrompt");
                }
                return Balance(SkuId::Coins) > coins && IsIdle();
            },
            60);
        EXPECT_GT(Balance(SkuId::Coins), coins);
        _game.Step(3);
        EXPECT_EQ(_app.Coins(), Balance(SkuId::Coins));
    }
}

// The lobby comes back to show the island's reward. It also has a gift to offer, which waits until the end of the
// island and the shop of the next one are over.
TEST_F(SagaTests, AGiftThatWaitsInTheLobbyHoldsUpNoIsland) {
    SetStars(42);
    TapBuild();
    _game.Tap("_completeSceneButton");
    _game.Step(20);
    ASSERT_TRUE(WaitFor("SagaSceneCompletedPopup/_clickOrTimeoutPrompt"));
    _game.Step(1);
    OfferGift(_app);
    _game.Tap("SagaSceneCompletedPopup/_clickOrTimeoutPrompt");
    bool isShopClosed = false;
    bool isGiftShown = false;
    EXPECT_TRUE(StepUntil(
        [&] {
            EXPECT_TRUE(isShopClosed || OpenClaims(_app) == 0);
            if (IsShown("Panel/_closeButton")) {
                isShopClosed = true;
                _game.Tap("Panel/_closeButton");
            } else if (IsShown("ClaimPopup.prefab/_clickPrompt")) {
                isGiftShown = true;
                _game.Tap("ClaimPopup.prefab/_clickPrompt");
            }
            return IsIdle();
        },
        60));
    EXPECT_TRUE(isGiftShown);
    _game.Step(3);
    EXPECT_EQ(_app.Coins(), Balance(SkuId::Coins));
}

// The tutorial lets nothing be tapped but the lobby's buttons, so the player couldn't collect the gift.
TEST_F(SagaTests, AGiftWaitsForTheEndOfATutorial) {
    SetStars(5);
    _app.Resolve<Features::Ftue::IFtueProgressService>()->ResetStep(
        Features::Ftue::FtueStepKey::LobbyFtueFirstItemPurchase);
    Enter();
    ASSERT_TRUE(WaitFor("FingerPointer"));
    _game.Step(1);
    TapBuild();
    OfferGift(_app);
    Buy("Step_1_Palm");
    Close();
    ASSERT_TRUE(WaitFor("FingerPointer"));
    _game.Step(1);
    EXPECT_EQ(OpenClaims(_app), 0u);
    TapInLobby<PlayButtonView>();
    Close("kavo-ui-popup-buy-card Variant");
    EXPECT_EQ(OpenClaims(_app), 1u);
    _game.Tap("ClaimPopup.prefab/_clickPrompt");
    _game.Step(5);
    EXPECT_TRUE(IsIdle());
}

// Without a server, the game doesn't know what can be built on an island.
TEST_F(SagaTests, AnIslandWhoseThingsArentKnownYetIsComingSoon) {
    ASSERT_TRUE(IsShown("_sceneProgress"));
    const auto saga = _app.Resolve<Features::Saga::ISagaModel>();
    auto scenes = saga->Scenes();
    scenes.push_back(std::make_shared<const Features::Saga::SagaSceneData>(Features::Saga::SagaSceneData{.Id = "new"}));
    saga->Update(scenes);
    _app.Resolve<Features::Saga::ISagaProgressionModel>()->SetCurrentScene("new");
    EXPECT_TRUE(IsShown("_comingSoonSubtitle"));
    EXPECT_FALSE(IsShown("_sceneProgress"));
}

class NewPlayerSagaTests : public SagaTests {
protected:
    NewPlayerSagaTests() : SagaTests(TestPlayer::New) {}
};

TEST_F(NewPlayerSagaTests, FromTheFirstRoundToTheLastIsland) {
    TapWhenShown("_acceptButton");
    TapWhenShown("kavo-ui-popup-welcome/_prompt/_continueButton");
    TapWhenShown("RoomTargetTutorialTooltip/Body");
    Play(2, 60);
    ASSERT_TRUE(WaitFor("FingerPointer"));
    _game.Step(1);
    Picture("build");
    const auto tooltip = All<SagaButtonView>().at(0)->ButtonTransform()->Owner().FindInChildren<TooltipView>();
    ASSERT_TRUE(tooltip);
    EXPECT_EQ(tooltip->Owner().Layer(), Layers::Index("SpotlightUi")) << "It is read in the light.";
    TapBuild();
    Picture("first-purchase");
    EXPECT_FALSE(IsShown("_closeButton")) << "There is only one way on.";
    Buy("Step_1_Palm");
    Picture("next");
    Close();
    ASSERT_TRUE(WaitFor("FingerPointer"));
    Picture("play");
    TapInLobby<PlayButtonView>();
    // Plays until the tutorial goes on, when the stars suffice for the rest of the island. A round without a bingo
    // brings none.
    bool isLed = false;
    for (int round = 0; round < 5 && !isLed; round++) {
        _app.StartRound();
        ASSERT_TRUE(StepUntil([&] { return !IsInLobby(); }, 20));
        Play();
        isLed = WaitFor("FingerPointer", 10);
    }
    ASSERT_TRUE(isLed);
    Picture("lobby");
    TapBuild();
    Picture("buy-all");
    BuyAll();
    EXPECT_EQ(Island(), "SagaScene_002_CommunityResort");
    Close();
    ASSERT_TRUE(IsIdle());

    SetStars(20);
    TapBuild();
    for (const auto* item : {"Step_1_Pier", "Step_1_TreeHouse", "Step_1_Pool", "Step_2_Ladder", "Step_2_Parasol",
                             "Step_2_Bungalow", "Step_3_Lanterns"}) {
        Buy(item);
    }
    CollectReward();
    EXPECT_EQ(Island(), "SagaScene_100_A_TamboBeach");
    Close();
    SetStars(30);
    TapBuild();
    BuyAll();
    Picture("coming-soon");
    EXPECT_TRUE(IsIdle());
    TapBuild();
    Picture("map");
    Close("SagaScenesMapPopup/Header");

    SetRoom(3);
    _game.Step(15);
    Picture("new-area");
    EXPECT_EQ(Island(), "SagaScene_100_B_AmusementPark");

    // The map of the first rooms doesn't have this island, so the "Build" button logs an error for a moment.
    {
        const Annalo::CapturedLog log;
        SetRoom(1);
        EXPECT_TRUE(StepUntil([this] { return Island() == "SagaScene_100_A_TamboBeach"; }, 20));
    }
    SetRoom(3);
    EXPECT_TRUE(StepUntil([this] { return Island() == "SagaScene_100_B_AmusementPark"; }, 20));
}

// Looks at the map and at a finished island, each time anew.
TEST_F(SagaTests, VisitsLeaveNothingBehind) {
    SetStars(42);
    TapBuild();
    BuyAll();
    Close();
    std::size_t components = 0;
    std::size_t coroutines = 0;
    for (int visit = 0; visit < 10; visit++) {
        Enter();
        TapBuild();
        _game.Tap("_scenesButton");
        _game.Step(3);
        Picture("map-now");
        _game.Tap("Content/SagaScene_001_IntroScene/_completedView/_viewButton");
        _game.Step(5);
        EXPECT_TRUE(IsShown("ShowCompletedScenePopup"));
        if (visit == 0) {
            Picture("visit");
        }
        Close("ShowCompletedScenePopup");
        Close("SagaScenesMapPopup/Header");
        Close();
        ASSERT_TRUE(IsIdle());
        if (visit == 1) {
            components = Components();
            coroutines = LiveCoroutines();
        }
    }
    EXPECT_EQ(Components(), components);
    // Something may be on its way to the server.
    EXPECT_TRUE(_app.StepUntil([&] { return LiveCoroutines() <= coroutines; }));
}

}  // namespace App
