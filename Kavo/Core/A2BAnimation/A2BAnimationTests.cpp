/*
 * Plays flights on a stepped game clock and checks what is on the canvas, what has landed and
 * which end callbacks ran. The fixture builds a scope on the root scene, and Fly2D() hands out a
 * prepared flight whose callbacks write to Arrived and Ends. A test then adjusts settings, starts
 * PlayAsync() and steps the game between checks. The expected times mostly come from the fixture's
 * numbers, a second per flight and half a second between items. The last test needs no scene and
 * checks the delay formula alone.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/UI/SceneInstaller.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

namespace {

// Plays flights in the game's root scene, whose UI camera sees the main canvas and that of the flights.
struct A2BAnimationTests : testing::Test {
    A2BAnimationTests() {
        Assets::Add("TestPicture", R"({ "Flying2DObject": {}, "Image": {}, "rect": [0, 0, 50, 50] })");
        ContainerBuilder builder;
        builder.Install(SceneInstaller{*Root});
        builder.Install<A2BAnimationInstaller>();
        Scope = builder.Build();
        Factory = Scope->Resolve<IA2BAnimationFactory>();
        Prefabs = Scope->Resolve<IA2BFlyingPrefabProvider>();
    }
    ~A2BAnimationTests() override { Scope->Dispose(); }

    // Two pictures that fly from (0, 0) to (300, 0) in a second, the second one 0.5 s after the first.
    Ref<A2B2DAnimation> Fly2D() {
        auto animation = Factory->Create2D(*Assets::Load<Template<Flying2DObject>>("TestPicture"));
        // No variation is set, so the times are exact: items leave at 0 and 0.5 s and land at 1
        // and 1.5 s.
        animation->WithPreset(std::make_shared<A2BPreset>(
            A2BPreset{.Amount = 2, .Duration = 1, .SpawnDelayMs = 500, .StartScale = 1, .EndScale = 3}));
        animation->WithEndPosition({300, 0}).OnObjectArrived([this](int index, auto) { Arrived.push_back(index); });
        animation->OnSequenceCompleted([this] { Ends.push_back("completed"); });
        animation->OnCancelled([this] { Ends.push_back("cancelled"); });
        return animation;
    }
    // Flying pictures are direct children of the flights' canvas, so their count tells how many
    // are in the air.
    std::vector<Ref<SceneObject>> Flying() const {
        return Scope->Resolve<ICanvasProvider>()->A2BAnimations()->Owner().Children();
    }
    static std::string FailureOf(const Task<>& task) {
        try {
            std::rethrow_exception(Outcome<void>(task.State()).Error());
        } catch (const Exception& error) {
            return error.Message();
        }
    }

    TestGame Game;
    Handle<SceneObject> Root = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
    Ref<Resolver> Scope;
    Ref<IA2BAnimationFactory> Factory;
    Ref<IA2BFlyingPrefabProvider> Prefabs;
    std::vector<int> Arrived;
    std::vector<std::string> Ends;
};

}  // namespace

TEST_F(A2BAnimationTests, ItemsLeaveOneAfterTheOtherAndGrowOnTheirWay) {
    auto play = Fly2D()->PlayAsync();
    Game.Step(0.5);
    ASSERT_EQ(Flying().size(), 1u);
    const auto& item = Flying()[0]->OwnTransform();
    // Half of the second has passed, so the item is halfway: X is 150 of 300 and the scale 2,
    // between 1 and 3. The 10 units allowed are a thirtieth of a second of flight.
    EXPECT_NEAR(item.AnchoredPosition().X, 150, 10);
    EXPECT_NEAR(item.LocalScale().X, 2, 0.1f);
    Game.Step(0.1);
    EXPECT_EQ(Flying().size(), 2u);
    // At 1.1 s the first item has landed, while the second is due at 1.5 s.
    Game.Step(0.5);
    EXPECT_THAT(Arrived, testing::ElementsAre(0));
    EXPECT_EQ(Flying().size(), 1u);
    Game.Step(0.5);
    EXPECT_TRUE(play.IsFinished());
    EXPECT_THAT(Arrived, testing::ElementsAre(0, 1));
    EXPECT_THAT(Ends, testing::ElementsAre("completed"));
    EXPECT_THAT(Flying(), testing::IsEmpty());
}

TEST_F(A2BAnimationTests, WithoutADelayOneLeavesInEachFrame) {
    auto animation = Fly2D();
    animation->WithAmount(5).WithSpawnDelay(0);
    auto play = animation->PlayAsync();
    for (std::size_t count = 1; count <= 5; count++) {
        Game.StepFrame();
        EXPECT_EQ(Flying().size(), count);
    }
    Game.Step(1.1);
    EXPECT_TRUE(play.IsFinished());
}

TEST_F(A2BAnimationTests, ItemsFollowALiveTargetUntilItGoes) {
    auto target = SceneObject::Create("Target", Root->Find("ScreensContainer").Get());
    target->OwnTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    target->OwnTransform().SetAnchoredPosition({100, 200});
    Game.StepFrame();
    auto animation = Fly2D();
    Vector2 landed;
    animation->WithAmount(1)
        .WithStartRectTransform(&target->OwnTransform())
        .WithEndRectTransform(&target->OwnTransform(), true)
        .OnObjectArrived([&](int, auto item) { landed = item->ItemRect()->AnchoredPosition(); });
    auto play = animation->PlayAsync();
    Game.StepFrame();
    EXPECT_LT((Flying()[0]->OwnTransform().AnchoredPosition() - Vector2(100, 200)).Length(), 0.1f);
    target->OwnTransform().SetAnchoredPosition({-300, 400});
    Game.Step(1.1);
    EXPECT_LT((landed - Vector2(-300, 400)).Length(), 0.1f);

    auto again = animation->PlayAsync();
    Game.Step(0.5);
    // No frame runs between this move and the destruction, so the flight cannot have seen (0, 0)
    // and ends at the last place it saw.
    target->OwnTransform().SetAnchoredPosition({0, 0});
    Destroy(target);
    Game.Step(0.6);
    EXPECT_LT((landed - Vector2(-300, 400)).Length(), 0.1f);
}

TEST_F(A2BAnimationTests, TheSpeedReachesWhatFliesAndWhatWaits) {
    auto animation = Fly2D();
    auto play = animation->PlayAsync();
    Game.Step(0.3);
    animation->SetSpeedMultiplier(4);
    // 0.3 s at normal speed and 0.2 s at four times that make 1.1 s of flight time: the first item
    // has landed, the second, due at 1.5, has not.
    Game.Step(0.2);
    EXPECT_THAT(Arrived, testing::ElementsAre(0));
    // 0.15 s more adds 0.6, which makes 1.7 and is past 1.5. The wait of the second item must have
    // sped up too: at normal speed it would leave at 0.5 s and land at 0.75 s, after this check.
    Game.Step(0.15);
    EXPECT_TRUE(play.IsFinished());
    EXPECT_THROW(animation->WithSpeedMultiplier(0), ArgumentError);
    EXPECT_EQ(animation->SpeedMultiplier(), 4);
}

TEST_F(A2BAnimationTests, CancellingTakesTheItemsAwayAndEndsQuietly) {
    CancellationSource source;
    auto play = Fly2D()->PlayAsync(source.Token());
    Game.Step(0.7);
    source.Cancel();
    Game.StepFrame();
    // The task completes instead of throwing, and both end callbacks run, the cancelled one first.
    EXPECT_EQ(play.Status(), TaskStatus::Completed);
    EXPECT_THAT(Ends, testing::ElementsAre("cancelled", "completed"));
    EXPECT_THAT(Arrived, testing::IsEmpty());
    EXPECT_THAT(Flying(), testing::IsEmpty());
}

TEST_F(A2BAnimationTests, AFailureWithOneItemIsThrownAtTheEndAndStopsNoOther) {
    const Annalo::CapturedLog log;
    auto animation = Fly2D();
    animation->WithAmount(3).WithSpawnDelay(100).OnObjectSpawned([](int index, auto) {
        // Item 1 fails on leaving at 0.1 s. Items 0 and 2 still land, at 1 and 1.2 s, before the
        // error comes out of the task.
        if (index == 1) {
            throw InvalidOperationError("broken");
        }
    });
    auto play = animation->PlayAsync();
    Game.Step(1.5);
    EXPECT_EQ(FailureOf(play), "broken");
    EXPECT_THAT(Arrived, testing::ElementsAre(0, 2));
    EXPECT_THAT(Ends, testing::ElementsAre("completed"));
    EXPECT_THAT(Flying(), testing::IsEmpty());
}

TEST_F(A2BAnimationTests, WhatIsMissingIsNamed) {
    // Each step supplies what the one before lacked, so this also fixes the order of the checks:
    // canvas, prefab, camera, amount, duration.
    EXPECT_EQ(FailureOf(Make<A2B2DAnimation>()->PlayAsync()), "Canvas is required");
    auto animation = Make<A2B3DAnimation>();
    animation->WithCanvas(Scope->Resolve<ICanvasProvider>()->A2BAnimations());
    EXPECT_EQ(FailureOf(animation->PlayAsync()), "Prefab is required");
    animation->WithPrefab(Prefabs->GetFlying3DPrefab("Coins"), Root);
    EXPECT_EQ(FailureOf(animation->PlayAsync()), "Camera is required");
    auto unset = Factory->Create3D(Prefabs->GetFlying3DPrefab("Coins"));
    EXPECT_EQ(FailureOf(unset->PlayAsync()), "Amount must be greater than 0");
    EXPECT_EQ(FailureOf(unset->WithAmount(1).PlayAsync()), "Duration must be greater than 0");
    EXPECT_THROW(unset->WithPreset(nullptr), ArgumentError);
}

TEST_F(A2BAnimationTests, TheirCameraSeesThingsUntilTheLastTrailHasFaded) {
    const auto camera = Scope->Resolve<ICameraProvider>()->A2B3D();
    const auto ui = Scope->Resolve<ICameraProvider>()->UI();
    auto fly = [&](float seconds) {
        auto animation = Factory->Create3D(Prefabs->GetFlying3DPrefab("Coins"));
        // Start and end are the same, so the item stays at a known point that the camera check
        // below can use.
        animation->WithAmount(1).WithDuration(seconds).WithStartPosition({0, 300}).WithEndPosition({0, 300});
        return animation->PlayAsync();
    };
    auto shortPlay = fly(0.2f);
    auto longPlay = fly(0.5f);
    Game.Step(0.1);
    EXPECT_TRUE(camera->IsEnabled());
    const auto& items = Scope->Resolve<IContainerProvider>()->A2BAnimation3D()->Children();
    ASSERT_EQ(items.size(), 2u);
    const auto seen = camera->WorldToViewport(items[0]->OwnTransform().Position());
    // The canvas is 1920 units high and the viewport runs from 0 to 1, so 300 units above the
    // middle is 0.5 + 0.156.
    EXPECT_NEAR(seen.Y, 0.5f + 300.0f / 1920, 1e-3f);
    Game.Step(0.5);
    EXPECT_TRUE(shortPlay.IsFinished() && longPlay.IsFinished());
    // At 0.6 s both flights are over but their trails may still show, so the camera has to stay
    // on.
    EXPECT_TRUE(camera->IsEnabled());
    Game.Step(0.5);
    EXPECT_FALSE(camera->IsEnabled());
}

TEST_F(A2BAnimationTests, EveryPresetAndItemCanBeHad) {
    const auto presets = Scope->Resolve<IA2BPresetProvider>();
    for (const auto* id :
         {PresetIds::InRoundChestReward3D, PresetIds::LastChanceFreeBoosterRelease3D, PresetIds::QuestReward3D,
          PresetIds::PowerUpToCell, PresetIds::PowerUpToCellGacha, PresetIds::PowerUpToCellBomb}) {
        EXPECT_GT(presets->GetPresetById(id)->Duration, 0) << id;
    }
    for (const auto* id : {"Coins", "Stars", "QuestReward3D"}) {
        EXPECT_TRUE(Prefabs->GetFlying3DPrefab(id)) << id;
    }
    try {
        presets->GetPresetById("Unknown");
        FAIL();
    } catch (const AssetError& error) {
        EXPECT_THAT(error.Message(), testing::HasSubstr("PowerUpToCell_Bomb, "));
    }
}

TEST(A2BPresetTests, DelaysVaryByIndexButNotFromPlayToPlay) {
    const A2BPreset preset{.SpawnDelayMs = 100, .SpawnDelayVariation = 0.5f};
    // With 100 ms and a variation of 0.5, a delay moves by up to 50 ms. The first item starts from
    // 0 and negative results become 0, which gives 0 to 50; the others get 50 to 150.
    for (int i = 0; i < 20; i++) {
        const float delay = CalculateSpawnDelay(preset, i);
        EXPECT_EQ(delay, CalculateSpawnDelay(preset, i));
        EXPECT_GE(delay, i == 0 ? 0 : 50);
        EXPECT_LE(delay, i == 0 ? 50 : 150);
    }
    EXPECT_NE(CalculateSpawnDelay(preset, 1), CalculateSpawnDelay(preset, 2));
}

}  // namespace Kavo::Core
