/*
 * Checks a throw against the formula for free fall, and that switching the body off ends its
 * flight.
 */
#include "Engine/Animation/Body.h"

#include <gtest/gtest.h>

#include "Engine/Testing/TestGame.h"

namespace Engine {

TEST(BodyTests, AThrownThingFliesAndFalls) {
    TestGame game;
    auto body = SceneObject::Create("Ball")->Add<Body>();
    const auto& place = body->OwnTransform();
    game.Step(1);
    EXPECT_EQ(place.Position(), Vector3());
    // 4.905 up against 9.81 down peaks after 0.5 seconds at about 1.23 and is back at 0 after 1
    // second.
    body->Push({2, 4.905f}, Pi / 2);
    game.Step(0.5);
    EXPECT_NEAR(place.Position().Y, 1.2f, 0.1f);
    game.Step(0.5);
    EXPECT_NEAR(place.Position().X, 2, 0.01f);
    EXPECT_NEAR(place.Position().Y, 0, 0.1f);
    EXPECT_NEAR(place.LocalEuler().Z, 90, 0.1f);
    body->SetEnabled(false);
    game.Step(0.1);
    body->SetEnabled(true);
    game.Step(0.5);
    EXPECT_NEAR(place.Position().X, 2, 0.01f);
}

}  // namespace Engine
