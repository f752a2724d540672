#include <gtest/gtest.h>

#include "Engine/Assets/Testing/AllTemplates.h"
#include "Engine/Audio/Sound.h"
#include "Engine/Testing/TestGame.h"

using namespace Engine;

namespace {

// Here every component of the game is known, so that whatever was authored can be made.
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
