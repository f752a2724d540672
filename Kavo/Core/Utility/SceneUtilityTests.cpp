/*
 * Tries the scene helpers on a test canvas whose game is stepped by hand, so each test decides how
 * much time passes between a change and its check. Expected values are worked out from the sizes,
 * scales and times set up in the test itself.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/Utility/Effects.h"
#include "Kavo/Core/Utility/LayerPropagator.h"
#include "Kavo/Core/Utility/SceneObjects.h"
#include "Kavo/Core/Utility/ScreenSizeObserver.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;

struct SceneUtilityTests : testing::Test, TestCanvas {};

TEST_F(SceneUtilityTests, LayersSpreadToWhatComesLater) {
    auto root = SceneObject::Create("Root");
    auto child = SceneObject::Create("Child", root.Get());
    SetLayerRecursively(*root, 3);
    EXPECT_EQ(child->Layer(), 3);
    root->SetLayer(6);
    LayerPropagator::AddTo(*root);
    // Goes below the child, not the root, so it gets layer 6 only if the child was given a
    // propagator too.
    auto later = SceneObject::Create("Later", child.Get());
    auto below = SceneObject::Create("Below", later.Get());
    EXPECT_THAT((std::vector{child->Layer(), later->Layer(), below->Layer()}), ElementsAre(6, 6, 6));
    LayerPropagator::RemoveFromHierarchy(*root);
    // With the propagators gone, a new object stays on layer 0 although its parent is on 6.
    EXPECT_EQ(SceneObject::Create("Last", later.Get())->Layer(), 0);
    // Adding a propagator also reaches children that are already there: "Last" goes from 0 to 6.
    LayerPropagator::AddTo(*later);
    EXPECT_EQ(later->Children().back()->Layer(), 6);
    DestroyAllChildren(*root);
    EXPECT_TRUE(root->Children().empty());
}

TEST_F(SceneUtilityTests, ARectangleCoversAnotherWhereverItIs) {
    auto left = Put("Left", {-300, 100, 200, 400});
    left->OwnTransform().SetLocalScale(2);
    auto right = Put("Right", {300, 0, 500, 500});
    // Moves the parent's origin away from its centre, so that a position counted from the wrong
    // one of the two would show.
    right->OwnTransform().SetPivot({0, 1});
    auto& source = Put("Source", {20, 30, 50, 60}, left)->OwnTransform();
    auto& target = Put("Target", {0, 0, 10, 10}, right)->OwnTransform();
    // A turn that MatchWorldRect has to undo, or the corners would not meet.
    target.SetLocalRotation(Quaternion::FromEuler({0, 0, 30}));
    MatchWorldRect(target, source);
    for (std::size_t i = 0; i < 4; i++) {
        EXPECT_LT((target.WorldCorners()[i] - source.WorldCorners()[i]).Length(), 0.001f) << i;
    }
    // The source's 50 by 60 are doubled by its parent's scale of 2; the target's parent has no
    // such scale, so the target itself must be 100 by 120.
    EXPECT_LT((target.Size() - Vector2{100, 120}).Length(), 0.001f);

    StretchToParent(target);
    ResetLocalTransformation(left->OwnTransform());
    EXPECT_EQ(target.WorldCorners(), right->OwnTransform().WorldCorners());
    // Resetting the parent's scale leaves the source's own size alone.
    EXPECT_EQ(source.Size(), Vector2(50, 60));
}

TEST_F(SceneUtilityTests, TellsOnceForAllChangesOfTheScreen) {
    // A width of 0 makes the rectangle empty, so even the telling on enabling has to wait.
    auto observer = Put<ScreenSizeObserver>("Screen", {0, 0, 0, 100});
    int changes = 0;
    auto changed = observer->SizeChanged().Subscribe([&] { changes++; });
    Game.Step(1);
    EXPECT_EQ(changes, 0);
    auto resize = [&](Vector2 size) { observer->OwnTransform().SetSizeDelta(size); };
    resize({50, 100});
    resize({100, 100});
    Game.StepFrame();
    EXPECT_EQ(changes, 0);
    // The telling for the earlier sizes is still a frame away and is replaced, so three changes
    // are told once.
    resize({200, 100});
    Game.Step(1);
    EXPECT_EQ(changes, 1);
    resize({300, 100});
    // Cancels the telling of the change just made; enabling later tells anew, which makes the
    // second.
    observer->SetEnabled(false);
    Game.Step(1);
    EXPECT_EQ(changes, 1);
    observer->SetEnabled(true);
    Game.Step(1);
    EXPECT_EQ(changes, 2);
}

TEST_F(SceneUtilityTests, ABumpEndsAtRest) {
    auto icon = Put("Icon", {0, 0, 100, 100});
    auto bump = Bump(icon, {}, {2, 2, 2});
    std::vector<float> scales;
    for (double seconds : {0.12, 0.12, 0.1, 0.12}) {
        Game.Step(seconds);
        scales.push_back(icon->OwnTransform().LocalScale().X);
    }
    // The scale passes 2 on the way and swings back below it, but has to end on exactly 2.
    EXPECT_THAT(scales, ElementsAre(testing::FloatNear(1.88f, 0.01f), testing::FloatNear(2.24f, 0.01f),
                                    testing::FloatNear(1.96f, 0.01f), 2));
    EXPECT_FALSE(bump.IsAlive());
}

TEST_F(SceneUtilityTests, EffectsAreAwaitedUntilTheirEnd) {
    auto particles = Put<Particles>("Sparks", {0, 0, 10, 10});
    // The effect would loop, yet the wait must end: still running after 1 second, over by 1.3.
    particles->Loop = true;
    particles->Rate = 10;
    particles->Duration = 0;
    particles->Lifetime = 0.5f;
    auto sparks = PlayAsync(particles);
    Game.Step(1);
    EXPECT_GT(particles->Count(), 0u);
    EXPECT_FALSE(sparks.IsFinished());
    Game.Step(0.3);
    EXPECT_TRUE(sparks.IsFinished());

    auto player = Put<ClipPlayer>("Player", {0, 0, 10, 10});
    player->Add(std::make_shared<Clip>(Json::Read<Clip>(R"({ "length": 2 })")), "Hide");
    // The player has no clip "Show", so there is nothing to wait for.
    EXPECT_TRUE(PlayClipAsync(player, "Show", 1, 0).IsFinished());
    // The clip has a length of 2, but this wait must end between 0.9 and 1.1 seconds.
    auto hiding = PlayClipAsync(player, "Hide", -1, 0.5);
    Game.Step(0.9);
    EXPECT_FALSE(hiding.IsFinished());
    Game.Step(0.2);
    EXPECT_TRUE(hiding.IsFinished());
}

}  // namespace
}  // namespace Kavo::Core
