/*
 * Flies bare test coins, mostly along a straight ten-unit curve, and checks positions, callbacks
 * and cleanup at chosen times. Play() starts the tweener and records the curves it asks for, while
 * Items() reads the scene and Arrived counts completed items. The last test passes its own item
 * and curve to PlayItemAsync() so that the end can move.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/A2BAnimation/A2bAlongPathTweener.h"

namespace Kavo::Core {

namespace {

struct AlongPathTests : testing::Test {
    AlongPathTests() {
        Assets::Add("TestCoin", R"({ "Flying3DObject": {} })");
        Tweener->OnItemComplete = [this] { Arrived++; };
    }

    Task<> Play(int amount, const A2BPreset& preset, CancellationToken token = {}) {
        return Tweener->PlayAsync(
            *Assets::Load<Template<Flying3DObject>>("TestCoin"), amount,
            [this] {
                // The middle point lies halfway, so the curve is a straight line and X is ten
                // times the progress.
                Curves.push_back(std::make_shared<BezierThreePoints>(Vector3(), Vector3(5, 0, 0), Vector3(10, 0, 0)));
                return Curves.back();
            },
            std::make_shared<A2BPreset>(preset), std::move(token));
    }
    static std::vector<Handle<SceneObject>> Items() {
        std::vector<Handle<SceneObject>> items;
        // The coins have no parent, so they are roots of the scene.
        for (const auto& root : Scene::Current().Roots()) {
            items.emplace_back(root.get());
        }
        return items;
    }

    TestGame Game;
    const Ref<A2bAlongPathTweener> Tweener = Make<A2bAlongPathTweener>();
    std::vector<Ref<CurveBase>> Curves;
    int Arrived = 0;
};

const A2BPreset preset{.Duration = 1, .SpawnDelayMs = 200, .StartScale = 1, .EndScale = 3, .EndRotation = {0, 0, 90}};

}  // namespace

TEST_F(AlongPathTests, ItemsFlyTheirCurvesOneAfterTheOther) {
    auto play = Play(3, preset);
    EXPECT_EQ(Items().size(), 2u);  // the second one waits to leave
    Game.Step(0.5);
    EXPECT_EQ(Curves.size(), 3u);
    ASSERT_EQ(Items().size(), 3u);
    const auto& first = Items()[0]->OwnTransform();
    EXPECT_NEAR(first.Position().X, 5, 0.1f);
    EXPECT_NEAR(first.LocalScale().X, 2, 0.05f);
    // ShouldRotate is off, so the preset's 90 degrees have no effect.
    EXPECT_EQ(first.LocalRotation(), Quaternion());
    // This item left at 0.2 s, so it has flown for 0.3 s, which is X = 3.
    EXPECT_NEAR(Items()[1]->OwnTransform().Position().X, 3, 0.2f);
    Game.Step(0.55);
    EXPECT_EQ(Arrived, 1);
    Game.Step(0.5);
    EXPECT_EQ(Arrived, 3);
    EXPECT_TRUE(play.IsFinished());
    EXPECT_THAT(Items(), testing::IsEmpty());
}

TEST_F(AlongPathTests, CancellingLeavesNothingOnTheScreen) {
    CancellationSource early;
    auto spawning = Play(3, preset, early.Token());
    Game.Step(0.1);
    // The second item still waits for its 0.2 s, so the cancellation reaches PlayAsync() itself.
    early.Cancel();
    Game.StepFrame();
    EXPECT_EQ(spawning.Status(), TaskStatus::Cancelled);
    EXPECT_THAT(Items(), testing::IsEmpty());

    CancellationSource late;
    auto flying = Play(1, preset, late.Token());
    Game.Step(0.5);
    late.Cancel();
    Game.StepFrame();
    EXPECT_EQ(flying.Status(), TaskStatus::Completed);
    EXPECT_THAT(Items(), testing::IsEmpty());

    // A callback of the flight cancels the flight.
    CancellationSource own;
    // No lead is set, so this call comes at the very end of the flight, and the item still must
    // not count as arrived.
    Tweener->OnItemApproaching = [&] { own.Cancel(); };
    flying = Play(1, preset, own.Token());
    Game.Step(1);
    EXPECT_TRUE(flying.IsFinished());
    EXPECT_THAT(Items(), testing::IsEmpty());
    EXPECT_EQ(Arrived, 0);
}

TEST_F(AlongPathTests, AnApproachIsToldOnceShortlyBeforeTheEnd) {
    int approached = 0;
    Tweener->OnItemApproaching = [&] { approached++; };
    Tweener->ApproachLeadSeconds = 0.2f;
    auto play = Play(1, preset);
    // With a lead of 0.2 s the call is due at 0.8 s, between this check and the next.
    Game.Step(0.75);
    EXPECT_EQ(approached, 0);
    Game.Step(0.1);
    EXPECT_EQ(approached, 1);
    Game.Step(0.3);
    EXPECT_EQ(approached, 1);

    auto shortPlay = Play(1, {.Duration = 0.3f});
    Game.Step(0.15);
    EXPECT_EQ(approached, 1);  // the lead is two thirds of this flight, but the call never comes before 65% of it
    Game.Step(0.1);
    EXPECT_EQ(approached, 2);
}

TEST_F(AlongPathTests, ACurveCanFollowItsTarget) {
    Tweener->ShouldTrackLive = true;
    auto target = SceneObject::Create("Target");
    auto curve = std::make_shared<BezierFourPoints>(Vector3(), Vector3(), Vector3(), Vector3());
    // The curve stores this function, so a shared pointer in it would keep the curve alive for
    // good.
    curve->RecalculationFunc = CurveBase::CreateRecalculationOnPositionChange(
        [target] { return target->OwnTransform().Position(); }, {},
        [weak = std::weak_ptr(curve)](Vector3 end) { weak.lock()->SetControlPoints({}, {}, end, end); });
    auto item = Instantiate(*Assets::Load<Template<Flying3DObject>>("TestCoin"), nullptr);
    auto play = Tweener->PlayItemAsync(item, curve, std::make_shared<A2BPreset>(preset));
    Game.Step(0.5);
    target->OwnTransform().SetPosition({0, 8, 0});
    Game.Step(0.49);
    // Checked at 0.99 s, because at 1 s the item is destroyed.
    EXPECT_NEAR(item->OwnTransform().Position().Y, 8, 0.1f);
    Game.Step(0.1);
    EXPECT_TRUE(play.IsFinished());
    EXPECT_FALSE(item);
}

}  // namespace Kavo::Core
