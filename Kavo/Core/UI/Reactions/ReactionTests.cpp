/*
 * Checks that a second item restarts a pulse that is still running, and that the closing clip and
 * a view without clips end their tasks when they should. The template's children bear the names of
 * the view's handle fields, through which the test reads scale, tint and sparks.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Reactions/A2BReactionAnimatorTweenView.h"

namespace Kavo::Core {
namespace {

struct ReactionTest : testing::Test, TestCanvas {};

TEST_F(ReactionTest, EachItemBeginsThePulseAnew) {
    Assets::Add("Test/Target", R"({ "A2BReactionAnimatorTweenView": { "allItemsCompletedClip": "End", "preset": {
            "ScaleCurve": [[0, 1], [0.5, 2], [1, 1]], "TintCurve": [[0, 0.5], [1, 0]], "ParticleEmissionDelay": 0.1 } },
        "ClipPlayer": { "clips": { "End": { "length": 0.2 } } },
        "children": { "ScaleTarget": {}, "TintTarget": { "TintedImage": {} }, "Sparks": { "Particles": { "burst": 7 } } } })");
    auto target = Instantiate(Assets::Load<Template<A2BReactionAnimatorTweenView>>("Test/Target"), Root.Get());
    auto first = target->PlayOnItemCompleteAnimationAsync({});
    EXPECT_EQ(target->TintTarget[0]->TintColor.A, 0.5f);
    // At 0.2 of the default one second the scale is on its way to 2, and the sparks, due at 0.1,
    // are out.
    Game.Step(0.2);
    EXPECT_GT(target->ScaleTarget->LocalScale().X, 1.2f);
    EXPECT_EQ(target->Sparks[0]->Count(), 7u);

    CancellationSource source;
    auto second = target->PlayOnItemCompleteAnimationAsync(source.Token());
    // Both hold before any further frame: the new call has ended the old task and reset the scale.
    EXPECT_TRUE(first.IsFinished());
    EXPECT_EQ(target->ScaleTarget->LocalScale().X, 1);
    Game.Step(1);
    EXPECT_TRUE(second.IsFinished());
    EXPECT_EQ(target->ScaleTarget->LocalScale().X, 1);
    EXPECT_EQ(target->TintTarget[0]->TintColor.A, 0);

    auto last = target->PlayOnAllItemsCompleteAnimationAsync({});
    Game.Step(0.1);
    EXPECT_FALSE(last.IsFinished());
    Game.Step(0.15);
    EXPECT_TRUE(last.IsFinished());
    EXPECT_TRUE(Put<A2BReactionAnimatorView>("Still", {})->PlayOnItemCompleteAnimationAsync({}).IsFinished());
}

}  // namespace
}  // namespace Kavo::Core
