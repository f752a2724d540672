/*
 * Checks the animation helpers on a test canvas by stepping frames. Progress is set by hand, by a
 * clip or by a tween, and the tests then compare the values handed on, the colours or the
 * positions that result. Some objects are put on the canvas directly, others come from templates
 * written as JSON.
 */
#include <gmock/gmock.h>

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Assets/Template.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Animation/AnimatedValueBaseView.h"
#include "Kavo/Core/UI/Animation/AnimationEventRelay.h"
#include "Kavo/Core/UI/Animation/LayoutItemRemovalTweens.h"
#include "Kavo/Core/UI/Animation/MultiPointsPathTweener.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;

struct AnimationHelperTest : testing::Test, TestCanvas {};

// Records each value the base hands on, so that superfluous calls show up as well as wrong
// numbers.
struct Shown : AnimatedValueBaseView {
    void OnValueChanged(float value) override { Values.push_back(value); }
    std::vector<float> Values;
};

TEST_F(AnimationHelperTest, AValueIsShownWhenItChanges) {
    auto view = Put<Shown>("View", {});
    view->Progress = 0.5f;
    Game.StepFrame();
    Game.StepFrame();
    // Shows 0 by itself; the frame after it must not add a second 0.
    view->Initialize();
    Game.StepFrame();
    EXPECT_THAT(view->Values, ElementsAre(0.5f, 0));
    view->ForceUpdate = true;
    Game.StepFrame();
    EXPECT_EQ(view->Values.size(), 3u);
}

TEST_F(AnimationHelperTest, ClipsDriveValuesAndCallById) {
    // Progress has its keys at 0 and 1 second, so half a second in, the alpha is about 0.5 and the
    // event at 0.2 has been passed once.
    Assets::Add("Test/Smoke", R"({ "AlphaSetterView": {}, "AnimationEventRelay": {}, "ClipPlayer": { "clips": { "Go": {
        "length": 1, "tracks": [{ "member": "progress", "keys": [[0, 0], [1, 1]] }],
        "events": [{ "at": 0.2, "call": "OnAnimationEvent", "with": "OnFireSmoke" }] } } },
        "children": { "Faded": { "repeat": 2, "Shape": { "colour": "#FF0000" } } } })");
    auto smoke = Instantiate(Assets::Load<Template<AnimationEventRelay>>("Test/Smoke"), Root.Get());
    int calls = 0;
    auto one = smoke->On("OnFireSmoke").Subscribe([&] { ++calls; });
    // Differs from the first id in case alone. If ids were matched loosely, calls would be 11.
    auto other = smoke->On("onfiresmoke").Subscribe([&] { calls += 10; });
    smoke->Get<ClipPlayer>()->Play("Go");
    Game.Step(0.5);
    EXPECT_EQ(calls, 1);
    for (const auto& shape : smoke->Owner().AllInChildren<Shape>()) {
        EXPECT_NEAR(shape->Colour.A, 0.5f, 0.02f);
        EXPECT_EQ(shape->Colour.R, 1);
    }
}

TEST_F(AnimationHelperTest, AProgressMovesItsTargetAlongItsPoints) {
    Assets::Add("Test/Path", R"({ "MultiPointsPathTweener": {}, "children": {
        "Points": { "repeat": 3, "rect": [0, 0, 10, 10] }, "Target": { "rect": [500, 0, 10, 10] } } })");
    auto path = Instantiate(Assets::Load<Template<MultiPointsPathTweener>>("Test/Path"), Root.Get());
    // The three points start in one place; moving two of them gives a path from {0, 0} by way of a
    // corner to {100, 100}.
    path->Points[1]->SetAnchoredPosition({100, 0});
    path->Points[2]->SetAnchoredPosition({100, 100});
    const auto distanceTo = [&](Vector2 point) { return (path->Target->AnchoredPosition() - point).Length(); };
    // Has to come after the points were moved, because the path takes their positions here.
    path->Initialize();
    EXPECT_LT(distanceTo({0, 0}), 0.01f);
    Tween::Member(path, &MultiPointsPathTweener::Progress, 1, 0.5);
    Game.Step(0.5);
    EXPECT_LT(distanceTo({100, 100}), 0.01f);
    // The path stays as it was until Initialize().
    path->SetLastPoint(path->Points[0]);
    // Not 1, which is shown already: an unchanged value isn't handed on, and the check would prove
    // nothing.
    path->Progress = 0.999f;
    Game.StepFrame();
    EXPECT_LT(distanceTo({100, 100}), 1);
    path->Initialize();
    // The last point is now the first one too, so full progress ends at {0, 0}.
    path->Progress = 1;
    Game.StepFrame();
    EXPECT_LT(distanceTo({0, 0}), 0.01f);
}

TEST_F(AnimationHelperTest, ARowLeavesItsList) {
    auto row = Put("Row", {0, 0, 300, 120});
    auto content = Put("Content", {10, 0, 100, 100}, row);
    auto group = content->Add<CanvasGroup>();
    auto swipe = LayoutItemRemovalTweens::SwipeAway(&row->OwnTransform(), group);
    Game.Step(0.12);
    // The content starts at 10 and is drawn back by 40, which gives 50. It is then thrown out by
    // the row's width of 300 and 40 more: 10 - 340 = -330.
    EXPECT_NEAR(content->OwnTransform().AnchoredPosition().X, 50, 0.1f);
    Game.Step(0.25);
    EXPECT_NEAR(content->OwnTransform().AnchoredPosition().X, -330, 0.1f);
    EXPECT_EQ(group->Alpha, 0);
    EXPECT_FALSE(swipe.IsAlive());

    auto slot = row->Add<LayoutElement>();
    LayoutItemRemovalTweens::Collapse(slot);
    // Checked before any frame passes: the present height is set by the call itself, not by the
    // tween.
    EXPECT_EQ(slot->PreferredHeight, 120);
    Game.Step(0.25);
    EXPECT_EQ(slot->PreferredHeight, 0);
}

}  // namespace
}  // namespace Kavo::Core
