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

// Spotlight and finger in one: they have to go on and off together.
struct Pointers final : Object, ISpotlightManager, IPointingFinger {
    void Show(const SpotlightOptions&) override { Lit++; }
    Task<> ShowAsync(SpotlightOptions options, CancellationToken) override {
        Show(options);
        return ReadyTask();
    }
    void Hide() override { Lit--; }
    Task<> HideAsync(CancellationToken) override {
        Hide();
        return ReadyTask();
    }
    void AddTarget(const Handle<Component>&) override {}
    void RemoveTarget(const Handle<Component>&) override {}
    void Show(const Handle<Component>&) override { Lit++; }
    Task<> ShowAsync(Handle<Component> target, CancellationToken) override {
        Show(target);
        return ReadyTask();
    }
    int Lit = 0;
};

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
    static inline auto Answer = Saga::BuySceneItemResult::Closed;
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
    const DueLobbyTutorial due(progress, island, island);
    EXPECT_EQ(due.Get(), LobbyTutorial::None);
    island->Price = 5;
    EXPECT_EQ(due.Get(), LobbyTutorial::FirstItemPurchase);
    progress->CompleteStep(LobbyFtueFirstItemPurchase);
    EXPECT_EQ(due.Get(), LobbyTutorial::None);
    island->Stars = 5;
    EXPECT_EQ(due.Get(), LobbyTutorial::SceneCompleted);
    progress->CompleteStep(LobbyFtueSceneCompleted);
    EXPECT_EQ(due.Get(), LobbyTutorial::None);
}

class LobbyFtueControllerTests : public testing::Test {
protected:
    void TapSaga() const { _view->SagaButton()->ClickedEvent().Raise(); }

    TestTree _tree{[](ContainerBuilder& builder) {
        builder.Register<Pointers>(Lifetime::Singleton).As<ISpotlightManager, IPointingFinger, Pointers>();
        builder.Register<Ftue::TestFtueProgress>(Lifetime::Singleton)
            .As<Ftue::IFtueProgressService, Ftue::TestFtueProgress>();
        builder.Register<BuyItems>(Lifetime::Transient).As<Saga::ShowBuySceneItemsController>();
    }};
    const Ref<Pointers> _pointers = _tree.Resolve<Pointers>();
    const Ref<Ftue::TestFtueProgress> _progress = _tree.Resolve<Ftue::TestFtueProgress>();
    const Handle<SceneObject> _object =
        Instantiate(Assets::Load<Template<>>("Art/screens/kavo-ui-screen-lobby/kavo-ui-screen-lobby"), nullptr);
    const Handle<ILobbyScreenView> _view = _object->Get<LobbyScreenView>();
};

TEST_F(LobbyFtueControllerTests, ToTheIslandAndBackToPlay) {
    for (const bool playsFromThere : {false, true}) {
        _progress->ResetAll();
        BuyItems::Answer =
            playsFromThere ? Saga::BuySceneItemResult::BuyCardsScreenRequested : Saga::BuySceneItemResult::Closed;
        const auto tutorial = _tree.Root->ExecuteAndWaitResultAsync<LobbyFtueFirstItemPurchaseController>(_view);
        _tree.Game.Step(1);
        EXPECT_EQ(_pointers->Lit, 2);
        TapSaga();
        _tree.Game.Step(1);
        EXPECT_FALSE(BuyItems::CouldClose);
        EXPECT_TRUE(_progress->IsStepCompleted(LobbyFtueFirstItemPurchase));
        EXPECT_EQ(tutorial.IsFinished(), playsFromThere);
        if (!playsFromThere) {
            _view->PlayButton()->ClickedEvent().Raise();
            _tree.Game.Step(1);
        }
        EXPECT_EQ(Outcome(tutorial.State()).Value(),
                  playsFromThere ? Result::BuyCardsScreenOpened : Result::BuyCardsScreenRequested);
        EXPECT_EQ(_pointers->Lit, 0);
    }
}

TEST_F(LobbyFtueControllerTests, TheLightIsOutWhenTheLobbyGoes) {
    CancellationSource lobby;
    const auto tutorial =
        _tree.Root->ExecuteAndWaitResultAsync<LobbyFtueSceneCompletedController>(_view, lobby.Token());
    EXPECT_EQ(_pointers->Lit, 2);
    lobby.Cancel();
    _tree.Game.Step(0.1);
    EXPECT_TRUE(tutorial.IsFinished());
    EXPECT_EQ(_pointers->Lit, 0);
    EXPECT_FALSE(_progress->IsStepCompleted(LobbyFtueSceneCompleted));
}

}  // namespace Kavo::Features::Lobby
