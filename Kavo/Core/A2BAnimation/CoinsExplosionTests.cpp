/*
 * Plays whole coin explosions in a test game and checks where the coins are, when they fly and
 * what is left of them. The fixture makes a view with a ring of radius 2, a delay of 0.5 and a
 * flight of the default 1 second, and counts arrivals in Arrived. Each test calls Initialize()
 * itself, after changing what it needs, and finds the coins by their name in the scene.
 */
#include <gmock/gmock.h>

#include "Engine/Scene/Layers.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/A2BAnimation/CoinsExplosionAnimationView.h"

namespace Kavo::Core {

namespace {

struct CoinsExplosionTests : testing::Test {
    CoinsExplosionTests() {
        Assets::Add("TestCoin", R"({ "SpriteRenderer": {} })");
        Assets::Add("TestExplosion", R"({
            "CoinsExplosionAnimationView": {
                "_prefab": "TestCoin",
                "_motionData": { "StartRadius": 2, "StartDelay": 0.5, "MainScale": 3 } } })");
        View = Instantiate(Assets::Load<Template<CoinsExplosionAnimationView>>("TestExplosion"), nullptr);
        Target->OwnTransform().SetPosition({10, 0, 5});
        View->SetTarget(&Target->OwnTransform());
        View->SetAmount(4);
        View->SetOnItemCompleteAction([this] { Arrived++; });
    }

    // Coins are made without a parent, so they are found among the roots. The pointers don't keep
    // the coins alive: ask again after a step that may destroy some.
    static std::vector<SceneObject*> Coins() {
        std::vector<SceneObject*> coins;
        for (const auto& root : Scene::Current().Roots()) {
            if (root->Name() == "TestCoin") {
                coins.push_back(root.get());
            }
        }
        return coins;
    }

    // Members are built in this order and destroyed in reverse, so the game is there before Target
    // is created and goes last.
    TestGame Game;
    Handle<CoinsExplosionAnimationView> View;
    Handle<SceneObject> Target = SceneObject::Create("Target");
    int Arrived = 0;
};

}  // namespace

TEST_F(CoinsExplosionTests, CoinsSpringOutOnARingAndFollowTheTarget) {
    View->Scaler = 0.5f;
    View->Initialize();
    const auto coins = Coins();
    ASSERT_EQ(coins.size(), 4u);
    // The radius is 2 * 0.5 = 1, and the coins go anticlockwise from the top.
    const Vector3 ring[] = {{0, 1, 0}, {-1, 0, 0}, {0, -1, 0}, {1, 0, 0}};
    for (std::size_t i = 0; i < 4; i++) {
        EXPECT_LT((coins[i]->OwnTransform().Position() - ring[i]).Length(), 1e-5f) << i;
        EXPECT_FALSE(coins[i]->IsActiveSelf());
    }

    auto playing = View->PlayFxAsync();
    Game.Step(0.4);
    // After 0.4 seconds the delay of 0.5 isn't over.
    EXPECT_FALSE(coins[0]->IsActiveSelf());
    Game.Step(1);
    Target->OwnTransform().SetPosition({20, 0, 5});
    Game.Step(0.09);
    // At 1.49 seconds the coin has flown for 0.99. Both percentages and the start offset are 0, so
    // x grows with the cube of the progress: 20 * 0.97 is about 19.4. Had the coin kept to the old
    // target, it would be below 10.
    EXPECT_GT(coins[0]->OwnTransform().Position().X, 19);
    EXPECT_FLOAT_EQ(coins[0]->OwnTransform().LocalScale().X, 3);
    EXPECT_FALSE(playing.IsFinished());
    Game.Step(0.1);
    EXPECT_TRUE(playing.IsFinished());
    EXPECT_EQ(Arrived, 4);
    EXPECT_THAT(Coins(), testing::IsEmpty());
}

TEST_F(CoinsExplosionTests, WithoutATargetOrAnAmountNoOldCoinsFly) {
    View->Initialize();
    View->SetAmount(0);
    // Has to remove the four coins of the first call although it makes no new ones. The call
    // without a target below has to do the same.
    View->Initialize();
    auto none = View->PlayFxAsync();
    Game.Step(2);
    View->SetAmount(4);
    View->Initialize();
    View->SetTarget(nullptr);
    View->Initialize();
    auto nowhere = View->PlayFxAsync();
    Game.Step(2);
    EXPECT_EQ(none.Status(), TaskStatus::Completed);
    EXPECT_EQ(nowhere.Status(), TaskStatus::Completed);
    EXPECT_EQ(Arrived, 0);
}

TEST_F(CoinsExplosionTests, CancelledCoinsStayUntilTheViewGoes) {
    View->Initialize();
    CancellationSource source;
    auto playing = View->PlayFxAsync(source.Token());
    Game.Step(1);
    source.Cancel();
    // Long enough for the coins to arrive if cancelling hadn't stopped them.
    Game.Step(1);
    // Cancelling ends the task as completed, not as cancelled, so whoever awaits it needs no
    // special case.
    EXPECT_EQ(playing.Status(), TaskStatus::Completed);
    EXPECT_EQ(Coins().size(), 4u);
    View->Initialize();
    auto again = View->PlayFxAsync();
    Game.Step(1);
    View->Owner().SetActive(false);
    Game.StepFrame();
    // Switching the view off destroys the coins, and the flights tied to them must end too;
    // otherwise PlayFxAsync() would wait forever.
    EXPECT_TRUE(again.IsFinished());
    EXPECT_THAT(Coins(), testing::IsEmpty());
    EXPECT_EQ(Arrived, 0);
}

}  // namespace Kavo::Core
