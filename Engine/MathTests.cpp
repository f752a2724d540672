/*
 * Checks turns, matrices, colours and float comparison through what they do to sample values. Most
 * rotation and matrix results are compared as transformed points, because different angles or
 * quaternions can stand for the same turn. Those comparisons go through ExpectNear, while colours,
 * the identity and the yes-or-no answers are compared exactly.
 */
#include "Engine/Math.h"

#include <gtest/gtest.h>

#include "Base/Errors.h"

using namespace Engine;

namespace {

void ExpectNear(Vector3 actual, Vector3 expected) {
    // One bound on the length of the difference covers all three axes; the streamed text shows
    // both vectors when it fails.
    EXPECT_NEAR((actual - expected).Length(), 0, 1e-3f) << actual.X << ", " << actual.Y << ", " << actual.Z << " for "
                                                        << expected.X << ", " << expected.Y << ", " << expected.Z;
}

TEST(Math, EulerAnglesTurnAboutZThenXThenY) {
    // The turn about z takes the point from x to y, the one about x on to z, and the one about y back to x.
    ExpectNear(Quaternion::FromEuler({90, 90, 90}) * Vector3{1, 0, 0}, {1, 0, 0});
    // Z takes (1, 0, 0) to (0, 1, 0), which lies on the y axis, so the following 90 degrees about
    // y leave it there.
    ExpectNear(Quaternion::FromEuler({0, 90, 90}) * Vector3{1, 0, 0}, {0, 1, 0});
    // At 90 or 270 degrees about x, the turns about y and z share an axis, so Euler() may answer
    // with other angles. Comparing a turned point accepts any that give the same rotation.
    for (Vector3 angles : {Vector3{10, 20, 30}, {300, 200, 100}, {0, 0, 270}, {90, 40, 0}, {270, 40, 0}}) {
        auto rotation = Quaternion::FromEuler(angles);
        auto back = Quaternion::FromEuler(rotation.Euler());
        ExpectNear(back * Vector3{1, 2, 3}, rotation * Vector3{1, 2, 3});
    }
    ExpectNear(Quaternion::FromEuler({10, 20, 30}).Euler(), {10, 20, 30});
}

TEST(Math, LookRotationFacesItsDirection) {
    for (Vector3 forward : {Vector3{0, 0, 1}, {0, 0, -1}, {1, 0, 0}, {-3, 2, 1}, {0, 1, 0}, {0, -1, 0}}) {
        auto rotation = Quaternion::LookRotation(forward);
        ExpectNear(rotation * Vector3{0, 0, 1}, forward.Normalized());
        // For a forward of straight up or down, the turned up vector lies level with y = 0, and
        // rounding may take it just below.
        EXPECT_GE((rotation * Vector3{0, 1, 0}).Y, -1e-5f);
    }
    EXPECT_EQ(Quaternion::LookRotation({}), Quaternion{});
}

TEST(Math, MatrixUndoesItself) {
    auto matrix = Matrix4::Compose({5, -3, 2}, Quaternion::FromEuler({15, 25, 35}), {2, 0.5f, 1});
    ExpectNear((matrix.Inverse() * matrix).Point({1, 2, 3}), {1, 2, 3});
    ExpectNear(matrix.Inverse().Point(matrix.Point({4, 5, 6})), {4, 5, 6});
    ExpectNear(Matrix4::Compose({}, {}, {0, 0, 0}).Inverse().Point({1, 1, 1}), {});
    auto flat = Matrix4::Compose({5, -3, 2}, Quaternion::FromEuler({15, 25, 35}), {2, 0.5f, 0});
    // The zero scale drops z = 6 before the inverse sees the point, so only 4 and 5 can come back.
    ExpectNear(flat.Inverse().Point(flat.Point({4, 5, 6})), {4, 5, 0});
}

TEST(Math, SlerpTakesTheShortWay) {
    auto from = Quaternion::FromEuler({0, 0, 350});
    auto to = Quaternion::FromEuler({0, 0, 10});
    // Halfway from 350 to 10 is 0 degrees the short way; the long way would give 180 and end at
    // (-1, 0, 0).
    ExpectNear(Quaternion::Slerp(from, to, 0.5f) * Vector3{1, 0, 0}, {1, 0, 0});
}

TEST(Math, ColoursReadAndWriteHexadecimal) {
    EXPECT_EQ(Colour::Parse("#FF8000").Text(), "#FF8000FF");
    EXPECT_EQ(Colour::Parse("#0a0b0c0d").Text(), "#0A0B0C0D");
    // "#-12345" has the right length, so it is the sign that must be refused, as a lenient number
    // parser might not do.
    for (const char* wrong : {"", "red", "#12345", "#1234567", "#12345G", "FF8000", "#-12345"}) {
        EXPECT_THROW(Colour::Parse(wrong), Base::ArgumentError) << wrong;
    }
}

TEST(Math, NearlyEqualIsRelative) {
    // At 1000000 the tolerance is about 1, so 0.5 passes; at 1 it is a millionth, so 0.00001
    // fails.
    EXPECT_TRUE(NearlyEqual(1000000, 1000000.5f));
    EXPECT_FALSE(NearlyEqual(1, 1.00001f));
    // Beside zero the tolerance shrinks with the other number, so nothing this small counts as
    // zero.
    EXPECT_FALSE(NearlyEqual(0, 1e-20f));
    EXPECT_TRUE(NearlyEqual(0, 0));
}

}  // namespace
