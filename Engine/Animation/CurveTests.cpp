/*
 * Checks curves, gradients and eases against values worked out by hand, and that JSON text
 * survives reading and writing. Broken key lists must throw and not give a partial curve.
 */
#include <gtest/gtest.h>

#include "Engine/Animation/Ease.h"

namespace Engine {
namespace {

TEST(Curve, IsStraightOrCubicAndHoldsItsEnds) {
    // The two keys at time 2 make a step: the curve nears 20 from the left and is 50 from time 2
    // on.
    auto straight = Json::Read<Curve>("[[1, 10], [2, 20], [2, 50], [4, 60]]");
    for (auto [time, value] : {std::pair{0.0f, 10.0f}, {1.5f, 15.0f}, {2.0f, 50.0f}, {3.0f, 55.0f}, {9.0f, 60.0f}}) {
        EXPECT_FLOAT_EQ(straight.At(time), value) << time;
    }
    // Flat at both ends: slow, fast, slow.
    auto cubic = Json::Read<Curve>("[[0, 0, 0, 0], [2, 1, 0, 0]]");
    // A quarter of the way: t * t * (3 - 2 * t) = 0.0625 * 2.5.
    EXPECT_FLOAT_EQ(cubic.At(0.5f), 0.15625f);
    EXPECT_FLOAT_EQ(cubic.At(1), 0.5f);
    // Only the first key has a tangent; the other side takes the straight slope, here 0. With t =
    // 1/3 that is t * (3 + t * (3 * t - 6)) = 4/9.
    EXPECT_FLOAT_EQ(Curve({{0, 0, {}, 3}, {1, 0}}).At(1.0f / 3), 4.0f / 9);
    EXPECT_EQ(Curve().At(5), 0);
}

TEST(Curve, ReadsWhatItWrites) {
    // The texts are compared exactly, so they are spelled as the writer spells them, with "0.0"
    // and no spaces.
    for (std::string text : {"[]", "[[0.0,1.5],[2.0,-3.0]]", "[[0.0,0.0,1.0,2.0],[1.0,1.0,0.0,0.0]]"}) {
        EXPECT_EQ(Json::Write(Json::Read<Curve>(text)), text);
    }
    // A colour without alpha is opaque, so alpha falls from 1 to 0 and is 0.75 after a quarter.
    auto gradient = Json::Read<Gradient>(R"([[0, "#000000"], [1, "#FFFFFF00"]])");
    EXPECT_FLOAT_EQ(gradient.At(0.25f).R, 0.25f);
    EXPECT_FLOAT_EQ(gradient.At(0.25f).A, 0.75f);
    EXPECT_EQ(Json::Write(gradient), R"([[0.0,"#000000FF"],[1.0,"#FFFFFF00"]])");
    for (std::string text : {"5", "[5]", "[[1]]", "[[1, 2, 3]]", R"([[1, "x"]])"}) {
        EXPECT_THROW(Json::Read<Curve>(text), JsonError) << text;
        EXPECT_THROW(Json::Read<Gradient>(text), JsonError) << text;
    }
}

TEST(Ease, FollowsTheStandardEquations) {
    struct Case {
        Easing How;
        float Quarter, Half, ThreeQuarters;
    };
    // An empty easing and an empty curve both count as OutQuad. Back without overshoot equals the
    // cubic, and an elastic amplitude of 0.2 is raised to 1.
    const Case cases[] = {
        {Ease::Linear, 0.25f, 0.5f, 0.75f},
        {Ease::InSine, 0.076120f, 0.292893f, 0.617317f},
        {Ease::OutSine, 0.382683f, 0.707107f, 0.923880f},
        {Ease::InOutSine, 0.146447f, 0.5f, 0.853553f},
        {Ease::InQuad, 0.0625f, 0.25f, 0.5625f},
        {Ease::OutQuad, 0.4375f, 0.75f, 0.9375f},
        {{}, 0.4375f, 0.75f, 0.9375f},
        {Easing(Curve()), 0.4375f, 0.75f, 0.9375f},
        {Ease::InOutQuad, 0.125f, 0.5f, 0.875f},
        {Ease::InCubic, 0.015625f, 0.125f, 0.421875f},
        {Ease::OutCubic, 0.578125f, 0.875f, 0.984375f},
        {Ease::InOutCubic, 0.0625f, 0.5f, 0.9375f},
        {Ease::InBack, -0.064137f, -0.087698f, 0.182590f},
        {Ease::OutBack, 0.817410f, 1.087698f, 1.064137f},
        {Ease::InOutBack, -0.099682f, 0.5f, 1.099682f},
        {{Ease::InBack, 0}, 0.015625f, 0.125f, 0.421875f},
        {{Ease::InElastic, 1}, -0.005524f, -0.015625f, 0.088388f},
        {{Ease::OutElastic, 1}, 0.911612f, 1.015625f, 1.005524f},
        {{Ease::OutElastic, 0.2f, 0.3f}, 0.911612f, 1.015625f, 1.005524f},
        {Curve::Straight({0, 2}, {1, 4}), 2.5f, 3, 3.5f},
    };
    // Bound by reference, since the index is worked out from the address of the row's first
    // member.
    for (const auto& [how, quarter, half, threeQuarters] : cases) {
        auto index = &how - &cases[0].How;
        EXPECT_NEAR(Evaluate(how, 0.25f), quarter, 1e-5) << index;
        EXPECT_NEAR(Evaluate(how, 0.5f), half, 1e-5) << index;
        EXPECT_NEAR(Evaluate(how, 0.75f), threeQuarters, 1e-5) << index;
    }
    for (auto ease : Enums::All<Ease>()) {
        EXPECT_NEAR(Evaluate(ease, 0), 0, 1e-6) << Enums::Name(ease);
        EXPECT_NEAR(Evaluate(ease, 1), 1, 1e-6) << Enums::Name(ease);
    }
}

}  // namespace
}  // namespace Engine
