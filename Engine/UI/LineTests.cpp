/*
 * Moves an object with a trail frame by frame and checks which points remain.
 */
#include "Engine/UI/Line.h"

#include <gtest/gtest.h>

#include "Engine/Testing/TestGame.h"

namespace Engine {

TEST(TrailTests, ATrailHoldsWhereItsObjectWas) {
    TestGame game;
    auto object = SceneObject::Create("Comet");
    auto trail = object->Add<Trail>();
    for (int i = 0; i < 30; i++) {
        object->OwnTransform().SetPosition({static_cast<float>(i), 0, 0});
        game.StepFrame();
    }
    EXPECT_EQ(trail->Points.size(), 18u);  // a point for each frame of the last 0.3 s
    EXPECT_EQ(trail->Points.back().X, 29);
    trail->Emitting = false;
    // Emitting is already off, so this jump adds no point and 29 stays the newest. After 0.4 s in
    // all, even that one has outlived its 0.3 s.
    object->OwnTransform().SetPosition({100, 0, 0});
    game.Step(0.2);
    EXPECT_EQ(trail->Points.back().X, 29);
    game.Step(0.2);
    EXPECT_TRUE(trail->Points.empty());
}

}  // namespace Engine
