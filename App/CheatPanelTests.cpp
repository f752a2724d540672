#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Core/CheatSystem/CheatsTabRegistry.h"

namespace App {

// The developers' panel over the whole game.
class DeveloperPanelTests : public testing::Test {
protected:
    DeveloperPanelTests() { _app.Game.Step(2); }

    void PressC() {
        Engine::Screen::Current().Pointers().PressKey("C");
        _app.Game.Step(0.1);
    }
    // Each can be built, and none logs an error.
    void OpenAllTabs() {
        for (const auto& tabId : _app.Resolve<Kavo::Core::CheatsTabRegistry>()->TabIds()) {
            SCOPED_TRACE(tabId);
            _app.Game.Tap("TabHeaders/" + tabId);
            _app.Game.Step(0.1);
            EXPECT_FALSE(_app.Game.World->Find("CheatsDocument")->Find("Content")->Children().empty());
        }
    }

    TestApp _app{TestPlayer::Regular, "", {}, DeveloperTools::Panel};
};

TEST_F(DeveloperPanelTests, EveryTabOpensInTheLobbyAndAfterARestart) {
    PressC();
    OpenAllTabs();
    PressC();
    _app.Tap("_playButtonWidgetView");
    _app.Game.Step(1);
    _app.Restart();
    _app.Game.Step(2);
    PressC();
    OpenAllTabs();
}

}  // namespace App
