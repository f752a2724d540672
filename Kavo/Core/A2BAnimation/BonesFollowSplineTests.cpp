/*
 * Checks in a running test game that bones and flying items end up at places worked out by hand.
 * Each test builds its object from a small template, gives it positions, lets the game step and
 * compares places. The steps matter: the bones are placed before the first frame, because the
 * component takes their places then as the distances to keep.
 */
#include <gtest/gtest.h>

#include "Engine/Assets/Template.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/A2BAnimation/Flying3DObjectFollowingPath.h"

namespace Kavo::Core {

namespace {

// Allows 0.01 of difference, as the places come from float arithmetic. On a failure it prints
// where the object really is.
void ExpectAt(const Handle<SceneObject>& object, Vector3 expected) {
    const auto position = object->OwnTransform().Position();
    EXPECT_LT((position - expected).Length(), 0.01f) << position.X << ", " << position.Y << ", " << position.Z;
}

}  // namespace

TEST(BonesFollowSplineTests, BonesFollowTheHeadAndStretch) {
    TestGame game;
    Assets::Add("Worm", R"({ "FlyingPathView": { "pathType": "BSpline" }, "BonesFollowSpline": {},
        "children": { "Bones": { "repeat": 3 } } })");
    auto worm = Instantiate(Assets::Load<Template<BonesFollowSpline>>("Worm"), nullptr);
    for (std::size_t i = 0; i < 3; i++) {
        // The bones stand 0, 1 and 2 behind the first one, against the forward axis z. These are
        // the distances that the expectations below count from.
        worm->Bones[i]->OwnTransform().SetPosition({0, 0, -static_cast<float>(i)});
    }
    auto path = worm->Get<FlyingPathView>();
    path->SetPositions({{0, 0, 0}, {10, 0, 0}});
    path->BuildPath();
    game.StepFrame();
    ExpectAt(worm->Bones[2], {-2, 0, 0});  // straight behind the start
    // The path runs along x, so a bone that looked along z has to be turned towards x, even before
    // it reaches the path.
    EXPECT_GT((worm->Bones[2]->OwnTransform().Rotation() * Vector3(0, 0, 1)).X, 0.99f);

    worm->PathProgression = 0.5f;
    worm->Stretch = 2;
    worm->DistanceOffsets = {0, 0, 0.5f};
    game.StepFrame();
    // Half of the length of 10 puts the first bone at 5. Stretch doubles the distances, so the
    // second is at 5 - 2 = 3, and the third, with its own offset, at 5 - 4 - 0.5 = 0.5.
    ExpectAt(worm->Bones[0], {5, 0, 0});
    ExpectAt(worm->Bones[1], {3, 0, 0});
    ExpectAt(worm->Bones[2], {0.5f, 0, 0});
}

TEST(BonesFollowSplineTests, AGroupOfBonesMovesToItsNewCentre) {
    TestGame game;
    Assets::Add("Slices", R"({ "TransferBonesToHeightSlices": {}, "children": { "Slice": { "BonesRelativeCenter": {},
        "children": { "_center": { "at": [1, 0, 0] }, "_targetCenter": { "at": [0, 5, 0], "rotation": 90 },
                      "Bones": { "at": [3, 0, 0] } } } } })");
    auto slices = Instantiate(Assets::Load<Template<TransferBonesToHeightSlices>>("Slices"), nullptr);
    slices->UpdateBones();
    // The bone is (2, 0, 0) away from the old centre. Turned by the 90 degrees of the new centre
    // this becomes (0, 2, 0), and added to (0, 5, 0) it gives (0, 7, 0).
    ExpectAt(slices->Owner().Find("Bones"), {0, 7, 0});
}

TEST(FollowingPathTests, AnItemFliesFromTheInterfaceToTheBoard) {
    TestGame game;
    auto root = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
    Assets::Add("TestBomb", R"({ "use": "Flying/FollowingPath", "children": { "Bones": {} } })");
    auto cameras = root->Get<CameraProvider>();
    cameras->Orthographic()->SetEnabled(true);
    auto panel = SceneObject::Create("Panel", root->Find("ScreensContainer").Get());
    auto cell = SceneObject::Create("Cell", root->Find("Bingo").Get());
    panel->OwnTransform().SetPosition({-3, 5, 0});
    cell->OwnTransform().SetPosition({2, -4, 0});

    auto bomb = Instantiate(Assets::Load<Template<Flying3DObjectFollowingPath>>("TestBomb"), nullptr);
    bomb->Init(&panel->OwnTransform(), &cell->OwnTransform(), *cameras);
    const auto bone = bomb->Owner().Find("Bones");
    // Compares x and y alone, so the depth at which the item flies doesn't count.
    const auto place = [&] { return bone->OwnTransform().Position().Xy(); };
    EXPECT_EQ(bone->Layer(), Layers::Index("UIShadows"));
    EXPECT_LT((place() - Vector2(-3, 5)).Length(), 0.01f);
    auto flight = bomb->PlayAsync({});
    game.Step(0.5);
    // After half a second the item must be under way but not done; the next half second has to
    // bring it to the cell.
    EXPECT_FALSE(flight.IsFinished());
    EXPECT_GT((place() - Vector2(-3, 5)).Length(), 1);
    game.Step(0.5);
    EXPECT_TRUE(flight.IsFinished());
    EXPECT_LT((place() - Vector2(2, -4)).Length(), 0.01f);
}

}  // namespace Kavo::Core
