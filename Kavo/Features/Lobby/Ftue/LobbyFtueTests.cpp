/*
 * Checks when a lobby tutorial is due, and how the two tutorial controllers point at the saga
 * button and stop again. The fakes do no real work: they hold plain values that a test sets
 * beforehand or reads afterwards. The fixture registers Spotlight and Finger as singletons, so the
 * test and the controllers it starts share the same objects. A controller test starts a tutorial,
 * moves the game on with Step, and compares what the fakes have recorded.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Features/Ftue/Testing/TestFtueProgress.h"
#include "Kavo/Features/Lobby/Ftue/DueLobbyTutorial.h"
#include "Kavo/Features/Lobby/Ftue/LobbyFtueControllers.h"
#include "Kavo/Features/Saga/ShowBuySceneItemsController.h"

namespace Kavo::Features::Lobby {

using Ftue::FtueStepKey::LobbyFtueFirstItemPurchase;
using Ftue::FtueStepKey::LobbyFtueSceneCompleted;
using Result = LobbyFtueFirstItemPurchaseResult;

namespace {

// The async forms finish at once, so IsLit tells which of Show and Hide was called last. Targets
// are ignored: no test here notices which ones are added or removed.
struct Spotlight final : Object, ISpotlightManager {
    void Show(const SpotlightOptions&) override { IsLit = true; }
    Task<> ShowAsync(SpotlightOptions options, CancellationToken) override {
        Show(options);
        return ReadyTask();
    }
    void Hide() override { IsLit = false; }
    Task<> HideAsync(CancellationToken) override {
        Hide();
        return ReadyTask();
    }
    void AddTarget(const Handle<Component>&) override {}
    void RemoveTarget(const Handle<Component>&) override {}
    bool IsLit = false;
};

struct Finger final : Object, IPointingFinger {
    void Show(const Handle<Component>&) override { IsThere = true; }
    Task<> ShowAsync(Handle<Component> target, CancellationToken) override {
        Show(target);
        return ReadyTask();
    }
    void Hide() override { IsThere = false; }
    // If hiding the finger is cancelled, the finger stays.
    Task<> HideAsync(CancellationToken token) override {
        token.ThrowIfCancelled();
        Hide();
        co_return;
    }
    bool IsThere = false;
};

// Plays the scene data and the balance in one object, so a test sets both sides of the comparison,
// Price and Stars, in one place. Changing them raises no event, and the balance is the same for
// every SKU.
struct Island final : Object, Saga::ISagaSceneDataProvider, SkuSystem::IBalanceService {
    bool HasUnpurchasedItems() const override { return Price > 0; }
    int UnpurchasedItemsPriceInStars() const override { return Price; }
    int GetBalance(SkuId) override { return Stars; }
    Event<SkuId, int, int>& BalanceChanged() override { return Changed; }
    Event<SkuId>& NotEnoughBalance() override { return NotEnough; }
    bool EnsureEnoughBalance(SkuId, int) override { return true; }
    void Set(SkuId, int) override {}
    void Increase(SkuId, int) override {}
    bool TrySpend(SkuId, int) override { return true; }
    int Price = 0;
    int Stars = 0;
    Event<SkuId, int, int> Changed;
    Event<SkuId> NotEnough;
};

// Answers as the popup on the island would.
class BuyItems final : public Saga::ShowBuySceneItemsController {
public:
    // The base gets no dependencies, because the FlowAsync below needs only Args() and Complete().
    BuyItems() : ShowBuySceneItemsController(nullptr, nullptr, nullptr) {}
    // Static, because the container makes a new instance for each request and the test never holds
    // it. The value outlives a test, so whoever depends on it has to set it first.
    static inline auto Answer = Saga::BuySceneItemResult::Closed;
    // Starts as true, so false can only come from a popup that has run.
    static inline bool CouldClose = true;

private:
    Task<> FlowAsync(CancellationToken) override {
        CouldClose = Args().CanClose;
        Complete(Answer);
        return {};
    }
};

}  // namespace

TEST(LobbyFtueTests, OnlyAnIslandWithThingsToBuyHasTutorials) {
    const auto progress = Make<Ftue::TestFtueProgress>();
    const auto island = Make<Island>();
    // The island is passed twice, once for each interface. The same object is asked again after
    // every change, so Get() has to work from the current values.
    const DueLobbyTutorial due(progress, island, island);
    EXPECT_EQ(due.Get(), LobbyTutorial::None);
    island->Price = 5;
    EXPECT_EQ(due.Get(), LobbyTutorial::FirstItemPurchase);
    progress->CompleteStep(LobbyFtueFirstItemPurchase);
    EXPECT_EQ(due.Get(), LobbyTutorial::None);
    // Stars equal to the price are enough: 5 for 5. Before this line the balance was 0, so nothing
    // was due although the first step was done.
    island->Stars = 5;
    EXPECT_EQ(due.Get(), LobbyTutorial::SceneCompleted);
    progress->CompleteStep(LobbyFtueSceneCompleted);
    EXPECT_EQ(due.Get(), LobbyTutorial::None);
}

class LobbyFtueControllerTests : public testing::Test {
protected:
    // The spotlight and the finger come and go together.
    void ExpectPointing(bool isPointing) const {
        EXPECT_EQ(_spotlight->IsLit, isPointing);
        EXPECT_EQ(_finger->IsThere, isPointing);
    }
    // Raises the event directly, past any input handling, so it works whether or not the button
    // could really be tapped.
    void TapSaga() const { _view->SagaButton()->ClickedEvent().Raise(); }

    // Must stay the first member: the ones below are initialized from it in order of declaration.
    // The fakes are registered under their own type as well as the interface, so that Resolve
    // gives the test the very object that the controllers use.
    TestTree _tree{[](ContainerBuilder& builder) {
        builder.Register<Spotlight>(Lifetime::Singleton).As<ISpotlightManager, Spotlight>();
        builder.Register<Finger>(Lifetime::Singleton).As<IPointingFinger, Finger>();
        builder.Register<PresentationChain>(Lifetime::Singleton).As<IPresentationChain>();
        builder.Register<Ftue::TestFtueProgress>(Lifetime::Singleton)
            .As<Ftue::IFtueProgressService, Ftue::TestFtueProgress>();
        builder.Register<BuyItems>(Lifetime::Transient).As<Saga::ShowBuySceneItemsController>();
    }};
    const Ref<Spotlight> _spotlight = _tree.Resolve<Spotlight>();
    const Ref<Finger> _finger = _tree.Resolve<Finger>();
    const Ref<Ftue::TestFtueProgress> _progress = _tree.Resolve<Ftue::TestFtueProgress>();
    const Handle<SceneObject> _object =
        Instantiate(Assets::Load<Template<>>("Art/screens/kavo-ui-screen-lobby/kavo-ui-screen-lobby"), nullptr);
    const Handle<ILobbyScreenView> _view = _object->Get<LobbyScreenView>();
};

// Runs both ways out of the popup. With Closed, the tutorial goes on until the play button is
// tapped; with BuyCardsScreenRequested, it ends with the popup.
TEST_F(LobbyFtueControllerTests, ToTheIslandAndBackToPlay) {
    for (const bool playsFromThere : {false, true}) {
        // Both passes share one tree, so the step completed in the first would otherwise still
        // count in the second.
        _progress->ResetAll();
        BuyItems::Answer =
            playsFromThere ? Saga::BuySceneItemResult::BuyCardsScreenRequested : Saga::BuySceneItemResult::Closed;
        const auto tutorial = _tree.Root->ExecuteAndWaitResultAsync<LobbyFtueFirstItemPurchaseController>(_view);
        _tree.Game.Step(1);
        ExpectPointing(true);
        TapSaga();
        _tree.Game.Step(1);
        EXPECT_FALSE(BuyItems::CouldClose);
        // The step is completed by now in both passes, thus before the play button is tapped.
        EXPECT_TRUE(_progress->IsStepCompleted(LobbyFtueFirstItemPurchase));
        EXPECT_EQ(tutorial.IsFinished(), playsFromThere);
        if (!playsFromThere) {
            _view->PlayButton()->ClickedEvent().Raise();
            _tree.Game.Step(1);
        }
        // The names cross over: the popup's BuyCardsScreenRequested becomes the result
        // BuyCardsScreenOpened, while the result BuyCardsScreenRequested comes from the tap on the
        // play button.
        EXPECT_EQ(Outcome(tutorial.State()).Value(),
                  playsFromThere ? Result::BuyCardsScreenOpened : Result::BuyCardsScreenRequested);
        ExpectPointing(false);
    }
}

// The tutorial lets only the button be tapped, which is hidden while a popup covers the lobby.
TEST_F(LobbyFtueControllerTests, WhatCoversTheLobbyComesFirst) {
    const auto chain = _tree.Resolve<IPresentationChain>();
    Task<> tutorial;
    // The first popup is there before the tutorial starts, the second comes while it is already
    // pointing. The tutorial is started only once and has to cope with both.
    for (int popup = 0; popup < 2; popup++) {
        const auto push = chain->PushAsync({}, {.Others = true, .Screen = true}, {});
        if (!tutorial) {
            tutorial = _tree.Root->ExecuteAndWaitResultAsync<LobbyFtueSceneCompletedController>(_view);
        }
        _tree.Game.Step(1);
        ExpectPointing(false);
        Forget(chain->CloseAsync(Outcome(push.State()).Value(), {}));
        _tree.Game.Step(2);
        ExpectPointing(true);
    }
    TapSaga();
    _tree.Game.Step(1);
    EXPECT_TRUE(tutorial.IsFinished());
    ExpectPointing(false);
}

TEST_F(LobbyFtueControllerTests, TheLightIsOutWhenTheLobbyGoes) {
    CancellationSource lobby;
    const auto tutorial =
        _tree.Root->ExecuteAndWaitResultAsync<LobbyFtueSceneCompletedController>(_view, lobby.Token());
    // No Step comes before this: with nothing over the lobby, the pointing starts within the call
    // itself.
    ExpectPointing(true);
    lobby.Cancel();
    _tree.Game.Step(0.1);
    EXPECT_TRUE(tutorial.IsFinished());
    // Finger::HideAsync throws on a cancelled token and leaves the finger there, so this fails if
    // the controller cleans up with the lobby's token.
    ExpectPointing(false);
    // A tutorial that was broken off must stay due, so its step may not be marked.
    EXPECT_FALSE(_progress->IsStepCompleted(LobbyFtueSceneCompleted));
}

}  // namespace Kavo::Features::Lobby
