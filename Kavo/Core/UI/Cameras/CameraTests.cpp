/*
 * Runs the camera components in a test game and checks where they leave the camera. The component
 * under test is added to Eye, after any pose that it should record on creation has been set. Tasks
 * are kept in variables while the game is stepped by as many seconds as the movement lasts.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Screen.h"

#include "Kavo/Core/UI/Cameras/CameraBoundingBoxFitter.h"
#include "Kavo/Core/UI/Cameras/CameraExpand.h"
#include "Kavo/Core/UI/Cameras/TransformFollower.h"

namespace Kavo::Core {
namespace {

struct CameraTest : testing::Test {
    TestGame Game;
    // Declared after Game, so the game already exists when the camera is created.
    Handle<Camera> Eye = SceneObject::Create("Camera")->Add<Camera>();

    static void ExpectNear(Vector3 a, Vector3 b) {
        EXPECT_LT((a - b).Length(), 0.01f) << a.X << " " << a.Y << " " << a.Z;
    }
};

TEST_F(CameraTest, SeesAtLeastTheReferenceScreen) {
    Eye->Owner().Add<Camera2DExpand>();
    auto other = SceneObject::Create("Perspective")->Add<Camera>();
    other->Owner().Add<CameraFovExpand>();
    // The reference shape, a wider one and one half as wide. Just the last needs a larger view:
    // 9.6 is 1920 / 2 / 100, and half the width doubles it.
    const struct {
        Vector2 Screen;
        float Size, Fov;
    } cases[] = {{{1080, 1920}, 9.6f, 50}, {{1920, 1920}, 9.6f, 50}, {{540, 1920}, 19.2f, 86.0f}};
    for (const auto& one : cases) {
        Screen::Current().SetSize(one.Screen);
        Game.StepFrame();
        EXPECT_NEAR(Eye->OrthographicSize, one.Size, 0.001f);
        EXPECT_NEAR(other->FieldOfView, one.Fov, 0.1f);
    }
}

TEST_F(CameraTest, FindsWhereItSeesTheWholeBox) {
    auto fitter = Eye->Owner().Add<CameraBoundingBoxFitter>();
    Eye->Orthographic = false;
    Eye->OwnTransform().SetPosition({0, 0, -100});
    const std::vector<Bounds> boxes{{{8, -1, -1}, {12, 1, 1}}};
    Vector3 centre{10, 0, 0};
    // The centre is 100 units ahead, so a zoom of 0.9 lets the search begin at a Z of -10.
    auto found = fitter->CalculateTargetPosition(boxes, centre, 0.9f, 0.1f);
    // The search moves the camera itself, so this checks that it was put back.
    ExpectNear(fitter->CameraPosition(), {0, 0, -100});
    EXPECT_GT(found.Z, -50) << "Much nearer than before.";
    auto moving = fitter->MoveCameraToTargetAsync(found, 1, {});
    Game.Step(1);
    // These corners are on the side that faces the camera, where the box looks widest.
    for (float x : {8.0f, 12.0f}) {
        auto seen = Eye->WorldToViewport({x, 1, -1});
        EXPECT_TRUE(seen.X >= 0.1f && seen.X <= 0.9f) << seen.X;
    }
    auto back = fitter->MoveCameraBackAsync(0.5f, {});
    Game.Step(0.5);
    ExpectNear(fitter->CameraPosition(), {0, 0, -100});

    // A box that can't be seen whole from any place that is tried.
    const std::vector<Bounds> behind{{{-1, -1, -300}, {1, 1, -200}}};
    // With a zoom of 0 neither loop runs, and just the sideways line at the old depth is tried.
    // The box lies behind all of it, so the result is the start moved by (10, 0, 0).
    ExpectNear(fitter->CalculateTargetPosition(behind, centre, 0, 0.1f), {10, 0, -100});
}

TEST_F(CameraTest, AskedBackBeforeItWasAnywhereItStays) {
    Eye->OwnTransform().SetPosition({5, 0, -100});
    Eye->FieldOfView = 40;
    // Added after the camera was placed, because the fitter records its place and pose on creation
    // and both ways back lead there.
    auto fitter = Eye->Owner().Add<CameraBoundingBoxFitter>();
    auto back = fitter->MoveCameraBackAsync(0.5f, {});
    Game.Step(0.5);
    ExpectNear(fitter->CameraPosition(), {5, 0, -100});
    // The camera is its own target here, so the flight starts and ends at the same pose. Its
    // distance of 0 still takes the least time, 1 second.
    auto out = fitter->PlayTransitionToTargetCameraOut(Eye, {}, {});
    Game.Step(1);
    ExpectNear(fitter->CameraPosition(), {5, 0, -100});
    EXPECT_EQ(Eye->FieldOfView, 40);
}

TEST_F(CameraTest, FliesToAnotherCameraAndBack) {
    auto fitter = Eye->Owner().Add<CameraBoundingBoxFitter>();
    auto other = SceneObject::Create("Other")->Add<Camera>();
    other->OwnTransform().SetPosition({0, 0, 2});
    other->OwnTransform().SetLocalEuler({0, 90, 0});
    other->FieldOfView = 30;
    // The cameras are 2 units apart, so the flight takes 2 seconds. After one of them the field of
    // view is halfway from 60 to 30 and the turn halfway from 0 to 90.
    auto in = fitter->PlayTransitionToTargetCameraIn(other, {}, {});
    Game.Step(1);
    EXPECT_EQ(Eye->FieldOfView, 45) << "Halfway: a unit a second.";
    EXPECT_NEAR(Eye->OwnTransform().LocalEuler().Y, 45, 0.1f);
    Game.Step(1);
    EXPECT_TRUE(in.IsFinished());
    ExpectNear(fitter->CameraPosition(), {0, 0, 2});
    auto out = fitter->PlayTransitionToTargetCameraOut(other, {}, {});
    Game.Step(2);
    // The place and the field of view that Eye had when the flight in began.
    ExpectNear(fitter->CameraPosition(), {});
    EXPECT_EQ(Eye->FieldOfView, 60);
}

TEST_F(CameraTest, FollowsUntilItsTargetGoes) {
    auto follower = Eye->Owner().Add<TransformFollower>();
    auto target = SceneObject::Create("Target");
    auto following = follower->FollowTransformAsync(&target->OwnTransform(), {});
    Game.StepFrame();
    target->OwnTransform().SetPosition({1, 2, 3});
    Game.StepFrame();
    ExpectNear(Eye->OwnTransform().Position(), {1, 2, 3});
    Destroy(target);
    Game.StepFrame();
    Game.StepFrame();
    EXPECT_TRUE(following.IsFinished());
    // Back at the origin, where the camera stood when the follower was created.
    ExpectNear(Eye->OwnTransform().Position(), {});
}

}  // namespace
}  // namespace Kavo::Core
