#include <gmock/gmock.h>

#include "Engine/Assets/Testing/AllTemplates.h"
#include "Engine/Audio/Sound.h"
#include "Engine/Console.h"
#include "Engine/Testing/TestGame.h"

using namespace Engine;

namespace {

// Here every component of the game is known, so that whatever was authored can be made.
class AssetsTests : public testing::Test {
protected:
    TestGame _game;
    std::vector<std::string> _complaints;

private:
    Subscription _written =
        Console::Written().Subscribe([this](const std::string& text, const std::string&, Console::Level level) {
            if (level != Console::Level::Info) {
                _complaints.push_back(text);
            }
        });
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

TEST_F(AssetsTests, StylesShowWithoutComplaint) {
    auto styles = Instantiate(Assets::Load<Template<>>("Scenes/Styles"), nullptr);
    _game.Step(0.5);
    _game.Tap("Styles/Buttons/Green");
    EXPECT_FALSE(_game.Screenshot().empty());
    EXPECT_THAT(_complaints, testing::IsEmpty());
}

}  // namespace
