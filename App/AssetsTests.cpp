#include <gtest/gtest.h>

#include "Engine/Assets/Testing/AllTemplates.h"
#include "Engine/Audio/Sound.h"
#include "Engine/Testing/TestGame.h"

using namespace Engine;

namespace {

// Only the tests of App know every component of the game, so they can make every template.
class AssetsTests : public testing::Test {
protected:
    TestGame _game;
};

TEST_F(AssetsTests, EveryTemplateCanBeMade) {
    TryAllTemplates("");
}

TEST_F(AssetsTests, SoundsCanBePlayed) {
    auto keys = Assets::KeysWithPrefix("Sounds/");
    EXPECT_GT(keys.size(), 75u);
    for (const auto& key : keys) {
        bool isBallCall = key.starts_with("Sounds/Ball");
        EXPECT_LT(Assets::Load<Sound>(key)->Length(), isBallCall ? 2.5 : 30) << key;
    }
}

}  // namespace
