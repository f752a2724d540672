#include <gmock/gmock.h>

#include "App/RootLifetimeScope.h"
#include "Base/Files.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"

namespace App {

// The whole program, without a window.
class GameTests : public testing::Test {
protected:
    GameTests() { _game.Step(1); }
    ~GameTests() override { _root->Dispose(); }

    TestGame _game;
    const TestDataFolder _folder;
    Ref<RootLifetimeScope> _root = Make<RootLifetimeScope>();
};

TEST_F(GameTests, OpensAndClosesAPopupAndRestartsWithoutGrowing) {
    _game.Tap("PlainLobby/_playButton");
    _game.Step(1);
    _game.Tap("PlainPopup/_closeButton");
    _game.Step(1);
    EXPECT_FALSE(_game.World->Find("PlainPopup"));

    std::size_t objects = 0;
    std::size_t coroutines = 0;
    for (int turn = 0; turn < 10; turn++) {
        _game.Tap("PlainLobby/_playButton");
        _game.Step(1);
        _game.Tap("PlainPopup/_restartButton");
        EXPECT_FALSE(_game.World->Find("PlainLobby"));
        _game.Step(1);
        if (turn == 0) {
            objects = Object::LiveCount();
            coroutines = LiveCoroutines();
        }
        EXPECT_EQ(Object::LiveCount(), objects);
        EXPECT_EQ(LiveCoroutines(), coroutines);
    }
}

}  // namespace App
