/*
 * Checks the shapes that things fly along: flat patterns, curves in space, and paths that know
 * their length. The expected points are worked out by hand from the curve formulas. Further cases
 * cover the borders: progress outside 0 to 1, paths without a length, and too few points for a
 * path.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/A2BAnimation/FlightPaths.h"
#include "Kavo/Core/A2BAnimation/FlightPattern.h"

namespace Kavo::Core {

namespace {

// Takes any vector type that has a difference and a Length(), so it serves flat and spatial points
// alike.
MATCHER_P(Near, expected, "") {
    return (arg - expected).Length() < 1e-3f;
}

}  // namespace

TEST(FlightPatternTests, EachShapeHasItsWay) {
    const Vector2 start{0, 0};
    const Vector2 end{100, 0};
    const LinearFlightPattern linear;
    const QuadraticBezierFlightPattern quadratic({50, 100});
    const CubicBezierFlightPattern cubic({0, 100}, {100, 100});
    // With empty curves the item has to go straight and steadily, as the case at 0.3 expects.
    const AnimationCurveFlightPattern steady({}, {});
    // This curve stays at 0 until half of the time and then rises to 1, so at 0.75 the item is
    // halfway.
    const AnimationCurveFlightPattern late(Curve({{0.5f, 0}, {1, 1}}), {});
    // Holds references to the patterns above, which therefore have to be named variables that
    // outlive the table. Linear progress stops at the ends. The quadratic weights at 1.2 are 0.04,
    // -0.48 and 1.44, which gives x = -24 + 144 = 120 and y = -48.
    const struct {
        const IFlightPattern& Pattern;
        float Progress;
        Vector2 Expected;
    } cases[] = {
        {linear, 0.25f, {25, 0}},      {linear, -0.5f, start}, {linear, 1.5f, end},     {quadratic, 0.5f, {50, 50}},
        {quadratic, 1.2f, {120, -48}},  // goes on beyond the end when an easing overshoots
        {cubic, 0.5f, {50, 75}},       {cubic, 1, end},        {steady, 0.3f, {30, 0}}, {late, 0.75f, {50, 0}},
    };
    for (const auto& [pattern, progress, expected] : cases) {
        EXPECT_THAT(pattern.CalculatePosition(start, end, progress), Near(expected)) << progress;
    }
}

TEST(FlightPatternTests, VariationBowsTheSameWayForASeed) {
    const Vector2 point{10, 20};
    EXPECT_EQ(Scatter(point, 0, 7), point);
    const auto offset = Scatter(point, 5, 7) - point;
    EXPECT_LE(std::max(std::abs(offset.X), std::abs(offset.Y)), 5);
    // The same seed gives the same direction, and the offset grows in proportion to the amount.
    EXPECT_THAT(Scatter(point, 10, 7) - point, Near(offset * 2));
    EXPECT_NE(Scatter(point, 5, 8) - point, offset);
}

TEST(FlightPathTests, CurvesLookWhereTheyGo) {
    const BezierFourPoints curve({0, 0, 0}, {0, 10, 0}, {10, 10, 0}, {10, 0, 0});
    // The inner points weigh 3/8 each at the middle and the outer ones 1/8, so y is 10 * 6/8 =
    // 7.5.
    EXPECT_THAT(curve.Evaluate(0.5f), Near(Vector3(5, 7.5f, 0)));
    EXPECT_GT((curve.EvaluateOrientation(0.5f, AxisType::Y) * Vector3(0, 0, 1)).X, 0.99f);
    EXPECT_LT(curve.DirectionAt(1).Y, -0.99f);
    const BezierThreePoints still({1, 1, 1}, {1, 1, 1}, {1, 1, 1});
    // A curve that stands still has no direction, and must give the default rotation.
    EXPECT_EQ(still.EvaluateOrientation(0.5f, AxisType::Y), Quaternion());
}

TEST(FlightPathTests, DistancesAndProgressionsMatch) {
    // Slow at the start: half of the way is more than half of the progression.
    const BezierPath bezier(std::make_shared<BezierThreePoints>(Vector3(), Vector3(), Vector3(8, 0, 0)));
    EXPECT_NEAR(bezier.TotalDistance(), 8, 1e-3f);
    // With two points at 0 and the last at 8, the place is 8 * t * t. So distance 2 belongs to
    // progression 0.5, though it is just a quarter of the way.
    EXPECT_NEAR(bezier.DistanceToProgression(2), 0.5f, 1e-3f);
    EXPECT_EQ(bezier.DistanceToProgression(-1), 0);
    EXPECT_EQ(bezier.DistanceToProgression(9), 1);

    const BSplinePath spline({{0, 0, 0}, {10, 0, 0}, {10, 10, 0}});
    EXPECT_THAT(spline.Evaluate(0), Near(Vector3(0, 0, 0)));
    EXPECT_THAT(spline.Evaluate(1), Near(Vector3(10, 10, 0)));
    // The bend runs from (5, 0) to (10, 5) around (10, 0), and half of the length is its middle: x
    // = 1.25 + 5 + 2.5 = 8.75, y = 1.25.
    EXPECT_THAT(spline.Evaluate(0.5f), Near(Vector3(8.75f, 1.25f, 0)));
    // Both points lie on the straight first part, so the line between them is as long as the path
    // there.
    EXPECT_NEAR((spline.Evaluate(0.2f) - spline.Evaluate(0.1f)).Length(), spline.TotalDistance() / 10, 1e-3f);
    EXPECT_NEAR(spline.DistanceToProgression(spline.TotalDistance() / 4), 0.25f, 1e-6f);
}

TEST(FlightPathTests, DegeneratePathsStandStill) {
    EXPECT_EQ(BSplinePath({}).Evaluate(0.5f), Vector3());
    EXPECT_EQ(BSplinePath({{1, 2, 3}}).Evaluate(0.5f), Vector3(1, 2, 3));
    // Three samples' worth of points but no length: nothing may be divided by the distance of 0.
    const BSplinePath point({{1, 2, 3}, {1, 2, 3}, {1, 2, 3}});
    EXPECT_EQ(point.Evaluate(0.5f), Vector3(1, 2, 3));
    EXPECT_EQ(point.DistanceToProgression(1), 0);
}

TEST(FlightPathTests, AViewBuildsItsPathWhenItHasThePoints) {
    TestGame game;
    auto view = SceneObject::Create("Path")->Add<FlyingPathView>();
    view->PathType = FlyingPathType::BezierCubic;
    view->SetPositions({{0, 0}, {1, 0}, {2, 0}});
    view->BuildPath();
    // A cubic needs four points. With three, BuildPath() makes nothing, and the path stays null.
    EXPECT_EQ(view->Path(), nullptr);
    view->SetPositions({{0, 0}, {1, 0}, {2, 0}, {3, 0}});
    view->BuildPath();
    EXPECT_NEAR(view->Path()->TotalDistance(), 3, 1e-3f);
}

}  // namespace Kavo::Core
